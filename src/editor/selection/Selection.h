#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

#include <vector>

class SelectableObject;
enum class EditorAction;

/// The objects that are chosen, each once. It never changes; choosing others makes a new one.
class Selection
{
public:
    using Objects = std::vector<Ref<SelectableObject>>;

    Selection() = default;
    explicit Selection(Objects objects) : objects(std::move(objects)) {}

    bool Any() const { return !objects.empty(); }
    std::size_t GetLength() const { return objects.size(); }
    const Objects& GetObjects() const { return objects; }
    bool operator==(const Selection&) const = default;

    Selection AddRange(const Objects& added) const;
    Selection Toggle(const Objects& toggled) const; // those that are in one of the two
    Selection Remove(const Ref<SelectableObject>& object) const;
    Selection RemoveDestroyed() const; // and deleted ones

    Vector3 GetPivot() const;                         // the mean of their places
    bool IsActionDisabled(EditorAction action) const; // for any of them

private:
    Objects objects;
};
