#pragma once

#include <cstddef>

/// A change that the editor can take back.
class UndoableAction
{
public:
    virtual ~UndoableAction() = default;
    virtual void Undo() = 0;
    virtual void Redo() = 0;
    virtual void Discard() {} // it can no longer be taken back
    virtual std::size_t SizeInBytes() const = 0;
};
