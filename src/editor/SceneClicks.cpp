/*
 * Turns the mouse state of each frame into the start, course and end of a drag. HandleClicks
 * compares this frame with the last and calls BeginDrag or EndDrag on a change; in between it
 * stretches the selection rectangle. Whether the rectangle has a start tells a drag of a handle
 * from one that selects.
 */
#include "editor/MapEditor.h"
#include "editor/gizmos/AbstractGizmo.h"
#include "editor/selection/SelectionRectangle.h"
#include "editor/tools/MeTools.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/input/Input.h"

#include <utility>

/// A press takes hold of a handle, or begins a frame; a release chooses what is in the frame, or under the
/// cursor if there is none.
void MapEditor::HandleClicks()
{
    // Latched, because the press lasts one frame but the drag many. It stays set through the frame
    // of the release and is cleared in the next idle one, or when the tool forbids selecting.
    dragStarted |= input->clickInScene;
    const bool inScene = dragStarted && input->dragObjectInScene,
               previous = std::exchange(wasDragging, inScene);
    const Ref<AbstractTool> tool = MeTools::instance->GetCurrent();
    SelectionRectangle& rectangle = *editorUI->selectionRectangle;
    if ((tool && !tool->IsSelectionChangeAllowed()) || (!previous && !inScene))
    {
        dragStarted = false;
        rectangle.Hide();
    }
    else if (!previous)
        BeginDrag();
    else if (!inScene)
        EndDrag();
    else if (rectangle.IsStartSet())
    {
        rectangle.SetEndPosition(Input::mousePosition);
        if (rectangle.IsSizeThresholdReached())
            rectangle.Show();
    }
}

void MapEditor::BeginDrag()
{
    if (const Ref<SelectableGizmoPart> part = SelectableGizmoPart::RayCast(input->CursorToSceneRay()))
        part->gizmo->Activate(part);
    else
        editorUI->selectionRectangle->SetStartPosition(Input::mousePosition);
}

void MapEditor::EndDrag()
{
    const SelectionRectangle& rectangle = *editorUI->selectionRectangle;
    const bool adds = input->addToSelectionModifier;
    if (!rectangle.IsStartSet())
        return; // it was a handle
    // The rectangle is shown only once it has passed the size threshold, so a slightly shaky click
    // still counts as a click.
    if (rectangle.IsVisible())
        return adds ? AddToSelection(rectangle.GetSelection())
                    : SetSelection(Selection(rectangle.GetSelection()));
    const Ref<SelectableObject> clicked = SelectableObject::RayCast(input->CursorToSceneRay());
    // A plain click passes on even a miss; with the modifier held, a miss leaves the selection as
    // it is.
    if (!adds)
        SelectOnly(clicked);
    else if (clicked)
        ToggleSelection({clicked});
}
