/*
 * Keeps tables of who sees, hears and targets whom, so that the many questions about it cost only
 * a lookup. Update works through all pairs of a blue and a red soldier, a limited number in each
 * frame, and remembers where it stopped. UpdatePair stores sight and distance and gathers hearing
 * and possible targets; CompletePass then publishes the targets and starts afresh. The
 * ActorManager functions at the end read these tables, so their answers can be as old as a pass.
 * Initialize must come first; before it, Update does nothing.
 */
#include "battle/InteractionTables.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>
#include <limits>

void InteractionTables::Initialize()
{
    isInitialized = true;
    Grow();
}

void InteractionTables::Grow()
{
    if (!isInitialized)
        return;
    // Resizing keeps the existing entries, so the tables can grow while a pass is under way.
    pairs.resize(level.actorsOnTeam[0].size());
    for (std::vector<Pair>& row : pairs)
        row.resize(level.actorsOnTeam[1].size());
    senses.resize(level.actors.size());
    // Whoever only watches has no team, and his -1 is no valid index; the table of teammates then
    // stays empty.
    if (!CurrentBattle::IsSpectating())
        teammates.resize(level.actorsOnTeam.at(CurrentBattle::PlayerTeam()).size());
}

/// At 60 frames a second a whole pass takes 0.7 seconds at most. With other frames as many are looked at in
/// the same time.
int InteractionTables::GetPairsPerFrame() const
{
    constexpr float framesPerPass = 42, usualPace = 60, MAX_INTERACTION_UPDATES_PER_FRAME = 200;
    const auto all = static_cast<float>(level.actorsOnTeam[0].size() * level.actorsOnTeam[1].size());
    // 50 against 50 are 2500 pairs: 2500 / 42 rounds up to 60, plus 1 is 61. At 60 frames a second
    // that is 61 pairs a frame, at 30 it is 122. The result stays between 1 and 201.
    const float usual = std::ceil(all / framesPerPass) + 1;
    return static_cast<int>(std::clamp(std::round(usual * usualPace * Time::smoothDelta), 1.0f,
                                       MAX_INTERACTION_UPDATES_PER_FRAME + 1));
}

void InteractionTables::Update()
{
    if (!isInitialized)
        return;
    int left = GetPairsPerFrame();
    // red goes back to 0 only when a row is finished, so a pass that was interrupted goes on in
    // the middle of its row.
    for (; blue < pairs.size(); ++blue, red = 0)
        while (red < pairs[blue].size())
        {
            if (left == 0)
                return;
            Pair& pair = pairs[blue][red];
            // Only pairs in which both live use up the budget; the others cost no look and are
            // passed over freely.
            left -= UpdatePair(level.actorsOnTeam[0][blue], level.actorsOnTeam[1][red], pair);
            ++red;
        }
    CompletePass();
    blue = red = 0;
}

namespace
{
bool ActorCanBeHeard(const Actor& actor)
{
    // A seat in a vehicle gives its user away, but one at a fixed turret doesn't.
    return actor.IsHighlighted() || (actor.IsSeated() && !actor.seat->vehicle->isTurret);
}

void NoteEnemy(Actor& actor, float distance)
{
    actor.closestEnemyDistancePreShift = std::min(actor.closestEnemyDistancePreShift, distance);
}
} // namespace

bool InteractionTables::UpdatePair(const Ref<Actor>& blue, const Ref<Actor>& red, Pair& pair)
{
    constexpr float ACTOR_ALERT_HEARING_DISTANCE = 50; // metres
    // Cleared first, so that a pair with somebody dead or gone doesn't keep an old sighting.
    pair.aSeesB = pair.bSeesA = false;
    if (!blue || !red)
        return false;
    Actor &a = *blue, &b = *red;
    const bool areAlive = !a.dead && !b.dead;
    if (areAlive)
    {
        pair.Look(a, b);
        if (pair.distance <= ACTOR_ALERT_HEARING_DISTANCE)
        {
            // The |= gathers over the whole pass: one enemy heard is enough, and later silent ones
            // don't undo it.
            senses[a.actorIndex].canHearEnemy |= ActorCanBeHeard(b);
            senses[b.actorIndex].canHearEnemy |= ActorCanBeHeard(a);
        }
        NoteEnemy(a, pair.distance);
        NoteEnemy(b, pair.distance);
    }
    // These also run for the dead, so that their sightings count as missed and they are dropped as
    // targets.
    pair.ofB.Update(pair.aSeesB);
    pair.ofA.Update(pair.bSeesA);
    Consider(a, b, pair.aSeesB, pair.distance);
    Consider(b, a, pair.bSeesA, pair.distance);
    return areAlive;
}

/// Whoever was gone for a moment only, or missed at a single look, surprises nobody when he comes back.
void InteractionTables::Notice::Update(bool isSeen)
{
    constexpr double moment = 1; // seconds
    if (!isSeen)
    {
        ++missed;
        return;
    }
    // Seen until second 10, missed twice and seen again at 10.8, he keeps his old time; seen again
    // only at 11.4, he counts as new from then on. A single miss never renews it, however long it
    // took.
    if (missed > 1 && Time::now - last > moment)
        since = Time::now;
    last = Time::now;
    missed = 0;
}

float InteractionTables::Notice::GetAge() const
{
    return missed == 0 ? static_cast<float>(Time::now - since) : 0;
}

