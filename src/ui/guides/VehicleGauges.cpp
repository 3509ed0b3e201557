#include "ui/guides/VehicleGauges.h"

#include "core/ModFailures.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedStabilizedTurret.h"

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
    text->text = std::to_string(static_cast<int>(std::abs(speed * multiplier)));
}
catch (const std::exception& error)
{
    HandleModException(error);
}

void CountermeasureStatusIndicator::Describe(Class<CountermeasureStatusIndicator>& type)
{
    type.Field("vehicle", &CountermeasureStatusIndicator::vehicle);
    type.Field("textIndicator", &CountermeasureStatusIndicator::textIndicator);
    type.Field("readyText", &CountermeasureStatusIndicator::readyText);
    type.Field("notReadyText", &CountermeasureStatusIndicator::notReadyText);
    type.Field("tintTargets", &CountermeasureStatusIndicator::tintTargets);
    type.Field("readyColor", &CountermeasureStatusIndicator::readyColor);
    type.Field("notReadyColor", &CountermeasureStatusIndicator::notReadyColor);
    type.Field("readyObject", &CountermeasureStatusIndicator::readyObject);
    type.Field("notReadyObject", &CountermeasureStatusIndicator::notReadyObject);
}

void CountermeasureStatusIndicator::Update()
{
    if (!vehicle)
        return;
    const bool isReady = vehicle->CountermeasuresAreReady();
    if (textIndicator)
        textIndicator->text = isReady ? readyText : notReadyText;
    for (const Ref<Graphic>& graphic : tintTargets)
        graphic->color = isReady ? readyColor : notReadyColor;
    if (readyObject)
        readyObject->SetActive(isReady);
    if (notReadyObject)
        notReadyObject->SetActive(!isReady);
}

void MountedStabilizedTurretUIAimIndicator::Describe(Class<MountedStabilizedTurretUIAimIndicator>& type)
{
    type.Field("turret", &MountedStabilizedTurretUIAimIndicator::turret);
}

void MountedStabilizedTurretUIAimIndicator::Update()
try
{
    const auto share = [](float angle, const MountedStabilizedTurret::Clamp& clamp) {
        angle = DeltaAngle(0, angle);
        return clamp.enabled ? InverseLerp(clamp.min, clamp.max, angle) : angle / 360 + 0.5f;
    };
    const Vector2 place{share(turret->bearingTransform->GetLocalRotation().GetEuler().y, turret->clampX),
                        1 - share(turret->pitchTransform->GetLocalRotation().GetEuler().x, turret->clampY)};
    RectOf(*this).SetAnchors(place, place);
}
catch (const std::exception& error)
{
    HandleModException(error);
}
