#pragma once

#include "ai/ways/PathfindingManager.h"
#include "editor/MeInput.h"
#include "editor/objects/MapEditorObject.h"
#include "editor/selection/Selection.h"
#include "editor/undo/ActionHistory.h"
#include "engine/scene/Event.h"
#include "engine/scene/World.h"
#include "maps/EditedMap.h"

class Camera;
class CameraBase;
class MapEditorUI;
class MeoSceneryCamera;

/// The middle of the editor's scene: what is chosen, what can be taken back, and what keys and clicks do.
/// Each .cpp named here holds one side of it.
class MapEditor : public EditedMap
{
public:
    static constexpr float MIN_GRID_SIZE = 0.01f, MAX_GRID_SIZE = 10; // metres

    static void Describe(Class<MapEditor>& type);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    void WriteObjects(MapDescriptorDataV1& descriptor) const override; // ObjectWriter.cpp

    static bool HasDescriptorFilePath() { return !descriptorFilePath.empty(); }

    /// All of a kind that belong to the map: neither deleted nor waiting to be placed.
    template <class T>
    static std::vector<Ref<T>> FindObjectsToSave()
    {
        std::vector<Ref<T>> found = World::FindAll<T>();
        std::erase_if(found, [](const Ref<T>& object) { return !object->ShouldSave(); });
        return found;
    }

    Camera& GetCamera() const;
    Transform& GetLevel() const; // below which everything of the map stands
    float GetGridSize() const { return gridSize; }
    void SetGridSize(float size);
    void SelectCamera(int index);

    const Selection& GetSelection() const { return selection; }
    void SetSelection(const Selection& value);
    void AddToSelection(const Selection::Objects& objects) { SetSelection(selection.AddRange(objects)); }
    void ToggleSelection(const Selection::Objects& objects) { SetSelection(selection.Toggle(objects)); }
    void SelectOnly(const Ref<SelectableObject>& object);

    void AddUndoableAction(std::unique_ptr<UndoableAction> action) { actionHistory.Add(std::move(action)); }
    void NotifyObjectCreated() { objectWasCreated = true; }
    void NotifyObjectDestroyed() { objectWasDestroyed = true; }

    // Autosave.cpp: what would be lost
    bool HasUnsavedWork() const; // new land counts, too
    void RememberAsSaved();

    // Surroundings.cpp: what the map is seen and heard in
    void DayTime();
    void NightTime();
    void ReapplyTimeOfDay() { isNight ? NightTime() : DayTime(); }
    static void MuteAudio(bool mute);
    static bool IsAudioMuted();

    // NavigationScan.cpp
    Routine GenerateNavMeshAsync(); // with its progress on the screen
    void GenerateNavMesh() override;
    static bool IsNavMeshVisible();
    static void ShowNavMesh();
    static void HideNavMesh();

    static inline Ref<MapEditor> instance;

    Event<> onSelectionChanged, onObjectCreated, onObjectDestroyed; // the latter two once a frame
    ActionHistory actionHistory;
    Ref<MeInput> input;
    Ref<MapEditorUI> editorUI;
    Ref<CameraBase> flyingCamera;
    Ref<MeoSceneryCamera> sceneryCamera;
    float autosaveInterval = 0; // seconds; 0: never
    bool isNight = false;

private:
    // SceneClicks.cpp
    void HandleClicks();
    void BeginDrag();
    void EndDrag();

    // Clipboard.cpp
    void HandleClipboard();
    std::vector<Ref<MapEditorObject>> CloneSelection() const;
    void Copy(bool cuts);
    void Paste() const;
    void HandleDelete();

    Routine QuickSave();
    void HandleUndo();

    // Autosave.cpp
    void Autosave();
    void KeepWork();
    static void SaveByItself();

    void RaiseNews();
    Sequence<PathfindingManager::Progress> ScanLevel();

    Selection selection;
    bool dragStarted = false, wasDragging = false;
    Ref<GameObject> clipboard; // holds copies that sleep
    std::vector<Ref<CameraBase>> cameras;
    int selectedCameraIndex = 0;
    float gridSize = 1; // metres
    double lastAutosave = 0;
    std::size_t savedState = 0; // what stands for all that is in the map's file
    bool objectWasCreated = false, objectWasDestroyed = false;
    bool isScanning = false;
};
