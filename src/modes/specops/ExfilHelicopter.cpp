/*
 * Flies a helicopter with its crew to the landing point, waits there for the attackers and flies
 * off with them. StartExfiltration() finds a start and a minimum height, then spawns the
 * helicopter and after it the crew, whose squad gets the flight order. From then on Update() first
 * rescues the helicopter from mishaps, then steers the approach and watches the boarding.
 * onApproach, the squad's scriptedLanding and hasLeft mark the stages. Before the start there is
 * no helicopter, and Update() does nothing.
 */
#include "modes/specops/ExfilHelicopter.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "level/WaterLevel.h"
#include "modes/specops/SpecOpsMode.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActorSkin.h"
#include "vehicles/flying/Helicopter.h"

#include <algorithm>

namespace
{
constexpr float SPAWN_HEIGHT = 200, SPAWN_DISTANCE = 1500, FLIGHT_ALTITUDE = 80,
                FLIGHT_ALTITUDE_APPROACH = 40, APPROACH_RANGE = 300, START_LANDING_RANGE = 40;
constexpr float START_LANDING_EXTRAPOLATION_TIME = 3, clearance = 40;
constexpr LayerMask land = Layer::Scenery | Layer::Air;

Vector3 GetRandomWay()
{
    return Normalize(ToGround(Random::InsideUnitSphere()));
}

Order& MakeFlight(const Vector3& goal)
{
    Order& order = *new Order(OrderType::Move, {}, {}, true);
    order.SetOverrideTargetPosition(goal);
    return order;
}
} // namespace

void ExfilHelicopter::StartExfiltration(const Vector3& landingPoint)
{
    constexpr float farUp = 1000;
    landingPosition = landingPoint;
    // It comes from beyond the landing point as the attackers see it. The random part has length
    // 1, so at 50 from the landing point it turns the way by less than a degree. It decides the
    // way only when they stand almost on that point, where the first part vanishes.
    const Vector3 way =
        Normalize(ToGround(landingPosition - specOps->GetAttackersPosition()) * 2 + GetRandomWay());
    Vector3 start = landingPosition + way * SPAWN_DISTANCE + Vector3{0, SPAWN_HEIGHT, 0};
    if (const auto ground = Physics::Raycast({start + Vector3{0, farUp, 0}, -Vector3::up}, 2 * farUp, land))
        start = ground->point + Vector3{0, SPAWN_HEIGHT, 0};
    // This replaces the height set above, which serves only as the far end of the rays that find
    // the limit.
    start.y = altitudeLimit = CalculateFlightAltitudeLimit(start);

    // The helicopter must exist before its crew, and the result tells which seats the crew takes.
    SpawnCrew(SpawnHelicopter(start, -way));
    Show("登机撤离", landingPosition + Vector3::up);
}

/// How high it has to stay so that no hill on the way catches it.
float ExfilHelicopter::CalculateFlightAltitudeLimit(const Vector3& spawnPosition) const
{
    constexpr int CALCULATE_ALTITUDE_LIMIT_RAYS = 20;
    // Without a hit the limit is 40 above the landing point.
    float limit = landingPosition.y + clearance;
    for (int i = 1; i <= CALCULATE_ALTITUDE_LIMIT_RAYS; ++i)
    {
        const float share = static_cast<float>(i) / CALCULATE_ALTITUDE_LIMIT_RAYS;
        // Squaring packs the rays close to the landing point: of 1500 the first reaches about 4,
        // the tenth 375 and the last the whole way.
        const Vector3 target = Lerp(landingPosition, spawnPosition, share * share);
        if (const auto hill = Physics::Linecast(landingPosition + Vector3{0, 100, 0}, target, land))
            limit = hill->point.y + clearance;
    }
    return limit;
}

