/*
 * Creates one guard squad, on foot or in a vehicle, and steers it until nobody is left, which
 * completes the objective. The constructor prepares the route and its order, and Spawn builds the
 * squad from them. Update then switches between three behaviours: the round, a look at a flare
 * that leads back to the round, and a hunt for the attackers, from which nothing here returns.
 */
#include "modes/specops/SpecOpsPatrol.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"

#include <algorithm>

namespace
{
constexpr int MAX_BOTS_IN_PATROL_VEHICLE = 4;
} // namespace

SpecOpsPatrol::SpecOpsPatrol(PathfindingBoxType type, std::vector<Vector3> route, SpecOpsMode& specOps)
    : SpecOpsObjective(specOps), type(type)
{
    if (Random::Value() < 0.5f)
        std::ranges::reverse(route);
    ShuffleWaypointStart(route);
    squadSpawnPoint = route.at(0);
    // They face the second waypoint. A route with fewer than two points throws here.
    squadSpawnRotation = SMath::LookRotationRespectUp(route.at(1) - route.at(0), Vector3::up);
    patrolOrder = *new Order(OrderType::PatrolWaypoints, {}, {}, true);
    // The route is moved away last, since the lines above still read it.
    patrolOrder->waypoints = std::move(route);
}

/// They begin as far from the player as their round leads them.
void SpecOpsPatrol::ShuffleWaypointStart(std::vector<Vector3>& route) const
{
    const auto farthest = std::ranges::max_element(
        route, {}, [&](const Vector3& point) { return Length(point - specOps->attackerSpawnPosition); });
    // Keeps the cyclic order: A B C D with C farthest becomes C D A B. The attackers' spawn must
    // be chosen before a patrol is constructed, or the distances mean nothing.
    std::ranges::rotate(route, farthest);
}

Ref<Vehicle> SpecOpsPatrol::SpawnVehicle() const
{
    using enum VehicleSpawnType;
    if (type == PathfindingBoxType::Infantry)
        return {};
    const VehicleSpawnType kind = type == PathfindingBoxType::Car
                                      ? (specOps->patrolUseApc ? Apc : JeepMachineGun)
                                      : (specOps->patrolUseAttackBoat ? AttackBoat : Rhib);
    // Without a prefab for this team the result is empty, and Spawn lets the patrol go on foot.
    if (!VehicleSpawner::GetPrefab(specOps->defendingTeam, kind))
        return {};
    return VehicleSpawner::SpawnVehicleAt(squadSpawnPoint, squadSpawnRotation, specOps->defendingTeam, kind);
}

Ref<Actor> SpecOpsPatrol::SpawnMember(bool seesAllAround) const
{
    const bool isNight = CurrentBattle::GameParameters().nightMode;
    Actor& actor = ActorManager::instance->CreateAIActor(specOps->defendingTeam);
    actor.SpawnAt(squadSpawnPoint, squadSpawnRotation);
    AiActorController& bot = *ActorManager::FindBot(actor);
    // By day this gives a rate of 0.7 * 0.4 = 0.28, and the distance below becomes 1.2 * 100 = 120
    // metres; at night they are 0.231 and 72.
    bot.ActivateSlowTargetDetection(
        SpecOpsMode::DETECTION_RATE_PATROL_MULTIPLIER *
        (isNight ? SpecOpsMode::DETECTION_RATE_NIGHT : SpecOpsMode::DETECTION_RATE_DAY));
    bot.modifier.maxDetectionDistance =
        SpecOpsMode::DETECTION_DISTANCE_PATROL_MULTIPLIER *
        (isNight ? SpecOpsMode::DETECTION_DISTANCE_NIGHT : SpecOpsMode::DETECTION_DISTANCE_DAY);
    bot.modifier.ignoreFovCheck = seesAllAround;
    bot.modifier.canSprint = false;
    return actor;
}

