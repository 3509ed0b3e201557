/*
 * Animates a soldier's figure on the board and ties it to the level on which it stands. Calls such
 * as Lift, Die or TransitionToLevel change the state at once and start timed actions; LateUpdate
 * then builds the pose anew in each frame from the root transform and whichever actions still run.
 * Awake has to come first, as it finds the renderer, and nothing is placed until SetLevel has
 * given the figure a root.
 */
#include "campaign/SoldierMiniature.h"

#include "campaign/LevelClickable.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <cmath>

void SoldierMiniature::Describe(Class<SoldierMiniature>& type)
{
    type.Field("tapMaterial", &SoldierMiniature::tapMaterial);
}

void SoldierMiniature::Awake()
{
    renderer = GetGameObject().FindInChildren<MeshRenderer>();
    knock = FindComponent<AudioSource>();
}

void SoldierMiniature::SetTeam(int newTeam)
{
    team = newTeam;
    // Team 0 is blue, every other number red.
    renderer->palette = Content::Get<Palette>(team ? "palettes/red" : "palettes/blue");
    renderer->Refresh();
    // Kept so that SetTapped(false) can put it back, which is why the team has to be set before
    // that.
    originalMaterial = renderer->GetMaterial();
}

bool SoldierMiniature::SetLevel(LevelClickable& newLevel)
{
    // Joins the new level before leaving the old one, so a full level changes nothing and the
    // soldier stays where he is.
    if (!newLevel.AddSoldier(*this))
        return false;
    if (level)
        level->RemoveSoldier(*this);
    level = newLevel;
    // The place depends on the index in the new level's list, so the soldier has to be on it
    // already.
    rootTransform = newLevel.GetSoldierMiniatureRoot(*this);
    positionOffset = {};
    rotationOffset = {};
    return true;
}

void SoldierMiniature::StartTransition()
{
    // Starts from where the figure is seen right now, so a transition that interrupts another does
    // not jump.
    transitionOrigin = {GetTransform().GetPosition(), GetTransform().GetRotation()};
    transitionAction.Start();
}

void SoldierMiniature::TransitionToLevel(LevelClickable& newLevel, bool inAnArc)
{
    if (SetLevel(newLevel))
        TransitionToRootTransform(inAnArc);
}

void SoldierMiniature::TransitionToRootTransform(bool inAnArc)
{
    TransitionToLocalOffset({}, {});
    useArcTransition = inAnArc;
    // The knock sounds when the figure lands, at the end of the transition.
    if (inAnArc)
        knock->PlayDelayed(transitionAction.lifetime);
}

void SoldierMiniature::TransitionToLocalOffset(const Vector3& position, const Quaternion& rotation)
{
    StartTransition();
    positionOffset = position;
    rotationOffset = rotation;
}

void SoldierMiniature::ResetTransform()
{
    GetTransform().SetPositionAndRotation(rootTransform->GetPosition(), rootTransform->GetRotation());
    // FallOver shrinks the figure, so its scale is restored along with its place.
    GetTransform().SetLocalScale({1, 1, 1});
}

void SoldierMiniature::Lift(bool isUp)
{
    pickupAction.Start();
    isPickedUp = isUp;
}

void SoldierMiniature::SetTapped(bool hasActed)
{
    isTapped = hasActed;
    renderer->SetMaterial(isTapped ? tapMaterial : originalMaterial);
}

/// It touches the ground after half of the time.
void SoldierMiniature::PlayDropAnimation(float seconds)
{
    dropAction.StartLifetime(seconds);
    knock->PlayDelayed(seconds / 2);
}

void SoldierMiniature::PlayWakeUpAnimation()
{
    // Varying lengths keep figures that wake together from moving in step.
    wakeUpAction.StartLifetime(Random::Range(0.2f, 0.4f));
}

float SoldierMiniature::PlayDeathAnimation()
{
    dieAction.StartLifetime(Random::Range(0.9f, 1.2f));
    // Die uses the length to keep the object until the animation is over.
    return dieAction.lifetime;
}

void SoldierMiniature::Die()
{
    // The slot is free at once, while the figure is still falling. Its rootTransform stays,
    // because LateUpdate needs it to play the animation.
    if (level)
        level->RemoveSoldier(*this);
    level = {};
    Destroy(GetGameObject(), PlayDeathAnimation());
}

