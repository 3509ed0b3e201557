/*
 * Lets previews of new objects follow the cursor and leaves copies of them in the map. The
 * previews hang on a placeholder in their middle, so moving or turning that one object carries
 * them all. Pressing the button fixes the spot, pulling far enough turns them, and letting go
 * places them. Putting the tool away destroys the previews.
 */
#include "editor/tools/PlaceTool.h"

#include "editor/MapEditor.h"
#include "editor/tools/MeTools.h"
#include "editor/undo/PlaceAction.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "maps/ground/MapEditorTerrain.h"

#include <cmath>
#include <utility>

void PlaceTool::OnInitialize()
{
    placeholder = GameObject::Create("Placeholder", &GetTransform());
}

void PlaceTool::SetObjectsToPlace(const std::vector<Ref<MapEditorObject>>& editorObjects)
{
    // Objects are handed over before the tool is first enabled, and the placeholder must exist by
    // then.
    Initialize();
    for (const Ref<MapEditorObject>& old : std::exchange(previewObjects, editorObjects))
        if (old)
            old->Destroy();
    Transform& middle = placeholder->GetTransform();
    Vector3 sum;
    for (const Ref<MapEditorObject>& object : previewObjects)
        sum += object->GetTransform().GetPosition();
    // The mean of the positions, so objects at x 2 and 6 get their middle at 4. The max avoids
    // dividing by zero when the list is empty. This comes before the objects are attached, as
    // later moves of the placeholder would carry them along.
    middle.SetPositionAndRotation(sum / static_cast<float>(std::max<std::size_t>(previewObjects.size(), 1)),
                                  {});
    for (const Ref<MapEditorObject>& object : previewObjects)
    {
        object->GetTransform().SetParent(&middle);
        object->RenderAsPreview(true);
    }
}

void PlaceTool::Update()
{
    AbstractTool::Update();
    const MapEditorTerrain::Target target =
        MapEditor::instance->editorTerrain->RayCastWithWater(MeInput::instance->CursorToSceneRay());
    if (previewObjects.empty() || !(target.hitTerrain || target.hitWater))
        return;
    // In the first frame of a pull only isDragging is true, so the code below still moves the
    // objects and sets spawnPosition. Later frames turn them, and the first one without the button
    // places them.
    const bool isDragging = MeInput::instance->dragObjectInScene,
               wasDragged = std::exchange(wasDragging, isDragging);
    if (isDragging && wasDragged)
        return Turn(*target.point);
    if (wasDragged)
        return PlaceObjects();
    placeholder->GetTransform().SetPosition(*target.point);
    spawnPosition = *target.point;
    startAngle.reset();
}

void PlaceTool::Turn(const Vector3& cursor)
{
    const Vector3 way = spawnPosition - cursor;
    // Degrees around the upright axis: 0 with the cursor towards +x of the spot, -90 towards +z.
    const float bearing = std::atan2(way.z, -way.x) * degreesPerRadian;
    const Camera& camera = MapEditor::instance->GetCamera();
    Transform& middle = placeholder->GetTransform();
    Vector3 strayed = camera.WorldToScreenPoint(cursor) - camera.WorldToScreenPoint(spawnPosition);
    // Leaves out the depth, so that only pixels on the screen count.
    strayed.z = 0;
    // Once startAngle is set the objects keep turning, even if the cursor comes back within the
    // radius.
    if (startAngle)
        middle.SetRotation(Quaternion::Euler({0, bearing - *startAngle, 0}));
    else if (Length(strayed) > ACTIVATION_RADIUS)
        startAngle = bearing - middle.GetRotation().GetEuler().y;
}

void PlaceTool::PlaceObjects()
{
    MapEditor& editor = *MapEditor::instance;
    std::vector<Ref<MapEditorObject>> placed;
    Selection::Objects chosen;
    for (const Ref<MapEditorObject>& preview : previewObjects)
    {
        // Copies go into the map while the previews stay on the placeholder, ready for another
        // round.
        MapEditorObject& object = preview->Clone();
        object.GetTransform().SetParent(&editor.GetLevel());
        placed.push_back(object);
        chosen.push_back(object.GetSelectableObject());
    }
    // One action for the whole group, so it is undone in a single step.
    editor.AddUndoableAction(std::make_unique<PlaceAction>(placed));
    if (MeInput::instance->multiPlaceModifier)
        return editor.SetSelection({});
    editor.SetSelection(Selection(chosen));
    // Disables this tool, and OnDeactivate then destroys the previews.
    MeTools::instance->SwitchToNoopTool();
}
