/*
 * Answers a question about a ray or a moving probe in two stages: trees offer candidates near the
 * way, and those that pass the layer, mover and ignore filters are tested exactly. The walk and
 * its visitors share the reach, so a visitor that lowers it cuts the rest of the walk short.
 * FindFirst and FindAny may leave it lowered, so each new question deserves a new Search.
 */
#include "engine/physics/Search.h"

#include "engine/physics/ColliderTree.h"
#include "engine/physics/HitQuery.h"

#include <algorithm>

namespace
{
btTransform GetPlace(const Probe& form)
{
    return ToBullet(form.center, form.rotation);
}
} // namespace

// The direction is normalised, so reach counts in world units and callers may pass a plain
// difference of two points.
Search::Search(const Ray& ray, float reach, LayerMask mask, Physics::Ignored ignored)
    : ray{ray.origin, Normalize(ray.direction)}, reach(reach), mask(mask), ignored(ignored)
{
    ColliderTree::Prepare();
    if (mask.Has(HitQuery::layers))
        HitQuery::Follow();
}

Search::Search(const Probe& probe, const Vector3& way, float reach, LayerMask mask, Physics::Ignored ignored)
    : Search({probe.center, way}, reach, mask, ignored)
{
    // Half the size of the probe's upright box widens the ray for the trees; a ball of radius 0.5
    // gives 0.5 on each axis.
    girth = probe.GetBounds().extents;
    feeler.emplace(probe);
}

Search& Search::For(const Collider& newMover)
{
    mover = &newMover;
    return *this;
}

/// The visitor may shorten the reach.
template <class Visit>
void Search::EachCollider(const Visit& visit)
{
    const auto filter = [&](Collider& collider) {
        if (!mask.Has(collider.layers) || (mover && !collider.Stops(*mover)))
            return;
        if (std::ranges::find(ignored, &collider, &AnyRef::Find) == ignored.end())
            visit(collider);
    };
    ColliderTree::EachAlong(BoxRay(ray, girth), reach, mask, filter);
    // This walk takes one radius instead of a box, so it gets the half diagonal, which encloses
    // the box: a girth of (1, 2, 2) gives 3.
    if (mask.Has(HitQuery::layers))
        HitQuery::EachAlong(ray, Length(girth), reach, filter);
}

void Search::Meet(const Collider& collider, bool fromStart, Meeting& nearest) const
{
    if (!feeler)
        collider.Meet(ray, nearest);
    else if (feeler->Sweep(ray.direction, *collider.shape, GetPlace(collider.form), fromStart, nearest))
        nearest.collider = &collider;
}

std::optional<RaycastHit> Search::FindFirst()
{
    Meeting nearest{reach};
    EachCollider([&](const Collider& collider) {
        Meet(collider, false, nearest);
        // With a reach of 100 and a hit at 30, only what is nearer than 30 still matters.
        reach = nearest.distance;
    });
    return nearest.collider ? std::optional(nearest.GetHit()) : std::nullopt;
}

// Tests this one collider without the mask, mover or ignore list; the caller has to check those.
bool Search::Meets(const Collider& collider) const
{
    Meeting any{reach};
    Meet(collider, false, any);
    return any.collider;
}

Collider* Search::FindAny()
{
    Collider* found = nullptr;
    EachCollider([&](Collider& collider) {
        if (found || !Meets(collider))
            return;
        found = &collider;
        reach = -1; // enough
    });
    return found;
}

// Each collider starts with the full reach and gives at most one hit. Hits come in the order of
// the walk, not by distance, and those beyond the buffer are dropped.
int Search::FindAll(std::span<RaycastHit> hits)
{
    std::size_t count = 0;
    EachCollider([&](const Collider& collider) {
        Meeting nearest{reach};
        Meet(collider, true, nearest);
        if (nearest.collider && count < hits.size())
            hits[count++] = nearest.GetHit();
    });
    return static_cast<int>(count);
}

// Needs the constructor that takes a probe, as FindPush does, for both use the feeler unasked.
// Holds adds colliders that contain the probe's centre though their shape reports no touch.
int Search::FindTouched(std::span<Ref<Collider>> found)
{
    std::size_t count = 0;
    EachCollider([&](Collider& collider) {
        if (count < found.size() &&
            (feeler->Touches(*collider.shape, GetPlace(collider.form)) || collider.Holds(ray.origin)))
            found[count++] = collider;
    });
    return static_cast<int>(count);
}

// Pushes are compared, not added up; zero means that nothing has to move.
Vector3 Search::FindPush()
{
    Vector3 longest;
    EachCollider([&](const Collider& collider) {
        const auto push = feeler->FindPush(*collider.shape, GetPlace(collider.form));
        if (push && Length(*push) > Length(longest))
            longest = *push;
    });
    return longest;
}
