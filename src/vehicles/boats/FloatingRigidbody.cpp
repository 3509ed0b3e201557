/*
 * Lifts a body at a set of sample points and changes its drag when it enters or leaves the water.
 * ApplyFloatingPhysics is static and keeps no state, so a caller with its own samplers can use it
 * and judge the count of wet ones itself.
 */
#include "vehicles/boats/FloatingRigidbody.h"

#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "level/WaterLevel.h"

#include <algorithm>

void FloatingRigidbody::Describe(Class<FloatingRigidbody>& type)
{
    type.Field("floatingSamplers", &FloatingRigidbody::floatingSamplers);
    type.Field("floatAcceleration", &FloatingRigidbody::floatAcceleration);
    type.Field("floatDepth", &FloatingRigidbody::floatDepth);
    type.Field("waterDrag", &FloatingRigidbody::waterDrag);
    type.Field("waterAngularDrag", &FloatingRigidbody::waterAngularDrag);
}

void FloatingRigidbody::Awake()
{
    rigidbody = GetComponent<Rigidbody>();
    // The drag the body starts with is remembered, to be given back when it leaves the water.
    airDrag = rigidbody->drag;
    airAngularDrag = rigidbody->angularDrag;
}

void FloatingRigidbody::FixedUpdate()
{
    const int wet = ApplyFloatingPhysics(floatingSamplers, *rigidbody, floatDepth, floatAcceleration);
    // Two wet samplers are needed, or one if there is only one. With none at all, 0 >= 0 holds and
    // the body gets the water drag.
    const bool floats = wet >= std::min<int>(2, static_cast<int>(floatingSamplers.size()));
    // The drag is written only on a change, so other values set in between last until the next
    // one.
    if (floats != waterDragApplied)
    {
        rigidbody->drag = floats ? waterDrag : airDrag;
        rigidbody->angularDrag = floats ? waterAngularDrag : airAngularDrag;
    }
    waterDragApplied = floats;
}

int FloatingRigidbody::ApplyFloatingPhysics(const std::vector<Ref<Transform>>& samplers, Rigidbody& body,
                                            float floatDepth, float floatAcceleration)
{
    int wet = 0;
    for (const Ref<Transform>& sampler : samplers)
    {
        const Vector3 place = sampler->GetPosition();
        float depth = 0;
        if (WaterLevel::IsInWater(place, depth))
        {
            // Each sampler gives its share of the full lift. An acceleration of 15 with four
            // samplers, one of them 0.25 deep at a floatDepth of 0.5, gives 15 * 0.5 / 4 = 1.875
            // from that one.
            const float lift =
                floatAcceleration * Clamp01(depth / floatDepth) / static_cast<float>(samplers.size());
            body.AddForceAtPosition(Vector3::up * lift, place + Vector3::up, ForceMode::Acceleration);
            ++wet;
        }
    }
    return wet;
}
