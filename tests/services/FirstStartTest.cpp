/*
 * Plays the start of the game from the splash screen to the login scene and the main menu, with a
 * scripted web server or with none. A FreshStart empties the preferences and settings and sets the
 * network, and whatever exceptions its log has gathered become failures when it goes. What the
 * game does by itself is checked after Engine::Run, while answers over HTTP are awaited with
 * WaitFor, which lets real time pass. Settings, preferences and the assumed network are global, so
 * they are put back after each start.
 */
#include "engine/scene/Transform.h"
#include "engine/ui/RectTransform.h"
#include "support/Hands.h"
#include "support/Project.h"
#include "support/TestLevel.h"
#include "support/WebServer.h"

#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/math/Color.h"
#include "engine/platform/Network.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Texture.h"
#include "game/GameManager.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"
#include "services/panels/SceneGameLogin.h"
#include "services/panels/UIManager.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <thread>

namespace
{
/// The game from its first scene on, with a publisher's server or without.
struct FreshStart
{
    // Without a host the network counts as gone, with one as local. The host can be set only once
    // StartGame has brought RunForever::ins to life, and both host and network must be in place
    // before CheckWeaponConfig asks for the settings.
    explicit FreshStart(const std::string& host = "")
    {
        Preferences::DeleteAll();
        PublisherSettings::ins = {};
        TestLevel::StartGame();
        RunForever::ins->resourceHost = host;
        Network::assumed = host.empty() ? Reachability::None : Reachability::Local;
        RunForever::CheckWeaponConfig();
    }
    // The exceptions are read last, so those logged while the world is cleared count as well. The
    // log is a member and so outlives this body.
    ~FreshStart()
    {
        World::Clear();
        Preferences::DeleteAll();
        Network::assumed.reset();
        PublisherSettings::ins = {};
        for (const std::string& exception : log.exceptions)
            ADD_FAILURE() << exception;
    }

