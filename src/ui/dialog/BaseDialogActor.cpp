/*
 * Runs the talking of a portrait as a routine that alternates mouth frames and pauses until
 * StopTalking. StartTalking stops an earlier routine first, so that two don't move the mouth at
 * once.
 */
#include "ui/dialog/BaseDialogActor.h"

#include "engine/math/Random.h"

#include <utility>

void BaseDialogActor::TriggerPose(const std::string&)
{
    SetMouthIdleFrame();
}

void BaseDialogActor::StartTalking()
{
    StopTalking();
    forceMouthIdle = false;
    isTalking = true;
    talkCoroutine = StartRoutine(Talk());
}

void BaseDialogActor::StopTalking()
{
    if (std::exchange(isTalking, false))
        StopRoutine(talkCoroutine);
    SetMouthIdleFrame();
}

Routine BaseDialogActor::Talk()
{
    for (;;)
    {
        if (forceMouthIdle)
        {
            // This wait hands control back; without it the loop would spin without end.
            co_await Seconds(PAUSE_BETWEEN_TALK_FRAMES);
            continue;
        }
        // The upper bound is exclusive: 3 to 6 frames, so a word takes about 0.3 to 0.6 seconds.
        for (int left = Random::RangeInt(MIN_FRAMES_PER_WORD, MAX_FRAMES_PER_WORD); left > 0; --left)
        {
            NextTalkFrame();
            co_await Seconds(PAUSE_BETWEEN_TALK_FRAMES);
        }
        SetMouthIdleFrame();
        co_await Seconds(PAUSE_BETWEEN_WORDS);
    }
}