bool ExfilHelicopter::CustomHelicopterPrefabIsValid(const Ref<GameObject>& prefab) const
try
{
    // The default prefab is turned down as well, so that its seats are shared out by the default
    // rule in SpawnCrew().
    if (!prefab || prefab == specOps->exfilHelicopterPrefab || !prefab->FindComponent<Helicopter>())
        return false;
    const auto& seats = prefab->GetComponent<Helicopter>().seats;
    // The first seat is left out, as are those with weapons. Six seats with one gunner behind the
    // first leave 4, just enough for a squad of 4.
    const auto passengers = std::count_if(
        seats.begin() + 1, seats.end(), [](const Ref<Seat>& seat) { return !seat->HasAnyMountedWeapons(); });
    Log("Found passenger seats: " + std::to_string(passengers));
    return passengers >= std::ssize(specOps->attackerSquad->members);
}
catch (const std::exception& error) // a mod's helicopter may lack anything
{
    Log(LogKind::Warning, error.what());
    return false;
}

bool ExfilHelicopter::SpawnHelicopter(const Vector3& position, const Vector3& approach)
{
    const Ref<GameObject> own = CurrentBattle::instance->teamInfo.team.at(specOps->attackingTeam)
                                    .GetVehicle(VehicleSpawnType::TransportHelicopter);
    const bool isOwn = CustomHelicopterPrefabIsValid(own);
    helicopter = Instantiate(isOwn ? *own : *specOps->exfilHelicopterPrefab,
                             {.position = position, .rotation = Quaternion::LookRotation(approach)})
                     .GetComponent<Helicopter>();
    helicopter->isInvulnerable = true;
    helicopter->canBeTakenOverByPlayerSquad = false;
    helicopter->countermeasuresCooldown = 5;
    helicopter->allowPlayerSeatSwap = helicopter->allowPlayerSeatChange = false;
    for (const Ref<Seat>& seat : helicopter->seats)
        seat->allowUnderwater = true;
    return isOwn;
}

void ExfilHelicopter::SpawnCrew(bool isOwnHelicopter)
{
    constexpr std::size_t N_CREW_DEFAULT_HELICOPTER = 4;
    std::vector<Ref<Seat>> places = helicopter->seats;
    if (isOwnHelicopter)
        std::erase_if(places, [](const Ref<Seat>& seat) {
            // Leaves the crew the driver's and the gunners' seats, so that the seats counted as
            // passenger seats stay free for the attackers.
            return !seat->IsDriverSeat() && !seat->HasAnyMountedWeapons();
        });
    else
        places.resize(std::min(places.size(), N_CREW_DEFAULT_HELICOPTER));

    Squad::Members crew;
    for (const Ref<Seat>& place : places)
    {
        Actor& actor = ActorManager::instance->CreateAIActor(specOps->attackingTeam);
        actor.SpawnAt(helicopter->GetTransform().GetPosition() + Vector3{20, 0, 0}, {});
        actor.EnterSeat(place);
        actor.isInvulnerable = actor.isIgnored = true;
        if (const Ref<ActorSkin>& plain = ActorManager::instance->defaultActorSkin)
            actor.SetModelSkin(plain->characterSkin);
        const Ref<AiActorController> bot = ActorManager::FindBot(actor);
        bot->modifier.canJoinPlayerSquad = false;
        // One of the chosen seats has to be the driver's, because pilotAi is used right after the
        // loop and throughout the approach.
        if (place->IsDriverSeat())
            pilotAi = bot;
        crew.push_back(actor.controller);
    }
    squad = *new Squad(crew, {}, MakeFlight(landingPosition), helicopter, 0);
    // The crew must neither look for other tasks nor get out while it waits.
    squad->allowRequestNewOrders = squad->allowAutoLeaveVehicle = false;
    pilotAi->modifier.flightHeight = FLIGHT_ALTITUDE;
}

void ExfilHelicopter::Update()
{
    if (!helicopter)
        return;
    Rescue();
    // The rescue still works after the departure, but approach and boarding are over.
    if (hasLeft)
        return;
    Approach();
    WatchBoarding();
}

/// Whatever happens to it, it must not be lost.
void ExfilHelicopter::Rescue()
{
    // Up points below the horizon, so it has rolled over. The lift gives it room to turn.
    if (helicopter->GetTransform().GetUp().y < 0)
        Right(10);
    const bool isDrowning = std::ranges::any_of(helicopter->seats, [](const Ref<Seat>& seat) {
        return WaterLevel::IsInWater(seat->GetTransform().GetPosition());
    });
    if (!isDrowning)
        return;
    Right(0);
    // Wherever it went down, it goes on from just above the landing point.
    helicopter->GetTransform().SetPosition(landingPosition + Vector3{0, 5, 0});
}

