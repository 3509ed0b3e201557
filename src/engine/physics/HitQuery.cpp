#include "engine/physics/HitQuery.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float nowhere = 1e9f; // where spheres without a body wait to be used again

/// The uppermost hitbox on the way to the root stands for the whole body.
std::uint64_t FindTop(const Collider& hitbox)
{
    std::uint64_t top = 0;
    for (const Transform* at = &hitbox.GetTransform(); at; at = at->GetParent())
        if (const Ref<Collider> collider = at->GetGameObject().FindComponent<Collider>();
            collider && collider->IsHitbox())
            top = collider->GetId();
    return top;
}
} // namespace

void HitQuery::Add(Collider& hitbox)
{
    const std::uint64_t top = FindTop(hitbox);
    auto body = std::ranges::find(bodies, top, &Body::top);
    if (body == bodies.end())
        body = std::ranges::find(bodies, std::uint64_t(), &Body::top);
    if (body == bodies.end())
    {
        const std::size_t used = bodies.size();
        bodies.resize(used + block);
        for (std::vector<float>* list : {&x, &y, &z, &radius})
            list->resize(used + block, nowhere);
        body = bodies.begin() + static_cast<std::ptrdiff_t>(used);
    }
    body->top = top;
    body->hitboxes.push_back(&hitbox);
    hitbox.hitBody = static_cast<int>(body - bodies.begin());
    NoteMove(hitbox.hitBody);
}

void HitQuery::Remove(Collider& hitbox)
{
    Body& body = bodies[hitbox.hitBody];
    std::erase(body.hitboxes, &hitbox);
    if (body.hitboxes.empty())
        body.top = 0;
    NoteMove(std::exchange(hitbox.hitBody, -1));
}

void HitQuery::NoteMove(int body)
{
    if (!std::exchange(bodies[body].hasMoved, true))
        moved.push_back(body);
}

void HitQuery::Prepare()
{
    if (moved.empty())
        return; // other threads may be asking
    for (const int body : moved)
        Measure(body);
    moved.clear();
}

/// The sphere around all hitboxes of a body, where they are now.
void HitQuery::Measure(int number)
{
    Body& body = bodies[number];
    body.hasMoved = false;
    x[number] = nowhere;
    if (body.hitboxes.empty())
        return;
    Vector3 low = Vector3::one * nowhere, high = -low;
    for (Collider* hitbox : body.hitboxes)
    {
        if (hitbox->HasNewScale())
            hitbox->Build();
        hitbox->Place();
        low = Min(low, hitbox->form.center);
        high = Max(high, hitbox->form.center);
    }
    const Vector3 middle = (low + high) / 2;
    float reach = 0;
    for (const Collider* hitbox : body.hitboxes)
    {
        const Probe& form = hitbox->form;
        reach = std::max(reach, Distance(form.center, middle) + Length(form.core) + form.radius);
    }
    x[number] = middle.x;
    y[number] = middle.y;
    z[number] = middle.z;
    radius[number] = reach;
}
