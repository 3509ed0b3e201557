/*
 * Undoes a placement by deleting the objects and redoes it by undeleting them, the reverse of
 * DeleteAction.
 */
#pragma once

#include "editor/objects/MapEditorObject.h"
#include "editor/undo/UndoableAction.h"

#include <vector>

/// New objects have come into the map.
class PlaceAction : public UndoableAction
{
public:
    explicit PlaceAction(std::vector<Ref<MapEditorObject>> editorObjects)
        : editorObjects(std::move(editorObjects))
    {
    }

    void Undo() override
    {
        for (const Ref<MapEditorObject>& object : editorObjects)
            object->Delete();
    }
    void Redo() override
    {
        for (const Ref<MapEditorObject>& object : editorObjects)
            object->Undelete();
    }
    // Must follow an Undo: nothing here checks whether the objects are deleted, so placed ones
    // would be destroyed too.
    void Discard() override
    {
        for (const Ref<MapEditorObject>& object : editorObjects)
            if (object)
                object->Destroy();
    }
    // At 256 KiB each, 3200 objects reach the history's limit of 800 MiB.
    std::size_t SizeInBytes() const override { return editorObjects.size() * 262144; }

private:
    std::vector<Ref<MapEditorObject>> editorObjects;
};
