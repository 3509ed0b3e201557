/*
 * Chooses between two ways to load a level: custom maps and levels with a map file are built step
 * by step in ConstructMap, while others are loaded as scenes. Each step's status and progress is
 * kept in the fields, and a failure goes to GiveUp, which shows the reason and returns to the
 * menu.
 */
#include "ui/LoadingScreen.h"

#include "core/GameManager.h"
#include "engine/content/Content.h"
#include "engine/platform/Log.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Screen.h"
#include "mapfiles/MapDescriptor.h"
#include "mapfiles/MapDescriptorException.h"
#include "mapfiles/construction/SceneConstructor.h"

namespace
{
/// The game's own levels are map files as well. Empty: there is no level of this name.
std::string FindLevelFile(const std::string& name)
{
    return Content::FindFile("levels/" + name + MapDescriptor::FILE_EXTENSION);
}

void LoadSceneAsync(const MapEntry& entry)
{
    const std::string night = entry.sceneName + " night";
    // Without a night scene of that name, the ordinary scene is loaded even if night was asked
    // for.
    Scene::LoadAsync(entry.nightVersion && Scene::Exists(night) ? night : entry.sceneName);
}
} // namespace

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
    MapEntry entry = GameManager::instance->lastMapEntry;
    if (entry.isCustomMap)
    {
        StartRoutine(ConstructMap(entry));
        return;
    }
    Log("Loading scene " + entry.sceneName);
    // The name is replaced only if neither a map file nor a scene has it; the file lookup below
    // then runs again for the new name.
    if (FindLevelFile(entry.sceneName).empty() && !Scene::Exists(entry.sceneName))
    {
        Log("Could not load normal version of scene, falling back to island.");
        entry.sceneName = "island";
    }
    if (const std::string file = FindLevelFile(entry.sceneName); file.empty())
        LoadSceneAsync(entry);
    else
    {
        entry.sceneName = file;
        StartRoutine(ConstructMap(entry));
    }
}

/// The new scene closes this one as soon as it is complete.
Routine LoadingScreen::ConstructMap(MapEntry entry)
{
    std::string failure;
    // Each pass does one step and then waits a frame, so the screen can show the new status.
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
    // C++ allows no co_await inside a catch handler, so the message is carried out of the loop
    // first.
    co_await GiveUp(failure);
}

Routine LoadingScreen::GiveUp(std::string reason)
{
    constexpr float timeToRead = 5;
    Screen::isHurried = false;
    Log(LogKind::Error, reason);
    SetStatus(reason);
    co_await RealSeconds(timeToRead);
    GameManager::ReturnToMenu();
}
