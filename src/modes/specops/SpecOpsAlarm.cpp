/*
 * Implements the part of SpecOpsMode that deals with charges, flares, patrols and warnings about
 * enemies on the move. Scenarios call SpawnC4() and the On... methods, which raise reports through
 * onReport and highlight the enemies concerned. A flare starts a routine that later picks patrols
 * and sends them to a place. Patrols come into being through RegisterPatrol(), which starts one
 * SetUpPatrol() routine for each. activePatrols links the two: what is set up there is what a
 * flare can call.
 */
#include "ai/squads/Squad.h"
#include "battle/SoundRouting.h"
#include "core/Extensions.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Instantiate.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsScenario.h"
#include "soldiers/Actor.h"
#include "weapons/ReflectionSound.h"
#include "weapons/projectiles/RemoteDetonatedProjectile.h"

#include <algorithm>

namespace
{
constexpr float EYES_HIGHLIGHT_DURATION = 30; // seconds

void EyesHighlightSquad(const Squad& squad)
{
    for (const Ref<ActorController>& member : squad.members)
        member->actor->Highlight(EYES_HIGHLIGHT_DURATION);
}
} // namespace

RemoteDetonatedProjectile& SpecOpsMode::SpawnC4(const Vector3& position, const Quaternion& rotation,
                                                float damage, const Ref<Actor>& source)
{
    auto& charge = Instantiate(*c4ProjectilePrefab, {.position = position, .rotation = rotation})
                       .GetComponent<RemoteDetonatedProjectile>();
    // The fuse uses the same constant that the order to plant a charge shows to the player.
    charge.GetGameObject().AddComponent<TimedDetonation>().delay = SABOTAGE_VEHICLE_C4_TIMER;
    charge.configuration.damage = damage;
    charge.source = source;
    // Cooldown and report belong to the spawning itself, so every caller sets them off. The charge
    // is returned so that a caller can still give it a velocity.
    c4CooldownAction.Start();
    onReport.Raise(SpecOpsReport{SpecOpsMoment::C4Planted});
    return charge;
}

void SpecOpsMode::FireFlare(const Actor& actor, const Ref<SpawnPoint>& spawn)
{
    if (FlareIsOnCooldown())
        return;
    const Vector3 position = actor.CenterPosition() + Vector3{0, 0.3f, 0};
    activeFlare = Instantiate(*flarePrefab, {.position = position, .rotation = Quaternion()})
                      .FindInChildren<Rigidbody>()
                      ->GetGameObject();
    SoundRouting::PlayReflectionSound(false, false, ReflectionSound::Handgun, 1, position);
    flareCooldown.Start();
    // Without a place the flare is only seen and heard, and no patrol comes.
    if (spawn)
        StartRoutine(AttractPatrols(position, spawn));
}

// Takes its arguments by value, because it goes on after the caller has returned.
Routine SpecOpsMode::AttractPatrols(Vector3 flare, Ref<SpawnPoint> spawn)
{
    constexpr float FLARE_ATTRACT_PATROLS_DURATION = 3, FORCE_ATTRACT_RANGE_FLARE = 200,
                    MAX_ATTRACT_RANGE_FLARE = 500;
    co_await Seconds(FLARE_ATTRACT_PATROLS_DURATION);
    std::vector<Ref<SpecOpsPatrol>> called;
    Ref<SpecOpsPatrol> nearest;
    float shortest = MAX_ATTRACT_RANGE_FLARE;
    for (const auto& patrol : activePatrols)
    {
        if (patrol->IsCompletedTest())
            continue;
        const float distance = Length(ToGround(patrol->squad->leader->actor->Position() - flare));
        // All patrols closer than 200 come, and if there are none, the nearest one below 500.
        // Patrols at 150, 180 and 400 send the first two; at 350 and 450 only the first; at 600
        // nobody.
        if (distance < FORCE_ATTRACT_RANGE_FLARE)
            called.emplace_back(*patrol);
        if (distance < shortest)
        {
            shortest = distance;
            nearest = *patrol;
        }
    }
    // The nearest may already be among those called, and must not be sent or counted twice.
    if (nearest && std::ranges::find(called, nearest) == called.end())
        called.push_back(nearest);
    for (const Ref<SpecOpsPatrol>& patrol : called)
    {
        EyesHighlightSquad(*patrol->squad);
        patrol->InvestigateFlare(*spawn);
    }
    // The patrols go in any case; only the report depends on team 0 attacking. The test for an
    // empty list also protects the front() below.
    if (attackingTeam != 0 || called.empty())
        co_return;
    const SpecOpsReport one{.moment = SpecOpsMoment::PatrolInvestigating, .patrol = called.front()},
        several{SpecOpsMoment::MultiplePatrolsInvestigating};
    onReport.Raise(called.size() == 1 ? one : several);
}

void SpecOpsMode::OnIncomingPatrol(SpecOpsPatrol& patrol)
{
    // When another team attacks, there is neither a report nor a highlight.
    if (attackingTeam != 0)
        return;
    onReport.Raise(SpecOpsReport{.moment = SpecOpsMoment::IncomingPatrol, .patrol = patrol});
    EyesHighlightSquad(*patrol.squad);
}

void SpecOpsMode::OnEnemiesStartRoaming(SpecOpsScenario& scenario)
{
    if (attackingTeam != 0)
        return;
    onReport.Raise(SpecOpsReport{.moment = SpecOpsMoment::EnemiesStartRoaming, .place = scenario.spawn});
    EyesHighlightSquad(*scenario.squad);
}

void SpecOpsMode::OnAssassinationTargetIdentified(Actor& actor)
{
    if (attackingTeam != 0)
        return;
    onReport.Raise(SpecOpsReport{SpecOpsMoment::AssassinationTargetIdentified});
    actor.Highlight(EYES_HIGHLIGHT_DURATION);
}

void SpecOpsMode::RegisterPatrol(PathfindingBoxType type, const std::vector<Vector3>& path)
{
    // Indexed by the value of the type, so the order has to match the enumeration. The two flags
    // become 0 or 1 patrols, and at() throws for a type beyond the three.
    const std::array count{nInfantryPatrols, static_cast<int>(allowCarPatrol),
                           static_cast<int>(allowBoatPatrol)};
    for (int i = 0; i < count.at(static_cast<std::size_t>(type)); ++i)
        StartRoutine(SetUpPatrol(type, path));
}

Routine SpecOpsMode::SetUpPatrol(PathfindingBoxType type, std::vector<Vector3> path)
{
    co_await NextFrame();
    // The path is this routine's own copy, as it is used only a frame after the call.
    SpecOpsPatrol& patrol = *activePatrols.emplace_back(new SpecOpsPatrol(type, path, *this));
    patrol.Spawn();
    const auto wish = std::ranges::find(allowedPatrolObjectives, type);
    if (wish == allowedPatrolObjectives.end())
        co_return;
    // Each entry allows one patrol objective and is used up here. With one infantry entry and two
    // infantry patrols, the first to get here becomes an objective and the other just patrols.
    allowedPatrolObjectives.erase(wish);
    patrol.InitializeObjective();
    activeObjectives.emplace_back(patrol);
}
