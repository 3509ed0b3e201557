/*
 * Finds the running rotor nearest to an eye and packs its place and strength into one vector.
 */
#include "engine/render/Downwash.h"

#include "engine/math/Maths.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"

void Downwash::Describe(Class<Downwash>& type)
{
    type.Field("strength", &Downwash::strength).Range(0, 3);
}

Vector4 Downwash::Find(const Vector3& eye)
{
    Vector4 found;
    float nearest = infinity;
    EachActive<Downwash>([&](const Downwash& rotor) {
        const Vector3 place = rotor.GetTransform().GetPosition();
        // Standing rotors are passed over, so a distant one that runs wins over a near one that
        // doesn't.
        if (const float distance = Distance(place, eye); rotor.strength > 0 && distance < nearest)
        {
            nearest = distance;
            found = {place.x, place.y, place.z, rotor.strength};
        }
    });
    return found;
}
