/*
 * Groups hitboxes into bodies and keeps one sphere around each, so that a search can pass over far
 * ones cheaply. Add, Remove and NoteMove put a body on the moved list; Follow works through that
 * list, measures where needed and sets the spheres. Place puts a body's hitboxes right later, once
 * a search comes near. Follow has to run between changes and searches, or these meet old spheres.
 */
#include "engine/physics/HitQuery.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float nowhere = 1e9f; // where spheres without a body wait to be used again

/// The uppermost object with a hitbox on the way to the root.
Transform& FindTop(const Collider& hitbox)
{
    // The walk goes on past bones without a hitbox and keeps the last match, so a gap in the chain
    // does not split a body. It counts on the hitbox's own object to match.
    Transform* top = nullptr;
    for (Transform* at = &hitbox.GetTransform(); at; at = at->GetParent())
        if (const Ref<Collider> collider = at->GetGameObject().FindComponent<Collider>();
            collider && collider->IsHitbox())
            top = at;
    return *top;
}

/// However the bones between the two are turned.
float GetLongestDistance(const Transform& top, const Transform& bone)
{
    float distance = 0;
    // No turn can make the sum of the lengths too short: bones of 0.3 and 0.4 reach at most 0.7.
    // The top must be an ancestor, which IsTorn checks before Measure gets here.
    for (const Transform* at = &bone; at != &top; at = at->GetParent())
        distance += Length(at->GetLocalPosition() * at->GetParent()->GetWorldScale());
    return distance;
}
} // namespace

void HitQuery::Add(Collider& hitbox)
{
    const Ref<Transform> top = FindTop(hitbox);
    auto body = std::ranges::find(bodies, top, &Body::top);
    if (body == bodies.end())
        body = std::ranges::find_if(bodies, [](const Body& other) { return other.hitboxes.empty(); });
    if (body == bodies.end())
    {
        // Room grows by whole blocks, since EachAlong reads that many spheres at once. From 0
        // bodies it goes to 16: the first is taken, the other 15 wait empty for the search above.
        const std::size_t used = bodies.size();
        bodies.resize(used + block);
        for (std::vector<float>* list : {&x, &y, &z, &radius})
            list->resize(used + block, nowhere);
        body = bodies.begin() + static_cast<std::ptrdiff_t>(used);
    }
    body->top = top;
    body->hitboxes.push_back(&hitbox);
    body->isMeasured = false;
    hitbox.hitBody = static_cast<int>(body - bodies.begin());
    NoteMove(hitbox.hitBody);
}

void HitQuery::Remove(Collider& hitbox)
{
    std::erase(bodies[hitbox.hitBody].hitboxes, &hitbox);
    NoteMove(std::exchange(hitbox.hitBody, -1));
}

void HitQuery::NoteMove(int body)
{
    if (!std::exchange(bodies[body].hasMoved, true))
        moved.push_back(body);
}

void HitQuery::Follow()
{
    for (std::size_t i = 0; i < moved.size(); ++i) // parts of torn ones join them
    {
        const int number = moved[i];
        Body& body = bodies[number];
        body.hasMoved = body.isPlaced = false;
        x[number] = nowhere;
        if (body.hitboxes.empty())
            continue;
        if (!body.top || !body.isMeasured || body.hitboxes[0]->HasNewScale())
        {
            if (IsTorn(body))
            {
                // The list is taken out first, because Add may fill this same body again or move
                // the whole vector. The reference is not good after that.
                for (Collider* hitbox : std::exchange(body.hitboxes, {}))
                    Add(*hitbox);
                continue;
            }
            Measure(number);
        }
        const Vector3 place = body.top->GetPosition();
        x[number] = place.x;
        y[number] = place.y;
        z[number] = place.z;
    }
    moved.clear();
}

/// Scripts may have done that.
bool HitQuery::IsTorn(const Body& body)
{
    return !body.top || !std::ranges::all_of(body.hitboxes, [&](const Collider* hitbox) {
        return hitbox->GetTransform().IsChildOf(*body.top);
    });
}

void HitQuery::Measure(int number)
{
    Body& body = bodies[number];
    body.isMeasured = true;
    radius[number] = 0;
    for (Collider* hitbox : body.hitboxes)
    {
        if (hitbox->HasNewScale())
            hitbox->Build();
        const Probe& form = hitbox->local;
        radius[number] = std::max(radius[number], GetLongestDistance(*body.top, hitbox->GetTransform()) +
                                                      Length(form.center) + Length(form.core) + form.radius);
    }
}

void HitQuery::Place(int number)
{
    Body& body = bodies[number];
    if (body.isPlaced)
        return; // other threads may be asking
    body.isPlaced = true;
    for (Collider* hitbox : body.hitboxes)
        hitbox->Place();
}

void HitQuery::Prepare()
{
    // Follow clears isPlaced for whoever moved, so it must come first. Until something moves
    // again, Place then only reads the flag.
    Follow();
    for (std::size_t i = 0; i < bodies.size(); ++i)
        Place(static_cast<int>(i));
}
