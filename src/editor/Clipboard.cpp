/*
 * Carries out duplicate, copy, cut, paste and delete for the editor's selection. The clipboard is
 * an object in the scene whose children are clones, so later changes to the originals don't reach
 * it. Duplicates and pasted objects go to the place tool, and removals are recorded as a
 * DeleteAction before the objects are deleted.
 */
#include "editor/MapEditor.h"
#include "editor/tools/MeTools.h"
#include "editor/undo/DeleteAction.h"
#include "editor/windows/MapEditorUI.h"

void MapEditor::HandleClipboard()
{
    if (input->duplicateSelection)
        MeTools::instance->SwitchToPlaceTool(CloneSelection());
    if (input->copySelection || input->cutSelection)
        Copy(input->cutSelection);
    if (input->paste)
        Paste();
}

std::vector<Ref<MapEditorObject>> MapEditor::CloneSelection() const
{
    std::vector<Ref<MapEditorObject>> clones;
    // Skips what isn't a MapEditorObject or forbids cloning, so the result can be shorter than the
    // selection.
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        if (const Ref<MapEditorObject> original = object->FindComponent<MapEditorObject>();
            original && !object->IsActionDisabled(EditorAction::Clone))
            clones.push_back(original->Clone());
    return clones;
}

void MapEditor::Copy(bool cuts)
{
    // The old content goes even if nothing is selected, so copying an empty selection empties the
    // clipboard.
    for (const Ref<MapEditorObject>& old : clipboard->FindAllInChildren<MapEditorObject>(true))
        old->Destroy();
    if (!selection.Any())
        return;
    for (const Ref<MapEditorObject>& clone : CloneSelection())
        clone->GetTransform().SetParent(&clipboard->GetTransform());
    if (!cuts)
        return;
    AddUndoableAction(std::make_unique<DeleteAction>(selection)); // first: it may end what is hidden already
    // What can't be cloned has no copy in the clipboard and therefore stays in the level.
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        if (!object->IsActionDisabled(EditorAction::Clone))
            object->Delete();
    SetSelection({});
}

void MapEditor::Paste() const
{
    std::vector<Ref<MapEditorObject>> pasted;
    for (const Ref<MapEditorObject>& copy : clipboard->FindAllInChildren<MapEditorObject>(true))
    {
        // Clones once more, so that the clipboard keeps its own copies for the next paste.
        pasted.push_back(copy->Clone());
        pasted.back()->GetTransform().SetParent(&GetLevel());
    }
    MeTools::instance->SwitchToPlaceTool(pasted);
}

void MapEditor::HandleDelete()
{
    // With a window open the key counts only if the last click went into the scene.
    if (!input->deleteSelectedObjects || (editorUI->IsWindowOpen() && !input->wasLastClickInScene))
        return;
    if (selection.Any())
        AddUndoableAction(std::make_unique<DeleteAction>(selection));
    for (const Ref<SelectableObject>& object : selection.GetObjects())
        if (!object->IsActionDisabled(EditorAction::Delete))
            object->Delete();
    SetSelection({});
}
