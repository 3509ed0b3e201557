/*
 * Lets the player's sprint carry a soldier along on the blade. Once the charge has lasted long
 * enough and is fast enough, Update looks for somebody in front: the first one is skewered, which
 * deactivates him and shows a copy of his body on the blade, and later ones are knocked over.
 * skeweredActor holds the victim and decides between the two. When the charge ends, or the sword
 * is holstered or dropped, Unskewer brings him back into the world, hurts him and removes the
 * copy.
 */
#include "weapons/CalderSword.h"

#include "battle/ActorManager.h"
#include "core/SMath.h"
#include "engine/animation/Animator.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "vehicles/TemplatePreparation.h"

#include <cmath>

namespace
{
constexpr float SKEWER_RANGE = 2.4f, SKEWER_RELEASE_FORCE = 600, RAM_FORCE = 400, chargeSpeed = 2;
} // namespace

void CalderSword::Describe(Class<CalderSword>& type)
{
    type.Field("skeweredSoldier", &CalderSword::skeweredSoldier);
    type.Field("skewerSound", &CalderSword::skewerSound);
    type.Field("tossSound", &CalderSword::tossSound);
    type.Field("ramSound", &CalderSword::ramSound);
    type.Field("light", &CalderSword::light);
}

void CalderSword::Update()
{
    MeleeWeapon::Update();
    if (!UserIsPlayer())
        return;
    if (light)
    {
        light->SetEnabled(!unholsterAction.TrueDone());
        // Slides forwards from a z of -0.7 at ratio 0 to 3.3 at ratio 1, and is switched off when
        // the timer is done.
        light->GetTransform().SetLocalPosition({0.1f, 0.2f, 4 * unholsterAction.Ratio() - 0.7f});
    }
    const bool charging = !CoolingDown() && unholstered && GetUserController().IsSprinting();
    // Counts only the speed along the weapon's forward, so running sideways doesn't help.
    const bool isFast = Dot(user->Velocity(), GetTransform().GetForward()) > chargeSpeed;
    if (!charging)
    {
        if (skeweredActor)
            Unskewer();
        // Restarted in each frame without a charge, so it is done only after 0.65 seconds of
        // unbroken sprint. Slowing down alone neither restarts it nor drops the soldier.
        prepareSkewerAction.Start();
    }
    if (isFast && prepareSkewerAction.TrueDone())
        UpdateSkewer();
    if (skeweredActor && isFast && shakeAction.TrueDone())
    {
        shakeAction.Start();
        GetUserController().Shake(1, 2);
    }
}

void CalderSword::UpdateSkewer()
{
    const Ref<Actor> found = FindInFront();
    if (!found)
        return;
    if (skeweredActor)
        Ram(*found);
    else
        Skewer(*found);
}

/// The first enemy within reach of the blade, failing one the first bot of his own team.
Ref<Actor> CalderSword::FindInFront() const
{
    const Vector3 tip =
        thirdPersonTransform ? thirdPersonTransform->GetPosition() : GetTransform().GetPosition();
    // Turns offsets into the blade's frame, where z is ahead, so the reach is a plain box: 0.3 to
    // 2.4 ahead, 0.5 to either side, 0.7 up or down.
    const Quaternion toBlade = Inverse(Quaternion::LookRotation(GetTransform().GetForward()));
    // The subtraction gives the other side for teams 0 and 1. Within a team the order of the list
    // decides, not the distance.
    for (const int team : {1 - user->team, user->team})
        for (const Ref<Actor>& actor : ActorManager::AliveActorsOnTeam(team))
        {
            const Vector3 place = toBlade * (actor->CenterPosition() - tip);
            if (actor->aiControlled && !actor->fallenOver && !actor->IsSeated() && place.z > 0.3f &&
                place.z < SKEWER_RANGE && std::abs(place.x) < 0.5f && std::abs(place.y) < 0.7f)
                return actor;
        }
    return {};
}

void CalderSword::Skewer(Actor& actor)
{
    shakeAction.Start();
    GetUserController().Shake(13, 3);
    PlaySound(skewerSound);
    skeweredActor = actor;
    sprintBobMultiplier = 0.15f;
    actor.ForceStance(Stance::Stand);
    if (skeweredSoldier)
        ShowOnBlade(*actor.skinnedRenderer);
    // Has to wait until the copy is made, which needs the body as it stands.
    actor.Deactivate();
    if (HasActiveAnimator())
    {
        animator->SetBool("skewer", true);
        animator->SetTrigger("stab");
    }
}

/// As he looks, in the posture in which he was hit.
void CalderSword::ShowOnBlade(const MeshRenderer& body)
{
    GameObject& figure = InstantiateOnly({&::IsA<MeshRenderer>}, body.GetGameObject(),
                                         {.parent = &skeweredSoldier->GetTransform()});
    // Without the reset he would keep the offset that he had under his old parent.
    figure.GetTransform().SetLocalPosition({});
    figure.GetTransform().SetLocalRotation({});
    // Done after the copy has been added, or the copy would keep its old layers.
    TemplatePreparation::SetupRecursiveLayer(skeweredSoldier->GetTransform(), Layer::FirstPerson);
    skeweredSoldier->SetActive(true);
}

void CalderSword::Ram(Actor& actor)
{
    const Vector3 way = Normalize(actor.Position() - user->Position());
    actor.KnockOver(way * RAM_FORCE);
    // The push is given in the weapon's own space, and the minus makes it point back from the one
    // who was rammed.
    GetUserController().Shake(13, 3, Inverse(GetTransform().GetRotation()) * (way * -3));
    PlaySound(ramSound);
}

void CalderSword::Unskewer()
{
    GetUserController().Shake(7, 3);
    PlaySound(tossSound);
    // Takes him out of the field in one step. Somebody must hang there, as the result is
    // dereferenced at once; the callers test for it.
    Actor& actor = *std::exchange(skeweredActor, {});
    const Vector3 ahead = GetTransform().GetForward(), tip = thirdPersonTransform
                                                                 ? thirdPersonTransform->GetPosition()
                                                                 : GetTransform().GetPosition();
    // Comes before he is moved and hurt, so that the force meets a body that is back in the world.
    actor.Activate();
    actor.SetPositionAndRotation(tip + ahead, SMath::LookRotationRespectUp(ahead, {0, 1, 0}));
    actor.Damage(
        user,
        {.healthDamage = 200, .point = tip, .direction = ahead, .impactForce = ahead * SKEWER_RELEASE_FORCE});
    if (skeweredSoldier)
    {
        // The holder is kept for the next victim, and only the figures below it are destroyed, or
        // they would pile up.
        skeweredSoldier->SetActive(false);
        for (Transform* figure : skeweredSoldier->GetTransform().GetChildren())
            Destroy(figure->GetGameObject());
    }
    sprintBobMultiplier = 1;
    if (!HasActiveAnimator())
        return;
    // Clears a stab that may still be waiting, so that it can't play late.
    animator->ResetTrigger("stab");
    StartRoutine(Relax());
}

Routine CalderSword::Relax()
{
    co_await Seconds(0.1f);
    animator->SetBool("skewer", false);
}

void CalderSword::Unholster()
{
    MeleeWeapon::Unholster();
    unholsterAction.Start();
}

void CalderSword::Holster()
{
    // Comes first, while the sword still has its user and is still drawn.
    if (skeweredActor)
        Unskewer();
    MeleeWeapon::Holster();
}

void CalderSword::Drop()
{
    if (skeweredActor)
        Unskewer();
    MeleeWeapon::Drop();
}
