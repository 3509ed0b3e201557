/*
 * Carries out what happens at places along a path. The seeker calls OnPassed once its progress is
 * beyond a modifier. Most of them only change the state kept in the seeker, which its owner reads
 * later; a gesture goes straight to the owner.
 */
#include "modes/missions/ScriptedPathModifiers.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "modes/missions/ScriptedPathSeeker.h"

void AlertModifier::Describe(Class<AlertModifier>& type)
{
    type.Field("isAlert", &AlertModifier::isAlert);
}

void AlertModifier::OnPassed(ScriptedPathSeeker& seeker)
{
    // Only noted here: PathWalker reads it when it next sends orders to the bot.
    seeker.modifierData.isNotAlert = !isAlert;
}

void Describe(Enum<AnimationModifier::Animation>& type)
{
    type.Value("SquadHail", AnimationModifier::Animation::SquadHail);
    type.Value("SquadRegroup", AnimationModifier::Animation::SquadRegroup);
    type.Value("SquadHalt", AnimationModifier::Animation::SquadHalt);
    type.Value("SquadMove", AnimationModifier::Animation::SquadMove);
    type.Value("MeleeSwing", AnimationModifier::Animation::MeleeSwing);
}

void AnimationModifier::Describe(Class<AnimationModifier>& type)
{
    type.Field("animation", &AnimationModifier::animation);
}

void AnimationModifier::OnPassed(ScriptedPathSeeker& seeker)
{
    // Runs inside the seeker's Update, so the owner is called back before that returns.
    seeker.callbackTarget.OnAnimationTriggered(animation);
}

void LeanModifier::Describe(Class<LeanModifier>& type)
{
    type.Field("stop", &LeanModifier::stop);
    type.Field("lean", &LeanModifier::lean);
}

void LeanModifier::OnPassed(ScriptedPathSeeker& seeker)
{
    seeker.modifierData.isLeaning = !stop;
    // On a stop the old value stays behind; PathWalker reads it only while isLeaning is set.
    if (!stop)
        seeker.modifierData.lean = lean;
}

void Describe(Enum<LookAtModifier::Target>& type)
{
    type.Value("Body", LookAtModifier::Target::Body).Value("Head", LookAtModifier::Target::Head);
}

void LookAtModifier::Describe(Class<LookAtModifier>& type)
{
    type.Field("stop", &LookAtModifier::stop);
    type.Field("lookAtPoint", &LookAtModifier::lookAtPoint);
    type.Field("target", &LookAtModifier::target);
}

void LookAtModifier::OnPassed(ScriptedPathSeeker& seeker)
{
    // Body and head are overridden and cancelled separately, so a stop must name the same target.
    // The point becomes a world position now and doesn't follow the path if that moves later.
    if (stop)
        seeker.CancelOverrideLookAtPoint(target);
    else
        seeker.OverrideLookAtPoint(seeker.path->GetTransform().TransformPoint(lookAtPoint), target);
}
