/*
 * Pushes weapon and camera around when something jolts the player. Impulses go into a position and
 * a rotation spring as velocity, while the camera gets a timed kick that is added to the rotation
 * on request. A screenshake is a routine that feeds the position spring and the kick at intervals,
 * and its flag keeps ordinary recoil from replacing the camera kicks meanwhile.
 */
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "player/PlayerFpParent.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float MAX_POSITION_OFFSET = 0.2f, ROTATION_IMPULSE_GAIN = 100, CAMERA_KICK_MULTIPLIER = 0.7f;
constexpr float SCREENSHAKE_WEAPON_SHAKE = 0.1f, SCREENSHAKE_ITERATION_TIME = 0.17f; // seconds
} // namespace

/// The further the weapon has already been pushed out, the more it turns.
void PlayerFpParent::ApplyRecoil(const Vector3& impulse, bool kickCamera)
{
    positionSpring.AddVelocity(impulse);
    const Vector3 turn{impulse.z, impulse.x, -impulse.x};
    // 0.1 at rest, 0.6 at an offset of 0.1 and 1.1 at 0.2. The impulse just added doesn't count
    // yet, since it only changed the velocity.
    const float share = Length(positionSpring.position) / MAX_POSITION_OFFSET + 0.1f;
    rotationSpring.AddVelocity(turn * share * ROTATION_IMPULSE_GAIN);
    if (kickCamera && !screenshake)
        KickCamera(turn);
}

void PlayerFpParent::KickCamera(const Vector3& kick)
{
    fpKickAction.Start();
    kickEuler = kick * CAMERA_KICK_MULTIPLIER;
}

Vector3 PlayerFpParent::GetKickLocalEuler() const
{
    // Half a sine wave: nothing at the start, all of kickEuler at half time, nothing again at the
    // end.
    return fpKickAction.TrueDone() ? Vector3() : kickEuler * std::sin(pi * fpKickAction.Ratio());
}

Vector3 PlayerFpParent::GetSpringLocalEuler(bool includeCameraKick) const
{
    return rotationSpring.position + (includeCameraKick ? GetKickLocalEuler() : Vector3());
}

void PlayerFpParent::ApplyWeaponSnap(float magnitude, float duration, float frequency)
{
    weaponSnapAction.StartLifetime(duration);
    weaponSnapMagnitude = magnitude;
    weaponSnapFrequency = frequency;
}

void PlayerFpParent::ApplyScreenshake(float magnitude, int iterations)
{
    // The old shake has to stop first, or it would clear the flag at its end while the new one
    // still runs.
    if (screenshake)
        StopRoutine(shaking);
    shaking = StartRoutine(Screenshake(std::clamp(magnitude, 0.0f, 50.0f), std::clamp(iterations, 1, 15)));
}

Routine PlayerFpParent::Screenshake(float magnitude, int iterations)
{
    screenshake = true;
    for (int left = iterations; left > 0; --left)
    {
        // Fades in equal steps: 10 over four rounds gives 10, 7.5, 5 and 2.5.
        const float size = magnitude * static_cast<float>(left) / static_cast<float>(iterations);
        positionSpring.AddVelocity(Random::InsideUnitSphere() * SCREENSHAKE_WEAPON_SHAKE * size);
        KickCamera(Random::InsideUnitSphere() * size);
        co_await Seconds(SCREENSHAKE_ITERATION_TIME);
    }
    screenshake = false;
}

void PlayerFpParent::ResetRecoil()
{
    for (Spring* spring : {&positionSpring, &rotationSpring})
        spring->position = spring->velocity = {};
    TakeProbe(); // he may have come from far away
    // Stopping the routines keeps Screenshake from reaching its last line, so the flag is cleared
    // here; left set, it would go on muting the camera kicks of recoil.
    screenshake = false;
    StopRoutines();
}

void PlayerFpParent::ResetCameraOffset()
{
    fpCamera->GetTransform().SetLocalPosition({});
    fpCamera->GetTransform().SetLocalRotation({});
}