void SoldierMiniature::LateUpdate()
{
    if (!rootTransform)
        return;
    Pose pose = GetRestingPose();
    pose.position.y += GetFloatHeight() + GetDropHeight();
    if (!dieAction.TrueDone())
        FallOver(pose);
    if (!wakeUpAction.TrueDone())
        Shake(pose);
    // Comes last, because it blends towards the finished pose, lift and shake included.
    if (!transitionAction.TrueDone())
        pose = ComeFromOrigin(pose);
    GetTransform().SetPositionAndRotation(pose.position, pose.rotation);
}

SoldierMiniature::Pose SoldierMiniature::GetRestingPose() const
{
    const Quaternion turn = rootTransform->GetRotation();
    // The offsets are local to the root and turn with it.
    return {rootTransform->GetPosition() + turn * positionOffset, turn * rotationOffset};
}

float SoldierMiniature::GetFloatHeight() const
{
    const float height = std::sin(PICK_UP_FLOAT_WOBBLE_FREQUENCY * static_cast<float>(Time::now)) *
                             PICK_UP_FLOAT_WOBBLE_HEIGHT +
                         PICK_UP_FLOAT_HEIGHT;
    const float ratio = pickupAction.TrueDone() ? 1 : pickupAction.Ratio();
    // Going up, the share of the height grows from 0 to 1; going down, it shrinks, so a quarter of
    // the way through, 0.75 of it is left. Once the action is done, a soldier who is not lifted is
    // at 0.
    return height * (isPickedUp ? ratio : 1 - ratio);
}

/// It falls in the first half, and bounces in the second.
float SoldierMiniature::GetDropHeight() const
{
    if (dropAction.TrueDone())
        return 0;
    const float ratio = dropAction.Ratio();
    // At ratio 0 it is at full DROP_HEIGHT, at 0.25 at half, at 0.5 on the ground, at 0.75 at the
    // top of the bounce, and at 1 down again.
    return ratio <= 0.5f ? DROP_HEIGHT * (1 - 2 * ratio)
                         : std::sin((2 * ratio - 1) * pi) * DROP_BOUNCE_HEIGHT;
}

/// It tips over, slides on and shrinks away.
void SoldierMiniature::FallOver(Pose& pose)
{
    // The three parts overlap: tipping is over after a third of the time, twisting runs from about
    // 0.23 to the end, and shrinking fills the second half.
    const float ratio = dieAction.Ratio(), tip = Clamp01(3 * ratio), twist = Clamp01(1.3f * ratio - 0.3f),
                shrink = Clamp01(2 * ratio - 1);
    // The twist swings past its goal: halfway through it stands at -110 degrees, and it ends at
    // -100.
    pose.rotation = pose.rotation * Quaternion::Euler({10 * tip, 0, 90 * tip}) *
                    Quaternion::Euler({0, std::sin(twist * pi) * -60 - 100 * twist, 0});
    pose.position += rootTransform->GetForward() * (ratio * 0.1f);
    pose.position.y += std::sin(tip * pi) * 0.05f;
    const float scale = SmoothStep(1, 0, shrink);
    // A pose holds no scale, so this goes straight to the transform.
    GetTransform().SetLocalScale({scale, scale, scale});
}

void SoldierMiniature::Shake(Pose& pose) const
{
    const float ratio = wakeUpAction.Ratio();
    // The swing fades with 1 - ratio, so it begins and ends at zero and leaves no tilt behind.
    pose.rotation = pose.rotation * Quaternion::Euler({0, 0, (1 - ratio) * 10 * std::sin(20 * ratio)});
    pose.position.y += std::sin(ratio * pi) * 0.05f;
}

SoldierMiniature::Pose SoldierMiniature::ComeFromOrigin(const Pose& pose) const
{
    const float ratio = transitionAction.Ratio(), share = SmoothStep(0, 1, ratio);
    // The arc is zero at both ends and highest halfway, so the figure leaves and arrives without a
    // step.
    const float arc = useArcTransition ? std::sin(ratio * pi) * TRANSITION_ARC_HEIGHT : 0;
    return {Lerp(transitionOrigin.position, pose.position, share) + Vector3{0, arc, 0},
            Slerp(transitionOrigin.rotation, pose.rotation, share)};
}
