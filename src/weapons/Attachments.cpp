/*
 * Three parts that follow the state of a weapon frame by frame: a laser with a dot, a mesh that
 * vanishes with each shot, and barrels that spin. The laser casts its ray in LateUpdate and scales
 * the beam to the distance found, while the other two work in Update. HideOnFire also listens to
 * onFire, which starts the timer that its Update reads.
 */
#include "weapons/Attachments.h"

#include "core/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "soldiers/Actor.h"
#include "vehicles/TemplatePreparation.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <utility>

namespace
{
// Leaves out the first-person layer, whose models are so close that they would stop the ray at
// once.
constexpr LayerMask RAY_MASK = (Layers::shootable | Layer::Player) & ~Layer::FirstPerson;
constexpr float MAX_LENGTH = 500; // metres
} // namespace

void LaserSight::Describe(Class<LaserSight>& type)
{
    type.Field("rayBackwardsOffset", &LaserSight::rayBackwardsOffset);
    type.Field("maxBeamLength", &LaserSight::maxBeamLength);
    type.Field("dotScaleGainPerMeter", &LaserSight::dotScaleGainPerMeter);
    type.Field("aiUserDotScaleMultiplier", &LaserSight::aiUserDotScaleMultiplier);
    type.Field("beamTransform", &LaserSight::beamTransform);
    type.Field("dotObject", &LaserSight::dotObject);
    type.Field("forceOn", &LaserSight::forceOn);
}

void LaserSight::Start()
{
    weapon = GetGameObject().FindInParents<Weapon>();
    TemplatePreparation::SetupRecursiveLayer(*beamTransform, Layer::Scenery);
    TemplatePreparation::SetupRecursiveLayer(dotObject->GetTransform(), Layer::Scenery);
}

bool LaserSight::IsOn() const
{
    // The user is tested before his controller is asked for. With forceOn no weapon is needed at
    // all.
    return forceOn || (weapon && weapon->user && !weapon->reloading &&
                       weapon->GetUserController().IsAlert() && !weapon->GetUserController().IsSprinting());
}

void LaserSight::LateUpdate()
{
    if (IsOn())
        return Shine();
    // The beam's length is its z scale, so 0 makes it vanish.
    beamTransform->SetLocalScale({1, 1, 0});
    dotObject->SetActive(false);
}

Vector3 LaserSight::FindMark(const Ray& aim) const
{
    const auto hit = Physics::Raycast(aim, MAX_LENGTH, RAY_MASK, weapon->user->hitboxColliders);
    // With nothing in reach, a point 500 metres out serves as the mark, so there is still a
    // direction to turn to.
    return aim.GetPoint(hit ? hit->distance : MAX_LENGTH);
}

void LaserSight::Shine()
{
    const bool isBots = weapon && weapon->UserIsAI();
    Transform& pose = GetTransform();
    if (isBots)
        pose.SetRotation(Quaternion::LookRotation(weapon->GetUserController().FacingDirection()));
    // Eye and laser sit in different places, so the laser is pointed at the spot that the aim
    // meets, not made parallel to it.
    if (weapon && weapon->UserIsPlayer()) // his shots go where he looks, however he holds it
        pose.SetRotation(Quaternion::LookRotation(FindMark(weapon->GetAim()) - pose.GetPosition()));
    const Vector3 ahead = pose.GetForward();
    // Starts behind the laser, so that a surface right at its front is still met. The offset comes
    // off the beam again: with 0.5 back, a hit at 10.5 leaves 10, and a hit at 0.4 leaves 0 and no
    // dot.
    const auto hit =
        Physics::Raycast({pose.GetPosition() - ahead * rayBackwardsOffset, ahead}, MAX_LENGTH, RAY_MASK);
    const float distance = hit ? hit->distance : MAX_LENGTH,
                visible = std::max(distance - rayBackwardsOffset, 0.0f);
    if (hit)
    {
        // At 20 metres and a gain of 0.05 the dot is twice as large, and three times for a bot
        // with a multiplier of 1.5.
        const float scale = (distance * dotScaleGainPerMeter + 1) * (isBots ? aiUserDotScaleMultiplier : 1);
        dotObject->GetTransform().SetPosition(hit->point);
        dotObject->GetTransform().SetLocalScale({scale, scale, scale});
    }
    dotObject->SetActive(hit && visible > 0);
    // Only the beam is cut to maxBeamLength; the dot still shows on surfaces farther off.
    beamTransform->SetLocalScale({1, 1, std::min(maxBeamLength, visible)});
}

void HideOnFire::Describe(Class<HideOnFire>& type)
{
    type.Field("weapon", &HideOnFire::weapon);
    type.Field("hideTime", &HideOnFire::hideTime);
}

void HideOnFire::Start()
{
    renderer = FindComponent<MeshRenderer>();
    if (!weapon || !renderer)
        return SetEnabled(false);
    // The timer was built with a default of one second, so the configured time has to be set
    // before the first shot.
    hideAction.lifetime = hideTime;
    weapon->onFire.AddListener(*this, [this] { hideAction.Start(); });
}

/// Gone until another takes its place. Whoever shows or hides the whole weapon means this part as well, but
/// knows nothing of the shot. Vehicles show their weapons always.
void HideOnFire::Update()
{
    if (!weapon)
        return;
    // Once the timer is done, an empty weapon keeps the part hidden until a reload begins, not
    // until it ends.
    if (!hideAction.TrueDone() || (weapon->IsEmpty() && !weapon->reloading))
    {
        hasLeft = true;
        renderer->SetEnabled(false);
    }
    else if (std::exchange(hasLeft, false))
        renderer->SetEnabled(!weapon->isHidden || weapon->IsMountedWeapon());
}

void SpinWhenHoldingFire::Describe(Class<SpinWhenHoldingFire>& type)
{
    type.Field("weapon", &SpinWhenHoldingFire::weapon);
    type.Field("rotation", &SpinWhenHoldingFire::rotation);
    type.Field("spinUpRate", &SpinWhenHoldingFire::spinUpRate);
}

void SpinWhenHoldingFire::Update()
{
    const bool isTurning = weapon && weapon->unholstered && weapon->IsHoldingFire();
    spinSpeed = MoveTowards(spinSpeed, isTurning ? 1 : 0, spinUpRate * Time::delta);
    // Multiplied on the right, the step turns about the part's own axes. At half speed and 1000
    // degrees a second, 0.02 seconds add 10 degrees.
    if (spinSpeed > 0)
        GetTransform().SetLocalRotation(GetTransform().GetLocalRotation() *
                                        Quaternion::Euler(rotation * (spinSpeed * Time::delta)));
}
