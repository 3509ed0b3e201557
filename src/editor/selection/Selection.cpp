/*
 * Works out new selections from old ones by filtering lists of references. Order is kept, and it
 * counts when two selections are compared. GetPivot and IsActionDisabled follow each reference, so
 * destroyed objects must first be taken out with RemoveDestroyed.
 */
#include "editor/selection/Selection.h"

#include "editor/selection/SelectableObject.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <unordered_set>

namespace
{
/// Those of a list that aren't among the others.
Selection::Objects Without(const Selection::Objects& objects, const Selection::Objects& others)
{
    const std::unordered_set<Ref<SelectableObject>> unwanted(others.begin(), others.end());
    Selection::Objects rest;
    std::ranges::copy_if(objects, std::back_inserter(rest),
                         [&](const auto& object) { return !unwanted.contains(object); });
    return rest;
}
} // namespace

Selection Selection::AddRange(const Objects& added) const
{
    Objects all = objects;
    // Adding B, C to A, B leaves only C to append, which gives A, B, C.
    const Objects others = Without(added, objects);
    all.insert(all.end(), others.begin(), others.end());
    return Selection(all);
}

Selection Selection::Toggle(const Objects& toggled) const
{
    // Toggling B, C on A, B leaves A from the first list and C from the second.
    return Selection(Without(objects, toggled)).AddRange(Without(toggled, objects));
}

Selection Selection::Remove(const Ref<SelectableObject>& object) const
{
    return Selection(Without(objects, {object}));
}

Selection Selection::RemoveDestroyed() const
{
    Objects living;
    std::ranges::copy_if(objects, std::back_inserter(living),
                         [](const auto& object) { return object && !object->IsDeleted(); });
    return Selection(living);
}

Vector3 Selection::GetPivot() const
{
    Vector3 sum;
    for (const Ref<SelectableObject>& object : objects)
        sum += object->GetTransform().GetPosition();
    // An empty selection returns the starting vector and avoids a division by zero.
    return objects.empty() ? sum : sum / static_cast<float>(objects.size());
}

bool Selection::IsActionDisabled(EditorAction action) const
{
    // An empty selection forbids nothing.
    return std::ranges::any_of(objects, [&](const auto& object) { return object->IsActionDisabled(action); });
}
