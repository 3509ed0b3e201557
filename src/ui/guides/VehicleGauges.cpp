/*
 * Small per-frame displays for vehicles and weapons: speed, gear, readiness and the aim of a
 * turret. Each reads the state of the object it refers to in Update and writes it straight into
 * its UI parts. The weapon and countermeasure indicators only work out whether something is ready
 * and leave the drawing to the Show they inherit from StatusIndicator.
 */
#include "ui/guides/VehicleGauges.h"

#include "core/ModFailures.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "vehicles/ArcadeCar.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedStabilizedTurret.h"
#include "weapons/Weapon.h"

#include <cmath>

void Speedometer::Describe(Class<Speedometer>& type)
{
    type.Field("target", &Speedometer::target);
    type.Field("multiplier", &Speedometer::multiplier);
}

void Speedometer::Awake()
{
    text = GetComponent<Text>();
}

void Speedometer::Update()
try
{
    const float speed = target->GetRelativeVelocity().z;
    // The sign is dropped, so reversing also reads as a positive speed, and the cast cuts off the
    // fraction: -5.2 * 3.6 = -18.72 shows 18.
    text->text = std::to_string(static_cast<int>(std::abs(speed * multiplier)));
}
catch (const std::exception& error)
{
    HandleModException(error);
}

void GearIndicator::Describe(Class<GearIndicator>& type)
{
    type.Field("car", &GearIndicator::car);
    type.Field("neutral", &GearIndicator::neutral);
    type.Field("forward", &GearIndicator::forward);
    type.Field("reverse", &GearIndicator::reverse);
}

void GearIndicator::Awake()
{
    text = GetComponent<Text>();
}

void GearIndicator::Update()
{
    // A gear change is asked for first, so neutral also shows while the car shifts into or out of
    // reverse.
    text->text = car->IsChangingGears() ? neutral : car->IsInReverseGear() ? reverse : forward;
}

void StatusIndicator::Describe(Class<StatusIndicator>& type)
{
    type.Field("textIndicator", &StatusIndicator::textIndicator);
    type.Field("readyText", &StatusIndicator::readyText);
    type.Field("notReadyText", &StatusIndicator::notReadyText);
    type.Field("tintTargets", &StatusIndicator::tintTargets);
    type.Field("readyColor", &StatusIndicator::readyColor);
    type.Field("notReadyColor", &StatusIndicator::notReadyColor);
    type.Field("readyObject", &StatusIndicator::readyObject);
    type.Field("notReadyObject", &StatusIndicator::notReadyObject);
}

void StatusIndicator::Show(bool isReady) const
{
    // The text and both objects are optional; an indicator may use just some of them.
    if (textIndicator)
        textIndicator->text = isReady ? readyText : notReadyText;
    for (const Ref<Graphic>& graphic : tintTargets)
        graphic->color = isReady ? readyColor : notReadyColor;
    if (readyObject)
        readyObject->SetActive(isReady);
    if (notReadyObject)
        notReadyObject->SetActive(!isReady);
}

void WeaponStatusIndicator::Describe(Class<WeaponStatusIndicator>& type)
{
    type.Field("weapon", &WeaponStatusIndicator::weapon);
    type.Field("ignoreUnholster", &WeaponStatusIndicator::ignoreUnholster);
    type.Field("ignoreCooldown", &WeaponStatusIndicator::ignoreCooldown);
    type.Field("reloadText", &WeaponStatusIndicator::reloadText);
}

void WeaponStatusIndicator::Update()
{
    if (!weapon)
        return;
    // With both ignore flags at their default of true, only reloading makes the weapon count as
    // not ready.
    Show(!weapon->reloading && (ignoreUnholster || weapon->unholstered) &&
         (ignoreCooldown || !weapon->CoolingDown()));
    // Has to follow Show, which has just written notReadyText into the same text.
    if (weapon->reloading && textIndicator)
        textIndicator->text = reloadText;
}

void CountermeasureStatusIndicator::Describe(Class<CountermeasureStatusIndicator>& type)
{
    type.Field("vehicle", &CountermeasureStatusIndicator::vehicle);
}

void CountermeasureStatusIndicator::Update()
{
    if (vehicle)
        Show(vehicle->CountermeasuresAreReady());
}

void MountedStabilizedTurretUIAimIndicator::Describe(Class<MountedStabilizedTurretUIAimIndicator>& type)
{
    type.Field("turret", &MountedStabilizedTurretUIAimIndicator::turret);
}

void MountedStabilizedTurretUIAimIndicator::Update()
try
{
    if (!turret)
        return;
    // Turns an angle into a share of the frame. It is first brought to the signed turn from 0, so
    // 350 becomes -10; with limits of -20 and 20 that gives 0.25. Without limits the full circle
    // is spread over the frame: 0 lands at 0.5 and 90 at 0.75.
    const auto share = [](float angle, const MountedStabilizedTurret::Clamp& clamp) {
        angle = DeltaAngle(0, angle);
        return clamp.enabled ? InverseLerp(clamp.min, clamp.max, angle) : angle / 360 + 0.5f;
    };
    // The vertical share is turned round, so a larger pitch angle puts the point lower.
    const Vector2 place{share(turret->bearingTransform->GetLocalRotation().GetEuler().y, turret->clampX),
                        1 - share(turret->pitchTransform->GetLocalRotation().GetEuler().x, turret->clampY)};
    // Both anchors get the same point, which pins the mark to that spot of its parent.
    RectOf(*this).SetAnchors(place, place);
}
catch (const std::exception& error)
{
    HandleModException(error);
}
