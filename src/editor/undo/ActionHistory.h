#pragma once

#include "editor/undo/UndoableAction.h"

#include <deque>
#include <memory>
#include <vector>

/// All changes that can be taken back, and those that have been and can be made again.
class ActionHistory
{
public:
    static constexpr std::size_t ITEM_LIMIT = 800, SIZE_LIMIT = std::size_t(800) << 20; // bytes

    /// What had been taken back is forgotten; so are the oldest changes when there are too many.
    void Add(std::unique_ptr<UndoableAction> action);

    bool CanUndo() const { return !undoStack.empty(); }
    bool CanRedo() const { return !redoStack.empty(); }
    void Undo();
    void Redo();

    std::size_t SizeInBytes() const;

    /// The newest change if it is of this kind.
    template <class T>
    T* TopOfUndoStack() const
    {
        return undoStack.empty() ? nullptr : dynamic_cast<T*>(&*undoStack.back());
    }

private:
    std::deque<std::unique_ptr<UndoableAction>> undoStack;
    std::vector<std::unique_ptr<UndoableAction>> redoStack;
};
