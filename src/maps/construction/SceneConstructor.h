#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"
#include "maps/MapEntry.h"
#include "maps/construction/ISceneConstructor.h"

#include <memory>

class Scene;
enum class LoadMode;
struct SceneLoad;

/// Stands in the scenes that are built from map files, has them built, and ends.
class SceneConstructor : public Behaviour
{
public:
    static constexpr const char *EDITOR_SCENE_NAME = "MapEditor", *GAME_SCENE_NAME = "MapEditor-GameScene",
                                *START_SCENE_NAME = "MapEditor/Scenes/MapEditor-generator"; // to choose a map

    static MapEntry InstantActionMapsEntry(const std::string& filePath, MapEditorMode mode);
    static void GotoLoadingScreen(const std::string& filePath, MapEditorMode mode, bool nightMode);
    /// All that the loading screen does for a map file. Throws what is wrong with the map.
    static Sequence<SceneConstructionProgress> LoadingScreenWork(MapEntry entry);
    static std::shared_ptr<const SceneLoad>
    LoadSceneAsync(bool loadEditor, const std::shared_ptr<ISceneConstructor>& constructor, LoadMode mode);
    static std::shared_ptr<const SceneLoad>
    ReplaceSceneAsync(bool loadEditor, const std::shared_ptr<ISceneConstructor>& constructor);

    void Awake() override;
    void Update() override; // runs only when construction has ended

    template <class Work>
    void OnProgress(Component& owner, Work work)
    {
        if (!isConstructed)
            progressEvent.AddListener(owner, work);
    }
    template <class Work>
    void OnSceneConstructed(Component& owner, Work work)
    {
        if (isConstructed)
            work();
        else
            completedEvent.AddListener(owner, work);
    }
    void ThrowFailure() const; // if construction has failed

private:
    Routine SceneConstructionRoutine();
    Routine Construct();

    std::shared_ptr<ISceneConstructor> sceneConstructor;
    Ref<Scene> sceneToActivate;
    bool isConstructed = false;
    Event<SceneConstructionProgress> progressEvent;
    Event<> completedEvent;
    std::exception_ptr failure;
};
