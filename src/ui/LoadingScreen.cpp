#include "ui/LoadingScreen.h"

#include "core/GameManager.h"
#include "engine/platform/Log.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "mapfiles/MapDescriptorException.h"
#include "mapfiles/construction/SceneConstructor.h"

namespace
{
void LoadSceneAsync(const MapEntry& entry)
{
    const std::string& name = entry.sceneName;
    Log("Loading scene " + name);
    if (entry.nightVersion && Scene::Exists(name + " night"))
        Scene::LoadAsync(name + " night");
    else if (Scene::Exists(name))
        Scene::LoadAsync(name);
    else
    {
        Log("Could not load normal version of scene, falling back to island.");
        Scene::LoadAsync("island");
    }
}
} // namespace

void LoadingScreen::Start()
{
    const MapEntry& entry = GameManager::instance->lastMapEntry;
    if (entry.isCustomMap)
        StartRoutine(ConstructMap(entry));
    else
        LoadSceneAsync(entry);
}

/// The new scene closes this one as soon as it is complete.
Routine LoadingScreen::ConstructMap(MapEntry entry)
{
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

Routine LoadingScreen::GiveUp(std::string reason)
{
    constexpr float timeToRead = 5;
    Log(LogKind::Error, reason);
    SetStatus(reason);
    co_await RealSeconds(timeToRead);
    GameManager::ReturnToMenu();
}
