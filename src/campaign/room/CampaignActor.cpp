/*
 * Keeps a figure lively with an endless routine that switches between "alt" 0 and a random other
 * value, with random pauses and moves in both phases.
 */
#include "campaign/room/CampaignActor.h"

#include "engine/animation/Animator.h"
#include "engine/math/Random.h"
#include "engine/scene/Routine.h"

void CampaignActor::Awake()
{
    animator = FindComponent<Animator>();
}

void CampaignActor::Start()
{
    StartRoutine(Animate());
}

Routine CampaignActor::Animate()
{
    for (;;)
    {
        co_await Seconds(Random::Range(2, 5));
        // Awaited, so "alt" changes only after the last move has had its pause.
        co_await MoveSometimes(Random::RangeInt(0, 3), 2, 5);
        animator->SetInteger("alt", Random::RangeInt(1, 3));
        co_await Seconds(Random::Range(3, 7));
        co_await MoveSometimes(Random::RangeInt(1, 3), 3, 7);
        animator->SetInteger("alt", 0);
    }
}

Routine CampaignActor::MoveSometimes(int times, float shortest, float longest)
{
    // With 0 times it returns at once, without a pause.
    for (int i = 0; i < times; ++i)
    {
        animator->SetTrigger("move");
        co_await Seconds(Random::Range(shortest, longest));
    }
}
