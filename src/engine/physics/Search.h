#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/Meeting.h"

/// One question: what a ray or a probe meets on its way.
class Search
{
public:
    Search(const Ray& ray, float reach, LayerMask mask, Physics::Ignored ignored = {});
    Search(const Probe& probe, const Vector3& way, float reach, LayerMask mask,
           Physics::Ignored ignored = {});

    /// From now on only what would stop this collider counts.
    Search& For(const Collider& mover);

    std::optional<RaycastHit> FindFirst();
    Collider* FindAny(); // sooner than the first
    bool Meets(const Collider& collider) const;
    int FindAll(std::span<RaycastHit> hits); // as many as the buffer holds
    int FindTouched(std::span<Ref<Collider>> found);
    Vector3 FindPush(); // the way out of the deepest thing that the probe is in

private:
    template <class Visit>
    void EachCollider(const Visit& visit);
    void Meet(const Collider& collider, bool fromStart, Meeting& nearest) const;

    Ray ray;
    Vector3 girth;
    float reach;
    LayerMask mask;
    Physics::Ignored ignored;
    const Collider* mover = nullptr;
    std::optional<Feeler> feeler; // none: it is a mere ray
};
