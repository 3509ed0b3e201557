/*
 * Runs the editor's frame and holds what its tools share: the selection, the undo history, the
 * cameras and the grid. Awake loads the preferences and finds or makes the helpers, Update acts on
 * the flags in `input`, and OnDestroy writes the preferences back. A change of selection goes
 * through SetSelection, which keeps outlines and listeners in step, while creations and deletions
 * are only noted and then raised at the end of Update.
 */
#include "editor/MapEditor.h"

#include "editor/MapEditorPrefs.h"
#include "editor/cameras/CameraBase.h"
#include "editor/objects/MeoSceneryCamera.h"
#include "editor/tools/MeTools.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/SaveMapUI.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/ui/Pointers.h"
#include "maps/MapEditorAssistant.h"
#include "maps/properties/Utils.h"

#include <algorithm>
#include <utility>

void MapEditor::Describe(Class<MapEditor>& type)
{
    type.Order(-1); // before all that reads `instance`
    type.Field("editorUI", &MapEditor::editorUI);
    type.Field("flyingCamera", &MapEditor::flyingCamera);
}

void MapEditor::Awake()
{
    EditedMap::Awake();
    instance = *this;
    SetGridSize(MapEditorPrefs::GetGridSize());
    autosaveInterval = MapEditorPrefs::GetAutosaveInterval();
    lastAutosave = Time::now;
    input = GetOrCreateComponent<MeInput>(GetGameObject());
    clipboard = GameObject::Create("Clipboard", &GetLevel());
    clipboard->SetActive(false);
    sceneryCamera = GetLevel().GetGameObject().FindInChildren<MeoSceneryCamera>(true);
    if (!sceneryCamera)
        sceneryCamera = MeoSceneryCamera::Create(GetLevel());
    // The first entry matches the initial 0 of selectedCameraIndex, so GetCamera has a camera
    // before anybody calls SelectCamera.
    cameras = {flyingCamera};
    MuteAudio(MapEditorPrefs::GetMuteAudio());
    Scene::onQuit.AddListener(*this, [this] { KeepWork(); });
}

void MapEditor::Start()
{
    DayTime();
}

void MapEditor::OnDestroy()
{
    MapEditorPrefs::SetAutosaveInterval(autosaveInterval);
    MapEditorPrefs::SetGridSize(gridSize);
    // Has to be read before the next line turns the sound on again, or the player's choice would
    // be lost.
    MapEditorPrefs::SetMuteAudio(IsAudioMuted());
    MuteAudio(false);
}

void MapEditor::Update()
{
    HandleClicks();
    if (!input->dragObjectInScene) // what is being moved can't vanish meanwhile
    {
        HandleClipboard();
        HandleDelete();
        HandleUndo();
    }
    Autosave();
    if (input->quickSave && !editorUI->saveMapWindow->IsVisible())
        StartRoutine(QuickSave());
    RaiseNews();
}

/// What is being typed counts: fields hand it over a frame after they have lost the focus.
Routine MapEditor::QuickSave()
{
    Pointers::Select({});
    co_await NextFrame();
    co_await NextFrame();
    editorUI->ShowOnlySaveDialog();
    editorUI->saveMapWindow->QuickSave();
}

void MapEditor::HandleUndo()
{
    if (input->undoAction && actionHistory.CanUndo())
    {
        actionHistory.Undo();
        // The step may have destroyed chosen objects; setting the same selection again drops them
        // and tells the listeners.
        SetSelection(selection);
    }
    if (input->redoAction && actionHistory.CanRedo())
    {
        actionHistory.Redo();
        SetSelection(selection);
    }
}

void MapEditor::RaiseNews()
{
    // The flag falls before the event is raised, so a listener that creates something sets it anew
    // and is heard in the next frame. Ten objects created in one frame raise one event.
    if (std::exchange(objectWasCreated, false))
        onObjectCreated.Raise();
    if (std::exchange(objectWasDestroyed, false))
        onObjectDestroyed.Raise();
}

Camera& MapEditor::GetCamera() const
{
    return cameras.at(selectedCameraIndex)->GetCamera();
}

Transform& MapEditor::GetLevel() const
{
    return MapEditorAssistant::instance->lateAwake->GetTransform();
}

void MapEditor::SetGridSize(float size)
{
    // A size of 0 becomes 0.01 and 25 becomes 10. The stored preference comes through here as
    // well.
    gridSize = std::clamp(size, MIN_GRID_SIZE, MAX_GRID_SIZE);
}

void MapEditor::SelectCamera(int index)
{
    if (index < 0 || index >= static_cast<int>(cameras.size()))
        return Log(LogKind::Error, "Camera index out of range");
    // The new index is stored and the old one compared, so choosing the current camera again ends
    // here.
    if (std::exchange(selectedCameraIndex, index) == index)
        return;
    for (const Ref<CameraBase>& camera : cameras)
        camera->GetGameObject().SetActive(false);
    cameras[index]->GetGameObject().SetActive(true);
}

void MapEditor::SetSelection(const Selection& value)
{
    // A copy, because `value` may be `selection` itself, as in HandleUndo. Destroyed objects are
    // left out, since their outlines can't be switched any more.
    const Selection before = selection.RemoveDestroyed();
    for (const Ref<SelectableObject>& object : before.GetObjects())
        object->DisableOutline();
    selection = value.RemoveDestroyed();
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        object->EnableOutline();
    onSelectionChanged.Raise();
}

void MapEditor::SelectOnly(const Ref<SelectableObject>& object)
{
    SetSelection(object ? Selection({object}) : Selection());
}
