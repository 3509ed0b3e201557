/*
 * Brings an object back when physics has driven its position to infinity or NaN: it is tested on
 * each physics step, then moved to a fixed point and stopped.
 */
#include "vehicles/RigidbodyFailsafe.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "engine/scene/GameObject.h"

#include <cmath>

void RigidbodyFailsafe::FixedUpdate()
{
    const Vector3 place = GetTransform().GetPosition();
    // One test covers three axes, since a sum with an infinite or NaN part is not finite either.
    if (!std::isfinite(place.x + place.y + place.z))
        Rescue();
}

/// Nothing may touch anything while all parts lie in one place.
void RigidbodyFailsafe::Rescue()
{
    constexpr Vector3 refuge{0, 10, 0};
    const GameObject& object = GetGameObject();
    Log(LogKind::Warning, "Rigidbody failsafe triggered on " + object.name);
    std::vector<Ref<Collider>> solid = object.FindAllInChildren<Collider>(true);
    // Colliders that were already off are dropped from the list, so they stay off afterwards.
    std::erase_if(solid, [](const Ref<Collider>& collider) { return !collider->IsEnabled(); });
    for (const Ref<Collider>& collider : solid)
        collider->SetEnabled(false);
    for (const Ref<Transform>& part : object.FindAllInChildren<Transform>(true))
        part->SetPositionAndRotation(refuge, {});
    for (const Ref<Collider>& collider : solid)
        collider->SetEnabled(true);
    for (const Ref<Rigidbody>& body : object.FindAllInChildren<Rigidbody>(true))
    {
        // A leftover velocity could be just as broken and would spoil the new position on the next
        // step.
        body->SetVelocity({});
        body->SetAngularVelocity({});
    }
}
