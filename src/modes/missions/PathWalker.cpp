/*
 * Steers a bot by sending a ScriptedPathSeeker ahead of him and ordering him after it. Walk takes
 * over his movement. Update then moves the seeker on, turns his head and now and then passes on
 * position, gaze and posture, until Release gives his movement back and destroys the walker.
 * ScriptedPathGroup compares the seekers on the paths below it and lets them leave their meeting
 * places together.
 */
#include "modes/missions/PathWalker.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActorIk.h"

#include <algorithm>
#include <set>
#include <utility>

void PathWalker::Walk(ScriptedPath& path)
{
    way = path;
    bot = ActorManager::FindBot(GetComponent<Actor>());
    bot->OverrideDefaultMovement();
    TakeOver();
}

void PathWalker::TakeOver()
{
    // Start index 1 counts node 0 as reached, so he heads for node 1 from wherever he stands. A
    // new round therefore leads from the last node straight to node 1.
    seeker.SetPath(*way, bot->actor->Position(), GetTransform().GetRotation(), 1);
    // SetPath has just cleared the modifier data, so the alertness he had must be put back or a
    // new round would change it.
    seeker.modifierData.isNotAlert = isNotAlert;
}

void PathWalker::Release()
{
    bot->ReleaseDefaultMovementOverride();
    Destroy(*this);
}

void PathWalker::Update()
{
    constexpr float patience = 3, calm = 1.6f; // metres that he may lag behind; metres per second
    if (bot->actor->dead || bot->HasSpottedTarget() || bot->IsTakingFire())
        return Release();
    if (!seeker.isTraversingPath)
        TakeOver();
    if (!seeker.isTraversingPath)
        return Release(); // a single point is no way
    // The seeker stands still while he is 3 metres or more behind it. Edges take their speed from
    // their nodes; calm is only what the first edge starts from.
    if (Length(ToGround(seeker.position - bot->actor->Position())) < patience)
        seeker.Update(Time::delta, calm);
    TurnHead();
    if (!sendAction.TrueDone())
        return;
    sendAction.Start();
    const ScriptedPathSeeker::ModifierData& told = seeker.modifierData;
    bot->GotoDirect(seeker.position, true);
    bot->LookAt(seeker.lookAtPoint + Vector3{0, 1.5f, 0});
    bot->HoldPosture(static_cast<Stance>(seeker.stance), told.isLeaning ? told.lean : 0);
    if (std::exchange(isNotAlert, told.isNotAlert) != isNotAlert)
        isNotAlert ? bot->SetNotAlert(true) : bot->SetAlert();
}

/// While the rest of him goes on.
void PathWalker::TurnHead() const
{
    constexpr float farAway = 100; // metres
    constexpr Vector3 eyes{0, 1.6f, 0};
    const float weight = seeker.GetInterpolatedHeadIKWeight();
    if (weight == 0)
        return;
    const Vector3 head = bot->actor->Position() + eyes;
    Vector3& aim = bot->actor->ik->aimPoint;
    // Directions are blended, not points, so the target's distance doesn't matter. At right angles
    // and half weight the new point lies about 71 metres away.
    aim = head +
          Lerp(Normalize(aim - head), Normalize(seeker.GetInterpolatedHeadLookAtPoint() - head), weight) *
              farAway;
}

void PathWalker::OnAnimationTriggered(AnimationModifier::Animation animation)
{
    using enum AnimationModifier::Animation;
    Actor& actor = *bot->actor;
    switch (animation)
    {
    case SquadHail:
        return actor.EmoteHail();
    case SquadRegroup:
        return actor.EmoteRegroup();
    case SquadHalt:
        return actor.EmoteHalt();
    case SquadMove:
        return actor.EmoteMove();
    case MeleeSwing:
        return actor.EmoteSwing();
    }
}

void ScriptedPathGroup::Update()
{
    std::vector<ScriptedPathSeeker*> seekers;
    for (const Ref<PathWalker>& walker : World::FindAll<PathWalker>())
        if (walker->way && walker->way->GetTransform().IsChildOf(GetTransform()))
            seekers.push_back(&walker->seeker);
    Synchronize(seekers);
}

/// A number is called out once everybody who is on his way to it has arrived.
void ScriptedPathGroup::Synchronize(const std::vector<ScriptedPathSeeker*>& seekers)
{
    // If one seeker waits at number 3 and another is still walking towards it, 3 is in both sets
    // and nobody leaves.
    std::set<int> ready, notReady;
    for (const ScriptedPathSeeker* const seeker : seekers)
        if (seeker->isTraversingPath && seeker->nextSyncNumber != ScriptedPathSeeker::SYNC_NUMBER_NONE)
            (seeker->awaitingSync ? ready : notReady).insert(seeker->nextSyncNumber);
    for (const int number : ready)
        if (!notReady.contains(number))
            for (ScriptedPathSeeker* const seeker : seekers)
                seeker->Synchronize(number);
}
