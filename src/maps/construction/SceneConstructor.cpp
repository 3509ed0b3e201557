/*
 * Takes a map file from the loading screen to a finished scene. LoadingScreenWork reads the map
 * and loads the editor or game scene, while LoadSceneAsync leaves the map's constructor in a
 * SceneConstructorSettings object. Awake in the new scene picks that up and starts a routine that
 * builds a step per frame. Progress and completion come back to LoadingScreenWork as events, and a
 * failure through ThrowFailure. Update is held back until the routine has succeeded; then it
 * reports completion and removes the object.
 */
#include "maps/construction/SceneConstructor.h"

#include "battle/GameModeParameters.h"
#include "engine/content/Content.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "maps/EditedMap.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructorSettings.h"
#include "ui/menus/LoadingScreen.h"

#include <filesystem>
#include <stdexcept>

void SceneConstructionProgress::Describe(Class<SceneConstructionProgress>& type)
{
    type.Field("status", &SceneConstructionProgress::status);
    type.Field("progress", &SceneConstructionProgress::progress);
}

MapEntry SceneConstructor::InstantActionMapsEntry(const std::string& filePath, MapEditorMode mode)
{
    // For "maps/Harbour.json" the name shown is "Harbour", or "Harbour in MAP EDITOR" when
    // editing; the whole path travels on as sceneName.
    const std::string name = std::filesystem::path(filePath).stem();
    return {.name = name + (mode == MapEditorMode::Edit ? " in MAP EDITOR" : ""),
            .sceneName = filePath,
            .isCustomMap = true,
            .mapEditorMode = mode};
}

void SceneConstructor::GotoLoadingScreen(const std::string& filePath, MapEditorMode mode, bool nightMode)
{
    GameModeParameters parameters;
    parameters.balance = 0.5f;
    parameters.loadedLevelEntry = 10;
    parameters.nightMode = nightMode;
    parameters.actorCount = 50;
    parameters.gameModePrefab = GameManager::instance->defaultGameModePrefab;
    GameManager::StartLevel(InstantActionMapsEntry(filePath, mode), parameters);
}

namespace
{
/// Whoever changes one of the game's levels saves it under a name of his own.
bool IsGamesOwn(const std::string& file)
{
    // The name alone is not enough: a file elsewhere that shares its name with a level has another
    // path and does not count.
    return Content::FindFile("levels/" + std::filesystem::path(file).filename().string()) == file;
}
} // namespace

Sequence<SceneConstructionProgress> SceneConstructor::LoadingScreenWork(MapEntry entry)
{
    const bool isEdited = entry.mapEditorMode == MapEditorMode::Edit;
    const std::string filePath = MapDescriptor::FindFile(entry);
    // The map is read before any scene is loaded, so an exception from here leaves the scenes as
    // they were.
    const MapDescriptor::ParseResult map = MapDescriptor::LoadFile(filePath);
    EditedMap::isTestingMap = entry.mapEditorMode == MapEditorMode::PlayTest;
    EditedMap::descriptorFilePath = isEdited && IsGamesOwn(filePath) ? "" : filePath;

    const auto load =
        LoadSceneAsync(isEdited, isEdited ? map.editorConstructor : map.gameConstructor, LoadMode::Additive);
    SceneConstructionProgress shown("Loading scene", 0);
    // Loading fills the first tenth of the bar: a load that is half done shows 0.05.
    for (; !load->isDone; shown.progress = load->progress * 0.1f)
        co_yield shown;
    if (!load->error.empty())
        throw std::runtime_error(load->error);
    Log("Scene is loaded");

    struct State
    {
        SceneConstructionProgress latest{"Loading scene", 0};
        bool constructed = false;
    };
    const auto state = std::make_shared<State>(); // the loading screen may go before the constructor
    const Ref<SceneConstructor> constructor = World::Find<SceneConstructor>();
    constructor->OnProgress(*constructor,
                            [state](const SceneConstructionProgress& now) { state->latest = now; });
    constructor->OnSceneConstructed(*constructor, [state] { state->constructed = true; });
    while (!state->constructed)
    {
        // After a failure the completion event is not raised, so without this call the loop would
        // go on for ever.
        constructor->ThrowFailure();
        shown = state->latest;
        // Construction has the other nine tenths: 0.5 of it shows as 0.55.
        shown.progress = shown.progress * 0.9f + 0.1f;
        co_yield shown;
    }
}

