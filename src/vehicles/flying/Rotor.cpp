/*
 * Spins a rotor by its engine's power and swaps a solid mesh for a blurred one at high power.
 * LateUpdate advances angles of its own, which Awake takes from the starting pose, and calls
 * ShowBlurred only when the state changes.
 */
#include "vehicles/flying/Rotor.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "vehicles/Vehicle.h"

void Rotor::Describe(Class<Rotor>& type)
{
    type.Field("rotationSpeed", &Rotor::rotationSpeed);
    type.Field("solidRotorRenderer", &Rotor::solidRotorRenderer);
    type.Field("blurredRotorRenderer", &Rotor::blurredRotorRenderer);
    type.Field("renderSolidRendererShadow", &Rotor::renderSolidRendererShadow);
}

void Rotor::Awake()
{
    vehicle = GetGameObject().FindInParents<Vehicle>();
    angles = GetTransform().GetLocalRotation().GetEuler();
}

void Rotor::LateUpdate()
{
    constexpr float blurringPower = 0.8f;
    const float power = vehicle->engine.power;
    if (power == 0)
        return;
    const Vector3 turned = angles + rotationSpeed * (power * Time::delta);
    // Wrapping keeps the angles small, and so precise, however long the rotor turns: 350 plus 16
    // becomes 6.
    angles = {Repeat(turned.x, 360), Repeat(turned.y, 360), Repeat(turned.z, 360)};
    GetTransform().SetLocalRotation(Quaternion::Euler(angles));
    // ShowBlurred uses both renderers unchecked, so both must be set.
    if (solidRotorRenderer && blurredRotorRenderer && isBlurred != (power > blurringPower))
        ShowBlurred(!isBlurred);
}

void Rotor::ShowBlurred(bool value)
{
    isBlurred = value;
    blurredRotorRenderer->SetEnabled(isBlurred);
    if (!renderSolidRendererShadow)
        return solidRotorRenderer->SetEnabled(!isBlurred);
    // While blurred, the solid mesh is not seen but still casts its shadow.
    solidRotorRenderer->shadows = isBlurred ? ShadowMode::Only : ShadowMode::On;
    solidRotorRenderer->Refresh();
}