void InteractionTables::Consider(Actor& actor, Actor& target, bool isSeen, float distance)
{
    if (!isSeen)
        return Forget(actor, target);
    if (!level.aiActorControllers[actor.actorIndex])
        return;
    Senses& sense = senses[actor.actorIndex];
    // Each accepted target replaces the one before, so the last accepted in a pass stands. The
    // score is read only after ShouldTarget has agreed.
    if (float score; ActorManager::ShouldTarget(actor, target, distance, score))
    {
        sense.pendingNextTarget = target;
        sense.nextTargetDistance = score;
    }
}

void InteractionTables::Forget(const Actor& actor, const Actor& target)
{
    // Only the target that was lost from sight is dropped, as another may be pending by now.
    // CompletePass leaves pending targets in place, so this is what removes them.
    if (Ref<Actor>& pending = senses[actor.actorIndex].pendingNextTarget; pending && &*pending == &target)
        pending = {};
}

void InteractionTables::CompletePass()
{
    // Comrades aren't among the pairs, so their view of the player is refreshed here, once a pass.
    // For a spectator the table is empty and his team is never used as an index.
    for (std::size_t i = 0; i < teammates.size(); ++i)
        if (const Ref<Actor>& comrade = level.actorsOnTeam[CurrentBattle::PlayerTeam()][i])
            teammates[i].Look(*comrade, *Ref<Actor>(level.player));
    for (const Ref<Actor>& actor : level.actors)
        if (actor)
            actor->ShiftClosestEnemyDistance();
    for (std::size_t i = 0; i < senses.size(); ++i)
    {
        senses[i].nextTargetDistance = std::numeric_limits<float>::max();
        senses[i].canHearEnemy = false;
        // Readers get only nextTarget, and so never a choice from the middle of a pass.
        senses[i].nextTarget = senses[i].pendingNextTarget;
    }
}

const InteractionTables::Pair* InteractionTables::Find(const Fighter& a, const Fighter& b) const
{
    const bool areEnemies = (a.team == 0 && b.team == 1) || (a.team == 1 && b.team == 0);
    if (!areEnemies)
        return nullptr;
    // Rows belong to team 0 and columns to team 1, so both orders of the arguments lead to the
    // same pair.
    const auto [row, column] = a.team == 0 ? std::pair(a.teamActorIndex, b.teamActorIndex)
                                           : std::pair(b.teamActorIndex, a.teamActorIndex);
    static const Pair unknown;
    return isInitialized ? &pairs.at(row).at(column) : &unknown;
}

bool InteractionTables::Sees(const Fighter& actor, const Fighter& enemy) const
{
    const Pair* const pair = Find(actor, enemy);
    return pair && (actor.team == 0 ? pair->aSeesB : pair->bSeesA);
}

float InteractionTables::GetSecondsInSight(const Fighter& actor, const Fighter& enemy) const
{
    const Pair* const pair = Find(actor, enemy);
    // ofB holds how long the blue one has had the red one in sight, ofA the reverse. It is 0 if
    // the latest look missed him.
    return pair ? (actor.team == 0 ? pair->ofB : pair->ofA).GetAge() : 0;
}

const InteractionTables::Pair& InteractionTables::GetTeammateOfPlayer(const Fighter& actor) const
{
    return teammates.at(actor.teamActorIndex);
}

const InteractionTables::Senses* InteractionTables::Find(const Fighter& actor) const
{
    return isInitialized ? &senses.at(actor.actorIndex) : nullptr;
}

bool ActorManager::ActorsCanSeeEachOther(const Fighter& a, const Fighter& b)
{
    return instance->interactions->Sees(a, b);
}

float ActorManager::SecondsInSight(const Fighter& actor, const Fighter& enemy)
{
    return instance->interactions->GetSecondsInSight(actor, enemy);
}

float ActorManager::ActorsDistance(const Fighter& a, const Fighter& b)
{
    // Null means that the two aren't enemies. Before Initialize there is still a pair, the blank
    // one, so nothing is thrown then.
    if (const InteractionTables::Pair* const pair = instance->interactions->Find(a, b))
        return pair->distance;
    throw std::invalid_argument(
        "ActorManager.ActorsDistance() not supported for actors with the same team or "
        "non-(0, 1) team.");
}

bool ActorManager::ActorCanSeePlayer(const Fighter& actor)
{
    // This must come first: a spectator has neither a team nor a row in the tables.
    if (CurrentBattle::IsSpectating())
        return true;
    return actor.team == CurrentBattle::PlayerTeam()
               ? instance->interactions->GetTeammateOfPlayer(actor).aSeesB
               : ActorsCanSeeEachOther(actor, *instance->player);
}

float ActorManager::ActorDistanceToPlayer(const Fighter& actor)
{
    // The table of teammates is empty until then, and its lookup would throw.
    if (!instance->interactions->IsInitialized())
        return 0;
    return actor.team == CurrentBattle::PlayerTeam()
               ? instance->interactions->GetTeammateOfPlayer(actor).distance
               : ActorsDistance(actor, *instance->player);
}

Ref<Actor> ActorManager::GetNextTargetOfActor(const Fighter& actor)
{
    const InteractionTables::Senses* const senses = instance->interactions->Find(actor);
    return senses ? senses->nextTarget : Ref<Actor>();
}

bool ActorManager::ActorCanHearEnemy(const Actor& actor)
{
    const InteractionTables::Senses* const senses = instance->interactions->Find(actor);
    return senses && senses->canHearEnemy;
}

void ActorManager::InitializeLookupTables()
{
    interactions->Initialize();
}
