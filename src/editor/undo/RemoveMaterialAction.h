/*
 * Puts a removed material back into its list and takes it out again, using the same material
 * object throughout; a shallow copy keeps the contents it had.
 */
#pragma once

#include "editor/undo/UndoableAction.h"
#include "maps/ground/MaterialList.h"

/// Made before the material goes. It comes back at the end of the list.
class RemoveMaterialAction : public UndoableAction
{
public:
    RemoveMaterialAction(MaterialList& materialList, MapEditorMaterial& removedMaterial)
        : materialList(materialList), removedMaterial(removedMaterial),
          originalMaterial(removedMaterial.ShallowCopy())
    {
    }

    void Undo() override
    {
        // Refilled before it is added, so the list receives the material with its old contents.
        removedMaterial->CopyFrom(*originalMaterial);
        materialList->Add(*removedMaterial);
    }
    void Redo() override { materialList->Remove(*removedMaterial); }
    std::size_t SizeInBytes() const override { return 288; }

private:
    Ref<MaterialList> materialList;
    Ref<MapEditorMaterial> removedMaterial, originalMaterial;
};
