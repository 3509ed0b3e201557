/*
 * Undoes a change to the ground's layers by whole snapshots. The first is taken on construction,
 * so the action must exist before the change.
 */
#pragma once

#include "editor/MapEditor.h"
#include "editor/undo/UndoableAction.h"
#include "engine/render/Terrain.h"
#include "maps/ground/MapEditorTerrain.h"

#include <optional>

/// Made before the ground is painted or its layers change.
class RestoreTerrainAlphaAction : public UndoableAction
{
public:
    void Undo() override
    {
        // This has to precede the revert, which would overwrite the state that Redo needs. Redo
        // relies on an earlier Undo.
        after = GetAlphamap().GetState();
        before.Revert();
    }
    void Redo() override { after->Revert(); }
    std::size_t SizeInBytes() const override
    {
        return (before.samples.size() + (after ? after->samples.size() : 0)) * sizeof(float) + 128;
    }

private:
    static TerrainAlphamap& GetAlphamap() { return MapEditor::instance->editorTerrain->GetAlphamap(); }

    const TerrainAlphamap::State before = GetAlphamap().GetState();
    std::optional<TerrainAlphamap::State> after;
};