    /// Frames at their real pace, until something has happened. False: it hasn't in time.
    template <class Condition>
    static bool WaitFor(const Condition& condition, float seconds = 3)
    {
        // Counts frames of 5 ms, so 3 seconds are about 600 of them. The sleep gives a server as
        // much real time as the game believes has passed. The condition is tested before a frame,
        // so one that is already true costs none.
        for (float passed = 0; passed < seconds; passed += 0.005f)
        {
            if (condition())
                return true;
            World::RunFrame(0.005f);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return false;
    }
    // There is no such object until its scene is loaded, hence the test for null: not there means
    // not asked.
    static bool IsAsked() { return FindConsent() && FindConsent()->IsActive(); }
    static bool IsIn(const std::string& scene) { return Scene::GetActive().GetName() == scene; }
    static GameObject* FindConsent() { return Scene::FindObject("Login/Consent"); }

    LogRecorder log;
};
} // namespace

// Goes through the whole first start without a network, then starts twice more on the same
// preferences.
TEST(FirstStart, AsksForConsentThenForANameAndNeverAgain)
{
    const FreshStart start;
    Scene::Load("Splash");
    Engine::Run(1);
    // An assertion that ends the test, since without the question the presses below would have
    // nothing to hit.
    ASSERT_TRUE(FreshStart::IsAsked());
    KeyHands().Press("Documents/Privacy");
    KeyHands().Press("Privacy policy/Sheet/Answers/Close");
    KeyHands().Press("Consent/Sheet/Answers/Yes");
    ASSERT_TRUE(FreshStart::IsIn("Intro"));
    Input::Press(KeyCode::Space);
    Engine::Run(0.2f);
    ASSERT_TRUE(GameManager::IsInMainMenu());
    KeyHands().Press("Notice/Sheet/Answers/Close");
    Scene::FindObject("Panels/Nickname/Sheet/Name")->GetComponent<InputField>().SetText("Mara");
    KeyHands().Press("Nickname/Sheet/Name");
    ArrowHands::Tap(KeyCode::Return);
    EXPECT_EQ(Preferences::GetText("nickName"), "Mara");
    EXPECT_EQ(Scene::FindObject("Names/Player/Plate/Name")->GetComponent<Text>().text, "Mara");
    EXPECT_TRUE(Scene::FindObject("Main Menu/Top/Name changed")->IsActive());
    // Time for the notice of the first change to vanish; otherwise the check below couldn't tell
    // it from a new one.
    Engine::Run(2);
    Scene::FindObject("Panels/Nickname")->SetActive(true);
    // A plain space and a full-width one. Neither makes a name, so saving them must not announce a
    // change.
    Scene::FindObject("Panels/Nickname/Sheet/Name")->GetComponent<InputField>().SetText(" 　");
    KeyHands().Press("Nickname/Sheet/Answers/Save");
    EXPECT_FALSE(Scene::FindObject("Main Menu/Top/Name changed")->IsActive()) << "that is none";
    KeyHands().Press("Home page/Safe/Battle");

    // The preferences stay as they are between these starts. The way leads past the consent to
    // Intro, and in the menu the battle button is pressed at once, with no notice closed and no
    // name entered.
    for (int starts = 0; starts < 2; ++starts)
    {
        Scene::Load("Splash");
        Engine::Run(0.5f);
        EXPECT_TRUE(FreshStart::IsIn("Intro")) << "nobody asks twice";
        Scene::Load("MainMenu");
        Engine::Run(0.2f);
        KeyHands().Press("Home page/Safe/Battle");
    }
}

// Whatever the server does, the player must get to the question or to Intro within 1.5 seconds.
// Doubtful answers lead to the question; the settings count only if they come without an error and
// with a version.
TEST(FirstStart, WaitsForNoServerWhateverItSays)
{
    const struct
    {
        const char* what;
        std::string answer;
        WebServer::Manner manner;
        // asks: the consent is asked for. isUsed: the version from the answer has replaced the
        // default "1".
        bool asks, isUsed;
    } servers[]{{"says that no consent is needed", R"({"version":"2","OpenDL":false})", WebServer::Answers,
                 false, true},
                {"says that it is", R"({"version":"2","OpenDL":true})", WebServer::Answers, true, true},
                {"never answers", "", WebServer::Dawdles, true, false},
                {"sends an error page", "<html>Not found</html>", WebServer::Says404, true, false},
                {"sends settings with an error", R"({"version":"2","OpenDL":false})", WebServer::Says404,
                 true, false},
                {"sends a page of some hotel", "<html>Log in</html>", WebServer::Answers, true, false},
                {"sends settings without a version", R"({"OpenDL":false})", WebServer::Answers, true, false},
                {"sends something else", R"([1,2,3])", WebServer::Answers, true, false},
                {"sends values that don't fit",
                 R"({"version":"2","OpenDL":"no","BlanceTime":{},"AdPoint1":7})", WebServer::Answers, false,
                 true},
                {"never stops", "", WebServer::Floods, true, false}};
    for (const auto& [what, answer, manner, asks, isUsed] : servers)
    {
        SCOPED_TRACE(what);
        // Declared before the start because its host is needed there, which also means that the
        // game is gone before the server is.
        WebServer server(answer, manner);
        const FreshStart start(server.GetHost());
        Scene::Load("Splash");
        EXPECT_TRUE(
            FreshStart::WaitFor([] { return FreshStart::IsAsked() || FreshStart::IsIn("Intro"); }, 1.5f));
        EXPECT_EQ(FreshStart::IsAsked(), asks);
        // Goes on until the server has been asked a second time, so that a late answer has its
        // chance to do harm. The result is ignored: if no second question comes, the wait just
        // ends after 3 seconds. A server that dawdles is left out.
        if (manner != WebServer::Dawdles)
            FreshStart::WaitFor([&] { return server.questions >= 2; });
        EXPECT_EQ(PublisherSettings::ins.version, isUsed ? "2" : "1");
        // Stays at its default of 10, also where the answer gives it an object instead of a
        // number. In that row the version still counts, and OpenDL "no" asks nobody, just as false
        // does.
        EXPECT_EQ(PublisherSettings::ins.BlanceTime, 10);
    }
}

// The banner is kept on disk and shown only if the bytes that came are a picture, whatever the
// address ends in.
TEST(Login, KeepsTheBannerOnlyIfItIsAPicture)
{
    WebServer page("<html>gone</html>"), picture(ReadFile(InProject("content/pictures/outpost.png")));
    for (WebServer* const server : {&page, &picture})
    {
        const std::string address = "http://" + server->GetHost() + "/news/banner.png?7",
                          file = SceneGameLogin::GetBannerFile(address);
        FreshStart start;
        // Must follow the construction of FreshStart, which resets the settings.
        PublisherSettings::ins.newGameImageURL = address;
        Scene::Load("GameLogin");
        const bool isPicture = server == &picture;
        // SceneGameLogin::ins can still be null in the first frames after loading.
        const auto isSeen = [] { return SceneGameLogin::ins && SceneGameLogin::ins->newGame->IsActive(); };
        // The picture has 3 seconds to appear. For the page the wait is meant to fail, so 0.3
        // seconds, or some 60 frames, are enough.
        EXPECT_EQ(FreshStart::WaitFor(isSeen, isPicture ? 3 : 0.3f), isPicture);
        EXPECT_EQ(std::filesystem::exists(file), isPicture);
        // The page leaves exceptions in the log, which are dropped below because the destructor
        // would report them as failures. The picture must come without any.
        if (isPicture)
        {
            Scene::Load("GameLogin");
            // Much shorter than the first wait, as nothing has to be fetched any more.
            Engine::Run(0.05f);
            EXPECT_TRUE(isSeen());
            EXPECT_EQ(server->questions, 1) << "the second time it comes from the disk";
            EXPECT_NO_THROW(KeyHands().Press("Offer/New game")) << "also by whoever is asked for his consent";
        }
        else
            start.log.exceptions.clear(); // what came is no picture
        // A picture left behind could answer for the server in a later run. For the page there is
        // nothing to remove, which is no error.
        std::filesystem::remove(file);
    }
}

// The missing network comes first, even with 9 wins; then the wins, where 2 are too few and 3
// suffice; and with both in order the answer is that one can't enter for the moment.
TEST(Login, SaysWhatOnlineBattlesStillNeed)
{
    const struct
    {
        Reachability network;
        int wins;
        const char* answer;
    } cases[]{{Reachability::None, 9, "无网络连接"},
              {Reachability::Carrier, 2, "你好新兵，请在单人游戏中获取3场胜利再进入联网对战。"},
              {Reachability::Local, 3, "暂时无法进入"}};
    const FreshStart start;
    for (const auto& [network, wins, answer] : cases)
    {
        Network::assumed = network;
        // Set before the login exists and before the click, so that it holds whenever the count is
        // read.
        Preferences::SetInt("MatchCount", wins);
        SceneGameLogin& login = GameObject::Create("Login").AddComponent<SceneGameLogin>();
        login.OnClickOnLineMode();
        const UIManager& messages = *UIManager::GetInstance();
        EXPECT_EQ(messages.m_pFlowWords->text, answer);
        Engine::Run(1.1f);
        EXPECT_FALSE(messages.m_pFlowText->GetGameObject().IsActive()) << "it goes by itself";
        // Each row gets a login of its own; the last one has to go before the next is created.
        DestroyNow(login.GetGameObject());
    }
}