void SpecOpsPatrol::Spawn()
{
    const Ref<Vehicle> vehicle = SpawnVehicle();
    // Two seats give a crew of two, six seats still only four. On foot there are four as well.
    const int crew = vehicle ? std::min(static_cast<int>(vehicle->seats.size()), MAX_BOTS_IN_PATROL_VEHICLE)
                             : MAX_BOTS_IN_PATROL_VEHICLE;
    Squad::Members members;
    for (int i = 0; i < crew; ++i)
        members.push_back(SpawnMember(vehicle && vehicle->seats.front()->enclosed)->controller);
    squad = *new Squad(members, {}, patrolOrder, vehicle, 0);
    squad->SetRandomFormation();
    // Otherwise the squad could fetch orders of its own and leave its round.
    squad->allowRequestNewOrders = squad->autoAssignNewOrders = false;
    squad->SetNotAlert(true, true);
    if (!vehicle)
        return;
    for (const Ref<ActorController>& member : members)
        member->actor->EnterVehicle(*vehicle);
    squad->allowAutoLeaveVehicle = false;
}

void SpecOpsPatrol::InitializeObjective()
{
    // The texts stand in the order of PathfindingBoxType's values, which serve as the index. A
    // value past the third throws.
    constexpr std::array lines{"消灭步兵巡逻队", "消灭车辆巡逻队", "消灭船艇巡逻队"};
    Show(lines.at(static_cast<std::size_t>(type)), squadSpawnPoint);
}

std::string SpecOpsPatrol::GetVehicleName() const
{
    return squad && squad->squadVehicle ? squad->squadVehicle->name : "";
}

bool SpecOpsPatrol::IsCompletedTest()
{
    // A patrol without a squad also counts as done, so Spawn has to come before the first Update
    // once the objective is shown.
    return !squad || squad->members.empty();
}

void SpecOpsPatrol::Update()
{
    SpecOpsObjective::Update();
    // Everything below needs a living leader, so an empty squad must stop here.
    if (IsCompletedTest())
        return;
    // Any other order, such as a hunt, ends the investigation without further steps.
    if (investigateOrder && squad->order == investigateOrder)
        UpdateInvestigation();
    // Patrols are shown with a fixed place, so it is moved along with the leader here for whoever
    // asks for the target.
    targetPosition = squad->leader->actor->CenterPosition();
    if (!searchAndDestroy && squad->AnyMemberHasSpottedTarget())
        SearchAndDestroy();
    if (specOps->IntroIsDone() && eyesReportTimeout.TrueDone())
        ReportApproach();
}

void SpecOpsPatrol::ReportApproach()
{
    if (CurrentBattle::IsSpectating())
        return;
    const bool isNear =
        ActorManager::ActorDistanceToPlayer(*squad->leader->actor) < SpecOpsMode::PATROL_ALERT_DISTANCE;
    // Reports only the step into range: a leader who comes from 150 to 130 metres is reported
    // once, and again only after he was seen outside. While eyesReportTimeout runs this isn't
    // called, and the flag keeps its last value.
    if (isNear && !isInReportRange)
    {
        specOps->OnIncomingPatrol(*this);
        eyesReportTimeout.Start();
    }
    isInReportRange = isNear;
}

void SpecOpsPatrol::InvestigateFlare(SpawnPoint& spawn)
{
    // A squad that already hunts the attackers isn't drawn off by a flare.
    if (searchAndDestroy)
        return;
    investigateOrder = *new Order(OrderType::Move, {}, spawn, true);
    squad->AssignOrder(investigateOrder);
    squad->SetAlert(true);
    isCompletingInvestigation = false;
}

void SpecOpsPatrol::UpdateInvestigation()
{
    // Two stages: first the squad has to arrive, then the timer has to run out. A new flare resets
    // the flag and starts again from the first.
    if (!isCompletingInvestigation)
    {
        if (!squad->OrderIsDone())
            return;
        isCompletingInvestigation = true;
        completeInvestigationAction.Start();
    }
    else if (completeInvestigationAction.TrueDone())
        ReturnToPatrol();
}

void SpecOpsPatrol::ReturnToPatrol()
{
    squad->SetNotAlert(true, true);
    // The same order object serves again. As it differs from investigateOrder, Update stops
    // following the investigation.
    squad->AssignOrder(patrolOrder);
}

void SpecOpsPatrol::SearchAndDestroy()
{
    // Never cleared here, so Update starts the hunt once and later flares are ignored.
    searchAndDestroy = true;
    Order& hunt = *new Order(OrderType::Attack, {}, {}, true);
    hunt.targetSquad = specOps->attackerSquad;
    // Lifts the ban on sprinting that SpawnMember set for the round.
    for (const Ref<AiActorController>& bot : squad->aiMembers)
        bot->modifier.canSprint = true;
    squad->AssignOrder(hunt);
    squad->SetAlert(true);
}
