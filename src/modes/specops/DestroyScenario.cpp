/*
 * Runs a task around one locked vehicle, which a bot of the attackers can blow up on order.
 * Initialize() spawns it and hooks the order to its squad order point. An order goes through
 * CanIssuePlantExplosiveOrder() to the nearest bot, and SendPlanter() works out where he stands
 * and where the charge goes. Update() then takes him through walking, throwing and a short wait.
 * destroyOrderAi carries that state: while it is empty, no order is running.
 */
#include "modes/specops/DestroyScenario.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadOrderPoint.h"
#include "core/Extensions.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "localisation/Texts.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "vehicles/VehicleSpawner.h"
#include "vehicles/guns/Mortar.h"
#include "weapons/projectiles/RemoteDetonatedProjectile.h"

#include <fmt/format.h>

#include <algorithm>

void DestroyScenario::Initialize(SpawnPoint& place)
{
    SpecOpsScenario::Initialize(place);
    const Ref<VehicleSpawner> spawner = GetTargetSpawner(place);
    targetVehicle = spawner ? spawner->SpawnVehicle() : Ref<Vehicle>();
    if (!targetVehicle)
        throw std::runtime_error("Could not spawn vehicle for DestroyScenario");
    // A vehicle exists only if there was a spawner, so the check above covers this pointer too.
    spawner->SetEnabled(false); // it brings no other
    targetVehicle->isLocked = true;
    if (const Ref<SquadOrderPoint>& point = targetVehicle->squadOrderPoint)
    {
        point->targetText = fmt::format(fmt::runtime(Texts::GetValue("安放炸药（{0}秒）")),
                                        SpecOpsMode::SABOTAGE_VEHICLE_C4_TIMER);
        point->type = ObjectiveType::Custom;
        point->OnIssue = [self = Ref<DestroyScenario>(*this)] { self->OnIssuePlantExplosiveOrder(); };
    }

    Show(fmt::format(fmt::runtime(Texts::GetValue("摧毁{0}")), Texts::Translate(targetVehicle->name)),
         targetVehicle->GetLockPoint());
}

Ref<VehicleSpawner> DestroyScenario::GetTargetSpawner(const SpawnPoint& spawn)
{
    const auto& spawners = spawn.vehicleSpawners;
    const auto found = std::ranges::find_if(
        spawners, [](const Ref<VehicleSpawner>& spawner) { return IsHighValueType(spawner->typeToSpawn); });
    // The first spawner of high value wins, else the first of all, else null. If only the third of
    // three is for a tank, the tank is taken.
    return found != spawners.end() ? *found : spawners.empty() ? Ref<VehicleSpawner>() : spawners.front();
}

bool DestroyScenario::IsHighValueType(VehicleSpawnType type)
{
    using enum VehicleSpawnType;
    return type == Tank || type == AttackHelicopter || type == AttackBoat || type == BomberPlane ||
           type == TransportHelicopter || type == Apc;
}

bool DestroyScenario::IsCompletedTest()
{
    // A vehicle that is gone altogether counts as destroyed.
    return !targetVehicle || targetVehicle->dead;
}

bool DestroyScenario::DetectionTest()
{
    constexpr float scratched = 0.9f;
    // Light damage goes unnoticed: 95 of 100 health is no alarm, 89 is.
    return !targetVehicle || targetVehicle->GetHealthRatio() < scratched;
}

std::string DestroyScenario::GetCompletedLine() const
{
    return "我们摧毁了目标车辆！";
}

bool DestroyScenario::CanIssuePlantExplosiveOrder() const
{
    // This refusal is reported, while the ones below are silent. Asking therefore has a side
    // effect, so ask once per order.
    if (!targetVehicle || targetVehicle->dead || !specOps->C4IsReady())
    {
        specOps->onReport.Raise(SpecOpsReport{SpecOpsMoment::C4OrderCannotComply});
        return false;
    }
    const bool isUnderWay = destroyOrderAi && !destroyOrderAi->actor->dead;
    return !isUnderWay && specOps->attackerSquad && !specOps->attackerSquad->aiMembers.empty();
}

