/*
 * Brings the chosen objects back or hides them again, skipping those for which deletion is
 * disabled, and then selects them; Discard destroys them for good.
 */
#include "editor/undo/DeleteAction.h"

#include "editor/MapEditor.h"
#include "editor/selection/SelectableObject.h"

void DeleteAction::Undo()
{
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        if (!object->IsActionDisabled(EditorAction::Delete))
            object->Undelete();
    MapEditor::instance->SetSelection(selection);
}

void DeleteAction::Redo()
{
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        if (!object->IsActionDisabled(EditorAction::Delete))
            object->Delete();
    MapEditor::instance->SetSelection(selection);
}

void DeleteAction::Discard()
{
    // Objects that are back in the map stay, since only deleted ones are destroyed.
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        if (object && object->IsDeleted())
            object->Destroy();
}
