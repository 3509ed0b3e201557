/*
 * Moves actions between two stacks: Add puts a finished change on the undo stack, Undo carries the
 * newest one to the redo stack, and Redo carries it back.
 */
#include "editor/undo/ActionHistory.h"

#include <utility>

void ActionHistory::Add(std::unique_ptr<UndoableAction> action)
{
    undoStack.push_back(std::move(action));
    if (undoStack.size() > ITEM_LIMIT)
        undoStack.pop_front();
    // Drops the oldest actions until the rest fit; one that exceeds the limit alone goes too.
    for (std::size_t size = SizeInBytes(); size > SIZE_LIMIT && !undoStack.empty(); undoStack.pop_front())
        size -= undoStack.front()->SizeInBytes();
    // The redo stack is already empty when the first Discard runs.
    for (const std::unique_ptr<UndoableAction>& undone : std::exchange(redoStack, {}))
        undone->Discard();
}

void ActionHistory::Undo()
{
    if (undoStack.empty())
        return;
    redoStack.push_back(std::move(undoStack.back()));
    undoStack.pop_back();
    redoStack.back()->Undo();
}

void ActionHistory::Redo()
{
    if (redoStack.empty())
        return;
    undoStack.push_back(std::move(redoStack.back()));
    redoStack.pop_back();
    undoStack.back()->Redo();
}

std::size_t ActionHistory::SizeInBytes() const
{
    std::size_t size = 0;
    for (const std::unique_ptr<UndoableAction>& action : undoStack)
        size += action->SizeInBytes();
    return size;
}