std::shared_ptr<const SceneLoad>
SceneConstructor::LoadSceneAsync(bool loadEditor, const std::shared_ptr<ISceneConstructor>& constructor,
                                 LoadMode mode)
{
    const std::string name = loadEditor ? EDITOR_SCENE_NAME : GAME_SCENE_NAME;
    Log("Loading scene: " + name);
    // The carrier has to exist before loading starts, since Awake in the new scene looks for it.
    // Without a constructor none is made, and Construct then leads the editor scene to the start
    // scene.
    if (constructor)
    {
        auto& carrier =
            GameObject::Create("SceneConstructorSettings").AddComponent<SceneConstructorSettings>();
        carrier.sceneConstructor = constructor;
        carrier.sceneToActivate = name;
        carrier.PersistToNextScene();
    }
    return Scene::LoadAsync(name, mode);
}

std::shared_ptr<const SceneLoad>
SceneConstructor::ReplaceSceneAsync(bool loadEditor, const std::shared_ptr<ISceneConstructor>& constructor)
{
    return LoadSceneAsync(loadEditor, constructor, LoadMode::Single);
}

void SceneConstructor::Awake()
{
    if (const Ref<SceneConstructorSettings> carrier = World::Find<SceneConstructorSettings>())
    {
        sceneConstructor = carrier->sceneConstructor;
        if (!sceneConstructor)
            Log(LogKind::Error, "No ISceneConstructor set!");
        sceneToActivate = Scene::Find(carrier->sceneToActivate);
        // The carrier goes at once, so that a later SceneConstructor cannot find it and take up
        // this constructor again.
        DestroyNow(carrier->GetGameObject());
    }
    else
        Log(LogKind::Error, "No SceneConstructorSettings found!");
    // Update would report completion in the next frame, so it is switched off until
    // SceneConstructionRoutine switches it on.
    SetEnabled(false);
    StartRoutine(SceneConstructionRoutine());
}

Routine SceneConstructor::SceneConstructionRoutine()
{
    try
    {
        co_await Construct();
    }
    catch (...)
    {
        // The exception is kept for ThrowFailure and thrown on, which skips SetEnabled below: a
        // failed construction never counts as completed.
        failure = std::current_exception();
        throw;
    }
    SetEnabled(true);
}

Routine SceneConstructor::Construct()
{
    if (sceneConstructor)
    {
        Log("Scene construction starting");
        sceneConstructor->StartSceneConstruction();
    }
    co_await NextFrame();
    if (!sceneConstructor && GetGameObject().FindScene()->GetName() == EDITOR_SCENE_NAME)
    {
        Scene::Load(START_SCENE_NAME); // there is no map to edit yet
        co_return;
    }
    if (sceneToActivate)
        sceneToActivate->MakeActive();
    // Progress is raised after the step it belongs to, and the next step waits for the next frame.
    // An exception from a step ends up in SceneConstructionRoutine.
    if (sceneConstructor)
        for (auto steps = sceneConstructor->ConstructSceneAsync(); steps.Next();)
        {
            progressEvent.Raise(steps.GetValue());
            co_await NextFrame();
        }

    if (const Ref<LoadingScreen> loadingScreen = World::Find<LoadingScreen>())
    {
        Log("Unloading loading screen (from SceneConstructor)");
        loadingScreen->GetGameObject().FindScene()->Unload();
        // The reference turns empty once the loading screen is destroyed. Waiting for that ensures
        // that EndSceneConstruction runs only after the screen has gone.
        while (loadingScreen)
            co_await NextFrame();
    }
    if (sceneConstructor)
    {
        Log("Scene construction ending");
        sceneConstructor->EndSceneConstruction();
    }
}

void SceneConstructor::Update()
{
    // The event must be raised only once, even if Update is called again before the object is
    // gone.
    if (isConstructed)
        return;
    Log("Scene is constructed");
    completedEvent.Raise();
    isConstructed = true;
    GetGameObject().SetActive(false);
    Destroy(GetGameObject());
}

void SceneConstructor::ThrowFailure() const
{
    if (failure)
        std::rethrow_exception(failure);
}
