/*
 * Chooses how to load the last selected map and shows progress until the new scene takes over.
 * Start shows a waiting refusal, opens a bundle, constructs a map from its descriptor or loads a
 * built-in scene. Each way runs as a routine across frames, and each failure ends in GiveUp, which
 * shows the reason and then leaves for the editor or the main menu.
 */
#include "ui/menus/LoadingScreen.h"

#include "engine/content/Content.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Texture.h"
#include "game/GameManager.h"
#include "maps/MapDescriptor.h"
#include "maps/MapDescriptorException.h"
#include "maps/construction/SceneConstructor.h"

#include <fmt/format.h>

namespace
{
constexpr const char* bundleExtension = ".cwl";

std::shared_ptr<const SceneLoad> LoadSceneAsync(const MapEntry& entry)
{
    // With nightVersion set, "harbor" becomes "harbor night" if such a scene exists; otherwise the
    // plain one is loaded.
    const std::string night = entry.sceneName + " night";
    return Scene::LoadAsync(entry.nightVersion && Scene::Exists(night) ? night : entry.sceneName);
}
} // namespace

void LoadingScreen::Describe(Class<LoadingScreen>& type)
{
    type.Field("loadingBar", &LoadingScreen::loadingBar);
    type.Field("title", &LoadingScreen::title);
    type.Field("status", &LoadingScreen::status);
    type.Field("proText", &LoadingScreen::proText);
    type.Field("bgImage", &LoadingScreen::bgImage);
}

void LoadingScreen::SetProgress(float progress)
{
    // The right anchor is the progress itself: 0.4 fills 40% of the parent's width and reads
    // "40%".
    loadingBar->SetAnchors({0, 0}, {progress, 1});
    proText->text = fmt::format("{:.0f}%", progress * 100);
}

void LoadingScreen::SetStatus(const std::string& text)
{
    status->text = text;
}

void LoadingScreen::OnEnable()
{
    Screen::isHurried = true;
}

void LoadingScreen::OnDisable()
{
    Screen::isHurried = false;
}

void LoadingScreen::Start()
{
    // A copy, because sceneName may be replaced below while lastMapEntry keeps the player's
    // choice.
    MapEntry entry = GameManager::instance->lastMapEntry;
    title->text = entry.name;
    bgImage->texture = GameManager::instance->loadingBg ? GameManager::instance->loadingBg : entry.image;
    bgImage->SetEnabled(static_cast<bool>(bgImage->texture));
    SetProgress(0);
    // Taking the refusal also clears it, so the next loading screen doesn't give up over the same
    // reason.
    if (const std::string reason = std::exchange(GameManager::instance->refusal, {}); !reason.empty())
    {
        StartRoutine(GiveUp(reason));
        return;
    }
    SetStatus("Finding Map");
    if (entry.isCustomMap)
    {
        if (entry.sceneName.ends_with(bundleExtension))
            StartRoutine(OpenBundle(entry.sceneName));
        else
            StartRoutine(ConstructMap(entry));
        return;
    }
    Log("Loading scene " + entry.sceneName);
    if (MapDescriptor::FindFile(entry).empty() && !Scene::Exists(entry.sceneName))
    {
        Log("Could not load normal version of scene, falling back to island.");
        entry.sceneName = "island";
    }
    // Asked again, since the name may have become "island" above.
    if (MapDescriptor::FindFile(entry).empty())
        StartRoutine(FollowLoad(LoadSceneAsync(entry), 0));
    else
        StartRoutine(ConstructMap(entry));
}

/// The new scene closes this one as soon as it is complete.
Routine LoadingScreen::ConstructMap(MapEntry entry)
{
    // A catch block can't contain co_await, so the message is carried out of it and GiveUp is
    // awaited after the loop.
    std::string failure;
    for (auto work = SceneConstructor::LoadingScreenWork(entry);;)
    {
        try
        {
            if (!work.Next())
                co_return;
            SetStatus(work.GetValue().status);
            SetProgress(work.GetValue().progress);
        }
        catch (const std::exception& error)
        {
            failure = GetFullMessage(error);
            break;
        }
        co_await NextFrame();
    }
    co_await GiveUp(failure);
}

/// The new scene closes this one here as well.
Routine LoadingScreen::FollowLoad(std::shared_ptr<const SceneLoad> load, float from)
{
    SetStatus("Starting Map");
    // Only an error ends this loop. Progress is squeezed into what is left of the bar: from 0.5, a
    // load at 0.4 shows 0.5 + 0.4 * 0.5 = 0.7.
    for (; load->error.empty(); co_await NextFrame())
        SetProgress(from + load->progress * (1 - from));
    co_await GiveUp(load->error);
}

Routine LoadingScreen::OpenBundle(std::string file)
{
    SetStatus("Unpacking Data");
    co_await NextFrame(); // so that one sees it
    // Stays null if opening the bundle throws, which decides below between following the load and
    // giving up.
    std::shared_ptr<const SceneLoad> load;
    std::string failure;
    try
    {
        load = Scene::LoadAsync(GameManager::instance->OpenLevelBundle(file));
    }
    catch (const std::exception& error)
    {
        failure = GetFullMessage(error);
    }
    if (load)
        co_await FollowLoad(load, 0.5f);
    else
        co_await GiveUp(failure);
}

Routine LoadingScreen::GiveUp(std::string reason)
{
    constexpr float timeToRead = 5;
    // Nothing is loading any more, so the hurry ends before the wait.
    Screen::isHurried = false;
    Log(LogKind::Error, reason);
    SetStatus(reason);
    co_await RealSeconds(timeToRead);
    // A play test goes back to the editor with the same map and time of day.
    if (const MapEntry& map = GameManager::instance->lastMapEntry;
        map.mapEditorMode == MapEditorMode::PlayTest)
        SceneConstructor::GotoLoadingScreen(map.sceneName, MapEditorMode::Edit, map.nightVersion);
    else
        GameManager::ReturnToMenu();
}
