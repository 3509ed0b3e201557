#pragma once

#include "editor/selection/Selection.h"
#include "editor/undo/UndoableAction.h"

/// Made before the chosen objects go. They are only hidden, until nobody can bring them back.
class DeleteAction : public UndoableAction
{
public:
    explicit DeleteAction(const Selection& selection) : selection(selection) {}

    void Undo() override;
    void Redo() override;
    void Discard() override;
    std::size_t SizeInBytes() const override { return selection.GetLength() * 16384; } // they only sleep

private:
    Selection selection;
};
