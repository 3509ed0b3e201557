/*
 * Moves a round brush over the terrain. Each frame a ray from the cursor finds the ground, a ring
 * is drawn there and, while the button is held, the derived tool's Apply changes what lies
 * beneath. Derived tools call Keep before they change anything, and the first such call opens the
 * stroke. Letting go or putting the tool away closes it and hands it to the editor as one undoable
 * action.
 */
#include "editor/terrain/TerrainTool.h"

#include "editor/MapEditor.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Transform.h"
#include "maps/ground/MapEditorTerrain.h"

#include <algorithm>
#include <cmath>
#include <utility>

void TerrainTool::SetIntensity(float intensity)
{
    brushIntensity = std::clamp(intensity, 0.0f, 1.0f);
}

void TerrainTool::OnInitialize()
{
    ring = GameObject::Create("Ring", &GetTransform()).AddComponent<LineRenderer>();
    ring->loop = true;
    ring->startColor = ring->endColor = {1, 0.77f, 0.24f, 1};
    ring->SetEnabled(false);
}

void TerrainTool::OnActivate()
{
    ring->positions.clear();
    ring->SetEnabled(true);
}

void TerrainTool::OnDeactivate()
{
    // There is no ring before OnInitialize, and Awake already disables the tool.
    if (!ring)
        return;
    ring->SetEnabled(false);
    FinishStroke();
}

void TerrainTool::FinishStroke()
{
    if (!stroke)
        return;
    // Work that is done once per stroke rather than each frame, such as the height tool's new
    // collider.
    GetGrid().finish();
    MapEditor::instance->AddUndoableAction(std::move(stroke));
}

/// Whoever pulls at a slider and slips off it doesn't paint.
void TerrainTool::Update()
{
    AbstractTool::Update();
    const MeInput& input = *MeInput::instance;
    isHeld = (isHeld || input.clickInScene) && input.dragObjectInScene;
    // Comes before the ray is cast, so that a stroke also ends when the button is let go with the
    // cursor off the terrain.
    if (!isHeld)
        FinishStroke();
    const MapEditorTerrain::Target target =
        MapEditor::instance->editorTerrain->RayCast(input.CursorToSceneRay());
    if (!target.hitTerrain)
        return;
    DrawRing(*target.point);
    if (!isHeld)
        return;
    Apply(*target.point);
}

void TerrainTool::Keep(const TerrainRegion& region)
{
    if (!stroke)
        stroke = std::make_unique<StrokeAction>(GetGrid());
    stroke->Keep(region);
}

void TerrainTool::DrawRing(const Vector3& middle)
{
    constexpr int corners = 48;
    constexpr float gap = 0.15f; // metres above the ground
    const Terrain& terrain = *MapEditor::instance->editorTerrain->GetTerrain();
    ring->positions.clear();
    for (int i = 0; i < corners; ++i)
    {
        const float angle = 2 * pi * static_cast<float>(i) / corners;
        // brushSize is the diameter: a size of 10 puts the corners 5 metres from the middle.
        const Vector3 at = middle + Vector3{std::cos(angle), 0, std::sin(angle)} * (brushSize / 2);
        // The height is read at each corner, so the ring follows slopes instead of cutting through
        // them.
        ring->positions.push_back({at.x, terrain.GetHeight(at.x, at.z) + gap, at.z});
    }
    const Vector3 eye = MapEditor::instance->GetCamera().GetTransform().GetPosition();
    // The width grows with the distance, so the line looks about equally thick from near and far:
    // 0.4 at 100 metres.
    ring->startWidth = ring->endWidth = Distance(eye, middle) * 0.004f;
}
