/*
 * Creates the tools and passes control from one to the next. Every switch goes through SetCurrent,
 * which disables the old tool, enables the new one and then tells the listeners.
 */
#include "editor/tools/MeTools.h"

#include "editor/MapEditor.h"
#include "editor/terrain/TerrainTools.h"
#include "editor/tools/PhotoTool.h"
#include "editor/tools/PlaceTool.h"
#include "editor/tools/TransformTools.h"
#include "engine/scene/Transform.h"

#include <utility>

template <class T>
T& MeTools::Create()
{
    GameObject& object = GameObject::Create(classOf<T>->name, &GetTransform());
    return object.AddComponent<T>();
}

void MeTools::Start()
{
    noopTool = Create<NoopTool>();
    photoTool = Create<PhotoTool>();
    placeTool = Create<PlaceTool>();
    rotateTool = Create<RotateTool>();
    scaleTool = Create<ScaleTool>();
    translateTool = Create<TranslateTool>();
    terrainHeightTool = Create<TerrainHeightTool>();
    terrainAlphaTool = Create<TerrainAlphaTool>();
    // Comes last, as the tool must exist before it can be taken in hand.
    SwitchToNoopTool();
}

void MeTools::SetCurrent(const Ref<AbstractTool>& tool)
{
    if (tool == current)
        return;
    if (tool && (tool == photoTool || tool == terrainHeightTool || tool == terrainAlphaTool))
        MapEditor::instance->SetSelection({});
    // current changes first, so whatever runs while the tools are disabled and enabled already
    // sees the new one. The old tool cleans up before the new one starts.
    const Ref<AbstractTool> last = std::exchange(current, tool);
    if (last)
        last->SetEnabled(false);
    if (tool)
        tool->SetEnabled(true);
    onToolChanged.Raise();
}

void MeTools::SetOrientation(Orientation value)
{
    if (std::exchange(orientation, value) != value)
        onOrientationChanged.Raise();
}

void MeTools::SwitchToPlaceTool(const std::vector<Ref<MapEditorObject>>& editorObjects)
{
    if (editorObjects.empty())
        return;
    MapEditor::instance->SetSelection({});
    // The objects are handed over before the tool is enabled. If it is in hand already, SetCurrent
    // returns at once and the new objects simply replace the old ones.
    placeTool->SetObjectsToPlace(editorObjects);
    SetCurrent(placeTool);
}
