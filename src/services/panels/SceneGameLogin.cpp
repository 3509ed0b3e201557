/*
 * Leads from the splash to the login screen, and runs that screen with its banner and its buttons
 * for single and network play. CheckNewGameStatus runs at the start and again whenever RunForever
 * raises onConfigured; it drops a load under way and begins one for the current address.
 * LoadBanner gets the picture from its file or from the web, and ShowBanner puts it up. The
 * texture belongs to this screen, which destroys it when another replaces it or the screen goes.
 */
#include "services/panels/SceneGameLogin.h"

#include "core/PlayerMoments.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/WebRequest.h"
#include "engine/platform/Browser.h"
#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/drawing/Texture.h"
#include "localisation/Texts.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"
#include "services/panels/UIManager.h"

#include <filesystem>
#include <utility>

void SceneSplash::Start()
{
    StartRoutine(GoOn());
}

Routine SceneSplash::GoOn()
{
    // Two frames have to end before the next scene is asked for, which gives the splash time to be
    // drawn.
    co_await EndOfFrame();
    co_await EndOfFrame();
    Scene::LoadAsync("GameLogin");
}

void SceneGameLogin::Describe(Class<SceneGameLogin>& type)
{
    type.Field("newGame", &SceneGameLogin::newGame);
    type.Field("newGameImage", &SceneGameLogin::newGameImage);
    type.Method("OnClickNewGame", &SceneGameLogin::OnClickNewGame);
    type.Method("OnClickOffLineMode", &SceneGameLogin::OnClickOffLineMode);
    type.Method("OnClickOnLineMode", &SceneGameLogin::OnClickOnLineMode);
}

void SceneGameLogin::Start()
{
    Log("scenceGameLogin Start");
    // Gives the old value and clears it in one step, so the network is probed once per run and not
    // at each return to this screen.
    if (std::exchange(RunForever::IsFirstGameLogin, false))
        RunForever::CheckNetCondition();
    RunForever::onConfigured.AddListener(*this, [this](const std::string&) { CheckNewGameStatus(); });
    // The settings may have been announced before the listener above existed, so what is there
    // already is looked at too.
    CheckNewGameStatus();
}

void SceneGameLogin::Update()
{
    constexpr long pause = 60; // frames
    // Counted in frames: about once a second at 60 frames a second, less often when the game runs
    // slower.
    if (Time::frame % pause == 0)
        playerMoments.onLoginSeen.Raise();
}

void SceneGameLogin::OnDestroy()
{
    if (banner)
        Destroy(*banner);
}

void SceneGameLogin::CheckNewGameStatus()
{
    // Otherwise a slow load of an earlier address could finish last and cover the newer picture.
    // With an empty address nothing is loaded, and a banner already up stays.
    StopRoutines();
    if (!PublisherSettings::ins.newGameImageURL.empty())
        StartRoutine(LoadBanner());
}

std::string SceneGameLogin::GetBannerFile(const std::string& address)
{
    // Only what follows the last slash counts: "a/b/pic.png" is kept as "cache_new_game_pic.png".
    // A new picture therefore needs a new name to be fetched. Without a slash, npos + 1 wraps to 0
    // and the whole address is taken.
    return Folders::GetPersistent() + "cache_new_game_" + address.substr(address.rfind('/') + 1);
}

/// Only pictures are kept: an error page would stay for ever.
Routine SceneGameLogin::LoadBanner()
{
    // Both are copies, since the settings can be replaced while this waits for the request.
    const std::string address = PublisherSettings::ins.newGameImageURL, file = GetBannerFile(address);
    const bool isKept = std::filesystem::exists(file);
    if (!isKept && !address.starts_with("http"))
        co_return;
    WebRequest request(isKept ? "file://" + file : address);
    while (!request.IsDone())
        co_await NextFrame();
    if (request.HasFailed())
        co_return;
    // Showing comes before writing: if decoding throws, no file is left behind.
    ShowBanner(request.GetBody());
    if (!isKept)
        WriteFile(file, request.GetBody());
}

void SceneGameLogin::ShowBanner(const std::string& png)
{
    // Decoded before the old texture is destroyed, so if this throws, the banner on screen remains
    // whole.
    Texture& picture = Texture::Decode(png);
    if (banner)
        Destroy(*banner);
    newGameImage->texture = banner = picture;
    newGame->SetActive(true);
}

void SceneGameLogin::OnClickNewGame()
{
    OpenInBrowser(PublisherSettings::ins.newGameClickURL);
}

void SceneGameLogin::OnClickOffLineMode()
{
    // Only announces the choice; starting the game is up to the listeners.
    playerMoments.onSinglePlayer.Raise();
}

void SceneGameLogin::OnClickOnLineMode()
{
    UIManager& messages = *UIManager::GetInstance();
    if (Network::GetReachability() == Reachability::None)
        return messages.ShowFlowText("无网络连接");
    const int needed = PublisherSettings::ins.NetworkModeUnlockMatchCount;
    if (Preferences::GetInt("MatchCount") >= needed)
        return messages.ShowFlowText("暂时无法进入");
    std::string advice = Texts::GetValue("你好新兵，请在单人游戏中获取{0}场胜利再进入联网对战。");
    // A translation may lack the place for the number, and replace would throw at npos. The 3 is
    // the length of "{0}"; with 3 matches needed, the text gets "3" there.
    if (const std::size_t place = advice.find("{0}"); place != std::string::npos)
        advice.replace(place, 3, std::to_string(needed));
    messages.ShowFlowText(advice);
}
