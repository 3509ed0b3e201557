/*
 * Drives a modelled head by passing the calls of the dialog on to its eyes, mouth or animator.
 * Each of the three may be absent, and its part of the work is then left out.
 */
#include "ui/dialog/AnimatorDialogActor.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Class.h"
#include "ui/dialog/Eyes.h"
#include "ui/dialog/Mouth.h"

void AnimatorDialogActor::Describe(Class<AnimatorDialogActor>& type)
{
    type.Field("animator", &AnimatorDialogActor::animator);
    type.Field("eyes", &AnimatorDialogActor::eyes);
    type.Field("mouth", &AnimatorDialogActor::mouth);
}

/// It blinks only when it is told to.
void AnimatorDialogActor::Start()
{
    if (eyes)
        eyes->ForceOpenEye();
}

void AnimatorDialogActor::NextTalkFrame()
{
    if (mouth)
        mouth->RandomPhoneme();
}

void AnimatorDialogActor::SetMouthIdleFrame()
{
    if (mouth)
        mouth->Idle();
}

void AnimatorDialogActor::Blink()
{
    if (eyes)
        eyes->Blink();
}

void AnimatorDialogActor::TriggerPose(const std::string& name)
{
    // Comes first, to bring the mouth to rest through SetMouthIdleFrame before the trigger is set.
    BaseDialogActor::TriggerPose(name);
    if (animator)
        animator->SetTrigger(NameHash(name));
}
