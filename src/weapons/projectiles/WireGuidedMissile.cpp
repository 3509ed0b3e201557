/*
 * Flies a rocket along the launcher's line of aim, bending its direction each frame until
 * controlLossDistance, after which Rocket moves it unguided.
 */
#include "weapons/projectiles/WireGuidedMissile.h"

#include "engine/scene/Class.h"
#include "weapons/Weapon.h"

#include <algorithm>

void WireGuidedMissile::Describe(Class<WireGuidedMissile>& type)
{
    type.Field("correctionGain", &WireGuidedMissile::correctionGain);
    type.Field("maxCorrection", &WireGuidedMissile::maxCorrection);
    type.Field("controlLossDistance", &WireGuidedMissile::controlLossDistance);
}

void WireGuidedMissile::StartTravelling()
{
    Rocket::StartTravelling();
    muzzle = sourceWeapon->CurrentMuzzle();
    travelDirection = GetTransform().GetForward();
}

void WireGuidedMissile::UpdatePosition()
{
    if (travelDistance > controlLossDistance)
        return Rocket::UpdatePosition();
    if (!LeaveMuzzle())
        return;
    travelDistance += configuration.speed * Time::delta;
    // If the launcher is gone or inactive, the last travelDirection stays and the missile flies
    // straight on.
    if (sourceWeapon && sourceWeapon->IsActiveAndEnabled() && muzzle)
    {
        const Ray aim = sourceWeapon->GetAim();
        const Vector3 ahead = aim.direction, way = GetTransform().GetPosition() - aim.origin;
        // Removing the part along the aim leaves the sideways offset: 10 metres to the right
        // gives, at a gain of 0.002, a pull of 0.02 to the left, capped below.
        const Vector3 correction = (way - ahead * Dot(way, ahead)) * -correctionGain;
        const float length = Length(correction), most = configuration.speed * maxCorrection * Time::delta;
        travelDirection = ahead + correction * (length > most ? most / length : 1);
    }
    velocity = travelDirection * configuration.speed;
    Travel(velocity * Time::delta);
}
