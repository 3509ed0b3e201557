#include "ui/LoadingScreen.h"

#include "core/GameManager.h"
#include "engine/platform/Log.h"
#include "engine/scene/Scene.h"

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
    LoadSceneAsync(GameManager::instance->lastMapEntry);
}
