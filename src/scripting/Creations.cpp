/*
 * Keeps a list of what scripts have made and a running total of its size. Note adds to both and
 * refuses what exceeds the limit, while OnGameStart and OnLevelEnd go through the list and destroy
 * assets. Dead objects stay in the total until Recount drops them.
 */
#include "scripting/Creations.h"

#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "scripting/ScriptError.h"

#include <algorithm>
#include <utility>

namespace
{
struct Creation
{
    AnyRef object;
    int size;
    bool isAsset;
    double madeAt;
};
std::vector<Creation> creations;
long total = 0;

void Recount()
{
    std::erase_if(creations, [](const Creation& creation) { return !creation.object; });
    total = 0;
    for (const Creation& creation : creations)
        total += creation.size;
}

int CountObjects(const Transform& place)
{
    int count = 1;
    for (const Transform* child : place.GetChildren())
        count += CountObjects(*child);
    return count;
}
} // namespace

void Creations::Note(Object& made, int size)
{
    const auto* const component = dynamic_cast<const Component*>(&made);
    // A component is an asset only if its path is empty, anything else unless it is a GameObject.
    const bool isAsset = component ? component->GetPath().empty() : !dynamic_cast<GameObject*>(&made);
    creations.push_back({AnyRef(&made), size, isAsset, Time::now});
    total += size;
    if (total <= most)
        return;
    // The total may include dead objects: 49,990 plus 20 exceeds a limit of 50,000, but passes if
    // Recount finds 10 of them gone.
    Recount();
    if (total <= most)
        return;
    DestroyNow(made);
    Recount();
    throw ScriptError("scripts have made too many objects");
}

GameObject& Creations::Note(GameObject& made)
{
    Note(made, CountObjects(made.GetTransform()));
    return made;
}

bool Creations::Contain(const Transform& place)
{
    return std::ranges::any_of(creations, [&](const Creation& creation) {
        const auto* const made = dynamic_cast<const GameObject*>(creation.object.Find());
        return made && place.IsChildOf(made->GetTransform());
    });
}

void Creations::OnGameStart()
{
    for (const Creation& creation : std::exchange(creations, {}))
        if (Object* const left = creation.isAsset ? creation.object.Find() : nullptr)
            DestroyNow(*left);
    Recount();
}

void Creations::OnLevelEnd()
{
    // Taking the old list out first lets the loop push survivors into the new one. With sceneStart
    // at 120, an asset made at 95 goes and one made at 120 stays.
    for (const Creation& creation : std::exchange(creations, {}))
        if (!creation.isAsset || creation.madeAt >= Time::sceneStart)
            creations.push_back(creation);
        else if (Object* const asset = creation.object.Find())
            DestroyNow(*asset);
    Recount();
}