void ExfilHelicopter::Right(float lift)
{
    Transform& body = helicopter->GetTransform();
    body.SetRotation(SMath::LookRotationRespectUp(body.GetForward(), Vector3::up));
    body.SetPosition(body.GetPosition() + Vector3{0, lift, 0});
    // Otherwise the old fall or spin would go on from the new position.
    helicopter->rigidbody->SetVelocity({});
    helicopter->rigidbody->SetAngularVelocity({});
}

void ExfilHelicopter::Approach()
{
    Transform& body = helicopter->GetTransform();
    Rigidbody& rigidbody = *helicopter->rigidbody;
    // Until the approach begins, the limit is a hard floor: the helicopter is set back onto it and
    // loses its vertical speed, but keeps the horizontal one.
    if (!onApproach && body.GetPosition().y < altitudeLimit)
    {
        const Vector3 position = body.GetPosition();
        body.SetPosition({position.x, altitudeLimit, position.z});
        rigidbody.SetVelocity(ToGround(rigidbody.GetVelocity()));
    }
    if (squad->scriptedLanding)
        return;
    // Measures from where it will be in 3 seconds, so a faster helicopter slows down earlier.
    // Coming straight in at 30 per second, it starts the approach about 390 out instead of 300.
    const float distance = Length(ToGround(
        body.GetPosition() + rigidbody.GetVelocity() * START_LANDING_EXTRAPOLATION_TIME - landingPosition));
    if (distance < APPROACH_RANGE && !onApproach)
    {
        onApproach = true;
        pilotAi->modifier.vehicleTopSpeedMultiplier = 0.6f;
        pilotAi->modifier.flightHeight = FLIGHT_ALTITUDE_APPROACH;
    }
    if (distance < START_LANDING_RANGE)
    {
        squad->LandAtPosition(landingPosition);
        // Raised when the landing is ordered, not on contact with the ground; HasLanded() tells
        // the latter.
        specOps->onReport.Raise(SpecOpsReport{SpecOpsMoment::ExfiltrationTouchdown});
    }
}

bool ExfilHelicopter::HasLanded() const
{
    return helicopter && squad->scriptedLanding && !helicopter->isAirborne;
}

void ExfilHelicopter::WatchBoarding()
{
    if (helicopter->playerIsInside)
    {
        specOps->KeepPlayerAboard();
        ActorManager::instance->player->isInvulnerable = true;
        CallAttackers();
    }
    if ((helicopter->playerIsInside || CurrentBattle::IsSpectating()) && AllAttackersPickedUp())
        CompleteExfiltration();
}

/// Also those whom he has sent away, or who sit in another vehicle: he can't get out and fetch them.
void ExfilHelicopter::CallAttackers() const
{
    if (!specOps->attackerSquad)
        return; // scripts have put them into others
    // Goes through a copy, so that the loop holds even if boarding changes the squad's list.
    for (const Ref<AiActorController>& bot : std::vector(specOps->attackerSquad->aiMembers))
        if (bot->targetVehicle != helicopter)
            bot->GotoAndEnterVehicle(*helicopter);
}

bool ExfilHelicopter::AllAttackersPickedUp() const
{
    const Ref<Squad>& attackers = specOps->attackerSquad;
    // Without the test for an empty squad, all_of would be true with nobody aboard.
    return attackers && !attackers->members.empty() &&
           std::ranges::all_of(attackers->members, [&](const Ref<ActorController>& member) {
               return member->actor->IsSeated() && member->actor->seat->vehicle == helicopter;
           });
}

void ExfilHelicopter::CompleteExfiltration()
{
    constexpr float farAway = 5000;
    // hasLeft keeps Approach() from running again. It would find the helicopter still close by
    // with its landing cancelled, and order it down once more.
    hasLeft = isCompleted = true;
    squad->CancelLanding();
    squad->AssignOrder(MakeFlight(landingPosition + GetRandomWay() * farAway));
    specOps->OnExfiltrationLiftOff();
}
