/*
 * Two separate helpers for looking into the distance. Rangefinder casts a ray forward at a steady
 * rate and writes the distance as text; BinocsAlert colours a mark, fades it and removes its
 * object when its lifetime is over.
 */
#include "weapons/Optics.h"

#include "core/Layers.h"
#include "core/ModFailures.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"
#include "soldiers/Actor.h"
#include "weapons/Weapon.h"

void Rangefinder::Describe(Class<Rangefinder>& type)
{
    type.Field("rangeText", &Rangefinder::rangeText);
    type.Field("noReadingText", &Rangefinder::noReadingText);
    type.Field("maxDistance", &Rangefinder::maxDistance);
    type.Field("samplesPerSecond", &Rangefinder::samplesPerSecond);
}

void Rangefinder::Awake()
{
    // Two samples a second give 0.5 seconds. This must precede Sample, which starts the timer, and
    // the rate is not read again.
    sampleAction.lifetime = 1 / samplesPerSecond;
    Sample();
}

void Rangefinder::Update()
{
    if (sampleAction.TrueDone())
        Sample();
}

void Rangefinder::Sample()
try
{
    // Restarted first, so that a failure further down is tried again after the interval and not on
    // every update.
    sampleAction.Start();
    const Ref<Weapon> weapon = GetGameObject().FindInParents<Weapon>();
    // The holder's own hitboxes are left out, or the ray could measure him.
    const std::vector<Ref<Collider>> own =
        weapon && weapon->user ? weapon->user->hitboxColliders : std::vector<Ref<Collider>>();
    const auto hit = Physics::Raycast({GetTransform().GetPosition(), GetTransform().GetForward()},
                                      maxDistance, Layers::shootable, own);
    // The cast cuts off the fraction, so 99.9 metres reads as 99.
    rangeText->text = hit ? std::to_string(static_cast<int>(hit->distance)) : noReadingText;
}
catch (const std::exception& error)
{
    HandleModException(error);
}

void BinocsAlert::Describe(Class<BinocsAlert>& type)
{
    type.Field("color", &BinocsAlert::color);
}

void BinocsAlert::Start()
{
    lifetime.Start();
    GetTransform().SetRotation(Quaternion::LookRotation(Vector3::up)); // on walls as well
    material = GetGameObject().FindInChildren<MeshRenderer>()->GetMaterial();
}

void BinocsAlert::Update()
{
    if (lifetime.TrueDone())
        Destroy(GetGameObject());
    // The factor falls from 2 to 0 and passes 1 at half time; at three quarters it is 0.5, midway
    // between black and the colour.
    material->SetColor("_TintColor", Lerp(Color{0, 0, 0, 1}, color, 2 - 2 * lifetime.Ratio()));
}