Vector3 DestroyScenario::GetMiddleOfTarget() const
{
    return targetVehicle->rigidbody ? targetVehicle->rigidbody->GetWorldCenterOfMass()
                                    : targetVehicle->GetTransform().GetPosition();
}

void DestroyScenario::OnIssuePlantExplosiveOrder()
{
    if (!CanIssuePlantExplosiveOrder())
        return;
    const Vector3 middle = GetMiddleOfTarget();
    const auto& bots = specOps->attackerSquad->aiMembers;
    // The check above makes sure that there is at least one bot, so the result can be
    // dereferenced.
    SendPlanter(**std::ranges::min_element(bots, {}, [&](const Ref<AiActorController>& bot) {
        return Length(bot->actor->Position() - middle);
    }));
}

void DestroyScenario::SendPlanter(AiActorController& bot)
{
    constexpr float armsLength = 2;
    destroyOrderAi = bot;
    destroyOrderPlantPoint = GetMiddleOfTarget();
    const Vector3 way = Normalize(ToGround(destroyOrderPlantPoint - bot.actor->Position()));
    // The ray starts at the vehicle's avoidance radius on the bot's side and runs level towards
    // the middle. With a radius of 5 and a hull 2 from the middle, the charge goes to that hull
    // point and he stops 4 from the middle. If nothing is hit, he stops at 5 and aims at the
    // middle itself.
    Vector3 place = destroyOrderPlantPoint - way * targetVehicle->GetAvoidanceCoarseRadius();
    if (const auto hull = Physics::Raycast({place, way}, Physics::endless, Layer::Vehicle))
    {
        destroyOrderPlantPoint = hull->point;
        place = hull->point - way * armsLength;
    }
    bot.OverrideDefaultMovement();
    bot.Goto(place, true);
    // Gives the path time to arrive. Without it, Update() would take a bot who has no path yet for
    // one who has reached his place.
    getObjectivePathAction.Start();
    destroyOrderHasPlanted = false;
}

void DestroyScenario::Update()
{
    SpecOpsScenario::Update();
    if (!destroyOrderAi)
        return;
    // Forgetting a dead planter lets the next order choose another bot.
    if (destroyOrderAi->actor->dead)
        destroyOrderAi = {};
    else if (!destroyOrderHasPlanted)
    {
        if (destroyOrderAi->HasPath() || !getObjectivePathAction.TrueDone())
            return;
        SpawnC4();
        destroyOrderHasPlanted = true;
        waitAfterPlantingAction.Start();
    }
    else if (waitAfterPlantingAction.TrueDone())
    {
        // His normal movement comes back only after the wait, and until then
        // CanIssuePlantExplosiveOrder() refuses a second order.
        destroyOrderAi->ReleaseDefaultMovementOverride();
        destroyOrderAi = {};
    }
}

/// He lobs it over a little arc, so that it lands where it should.
void DestroyScenario::SpawnC4() const
{
    constexpr float topArchTime = 1, speedVertical = 20;
    const Vector3 hands = destroyOrderAi->actor->CenterPosition(), goal = destroyOrderPlantPoint;
    // The damage is twice the vehicle's full health, whatever its type.
    RemoteDetonatedProjectile& charge = specOps->SpawnC4(hands, Quaternion::LookRotation(goal - hands),
                                                         2 * targetVehicle->maxHealth, destroyOrderAi->actor);
    // The arc's top is given relative to the hands, 1 above the higher end. With hands at 1 and
    // the goal at 2 that makes 2; with the goal at 0.5 it makes 1. Gravity is scaled by the
    // charge's own multiplier, so that the computed arc fits its flight.
    charge.velocity = Mortar::CalculateProjectileVelocity(
        hands, goal, std::max(hands.y, goal.y) + 1 - hands.y, topArchTime, speedVertical,
        Physics::gravity * charge.configuration.gravityMultiplier);
}
