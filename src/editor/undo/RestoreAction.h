/*
 * Records one part of the transform of each selected object and writes it back on Undo or Redo.
 * The Part type decides what is recorded: Of reads it from a transform and Restore writes it. The
 * constructor catches the state before the change, and Undo catches the state after it.
 */
#pragma once

#include "editor/objects/MapEditorObject.h"
#include "editor/selection/Selection.h"
#include "editor/undo/UndoableAction.h"
#include "engine/scene/Transform.h"

/// Made before the chosen objects are moved, turned or scaled. Where they ended is noted when that is taken
/// back.
template <class Part>
class RestoreAction : public UndoableAction
{
public:
    explicit RestoreAction(const Selection& selection) : selection(selection), initial(Read()) {}

    void Undo() override
    {
        // Read before the old values are written, or the end state would be lost and Redo would
        // have nothing to return to.
        final = Read();
        Write(initial);
    }
    void Redo() override { Write(final); }
    std::size_t SizeInBytes() const override { return selection.GetLength() * (2 * sizeof(Part) + 32); }

private:
    std::vector<Part> Read() const
    {
        std::vector<Part> parts;
        for (const Ref<SelectableObject>& object : selection.GetObjects())
            parts.push_back(Part::Of(object->GetTransform()));
        return parts;
    }
    void Write(const std::vector<Part>& parts) const
    {
        // Parts and objects are matched by index, so the selection must keep its order and length.
        // Before the first Undo, final is empty and nothing is written.
        for (std::size_t i = 0; i < parts.size(); ++i)
            parts[i].Restore(selection.GetObjects()[i]->GetTransform());
    }

    // Declared before initial, because the constructor's Read already goes through it.
    Selection selection;
    std::vector<Part> initial, final;
};

struct PlacePart
{
    static PlacePart Of(const Transform& transform) { return {transform.GetPosition()}; }
    void Restore(Transform& transform) const { transform.SetPosition(position); }
    Vector3 position;
};

/// Those that turn together also wander around their middle.
struct TurnPart
{
    static TurnPart Of(const Transform& transform)
    {
        return {transform.GetPosition(), transform.FindComponent<MapEditorObject>()->GetTurn()};
    }
    void Restore(Transform& transform) const
    {
        transform.SetPosition(position);
        transform.FindComponent<MapEditorObject>()->SetTurn(turn);
    }
    Vector3 position;
    MapEditorObject::Turn turn;
};

struct SizePart
{
    static SizePart Of(const Transform& transform) { return {transform.GetLocalScale()}; }
    void Restore(Transform& transform) const { transform.SetLocalScale(scale); }
    Vector3 scale;
};

using RestorePositionAction = RestoreAction<PlacePart>;
using RestoreRotationAction = RestoreAction<TurnPart>;
using RestoreScaleAction = RestoreAction<SizePart>;
