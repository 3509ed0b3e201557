#include "support/Infiltrator.h"

#include "ai/ways/CoverManager.h"
#include "ai/ways/CoverPoint.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Maths.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "modes/specops/DestroyScenario.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SabotageScenario.h"
#include "modes/specops/SpecOpsMode.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "ui/loadout/LoadoutUi.h"
#include "vehicles/flying/Helicopter.h"
#include "weapons/Destructible.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"
#include "weapons/projectiles/RemoteDetonatedProjectile.h"

#include <algorithm>

namespace
{
constexpr float safety = 30; // metres from what is about to explode
} // namespace

void Infiltrator::Pack()
{
    constexpr const char *rifle = "PATRIOT TAC", *charges = "C4炸药包", *launcher = "RPG-7AT火箭筒";
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_PRIMARY, WeaponManager::GetWeaponEntryByName(rifle, {}));
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_1, WeaponManager::GetWeaponEntryByName(charges, {}));
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_2,
                                    WeaponManager::GetWeaponEntryByName(launcher, {}));
}

void Infiltrator::Act()
{
    ++frames;
    const auto& mode = dynamic_cast<const SpecOpsMode&>(*GameModeBase::instance);
    if (frames == 1)
        hidingPlace = mode.attackerSpawnPosition;
    const Ref<Fighter>& player = ActorManager::instance->player;
    for (const KeyCode key : {KeyCode::S, KeyCode::A, KeyCode::D})
        Set(key, false);
    if (LoadoutUi::IsOpen())
        FpsActorController::instance->CloseLoadout();
    Set(KeyCode::Space, mode.isArrivalShown && frames % 20 < 5); // he has seen that film
    if (!player || player->dead || player->fallenOver || !mode.gameIsRunning)
        return Set(KeyCode::W, false);
    sight = isHiding ? 400 : CurrentBattle::GameParameters().nightMode ? 70 : 110; // whoever fires at him
    pullsTrigger = usesHands = false;
    Decide(mode, *player);
}

void Infiltrator::Decide(const SpecOpsMode& mode, const Fighter& player)
{
    constexpr float closeBy = 15; // metres; whoever is farther away has less of him to aim at
    const Ref<Fighter> enemy = FindEnemy(player);
    Set(KeyCode::C, enemy && Distance(enemy->Position(), player.Position()) > closeBy);
    const Vector3 before = goal;
    goal = player.Position(); // he stays where he is while he fires
    if (player.IsSeated() || Hide(player) || FightVehicle(player) || Fight(player) || Heal())
        return;
    goal = before;
    Work(mode, player);
    Set(KeyCode::Mouse0, pullsTrigger);
    Set(KeyCode::F, usesHands);
    const Ref<Weapon>& held = player.activeWeapon;
    Set(KeyCode::R,
        held && held->ammo < held->configuration.ammo / 2 && frames % 40 < 10); // while it is quiet
}

/// Whoever is hurt goes where nobody sees him, until he is well again.
bool Infiltrator::Hide(const Fighter& player)
{
    constexpr float hurt = 0.6f, well = 0.95f;
    isHiding = player.health < player.maxHealth * (isHiding ? well : hurt);
    const Ref<Fighter> enemy = isHiding ? FindEnemy(player) : Ref<Fighter>();
    if (!isHiding || (enemy && Distance(enemy->Position(), player.Position()) < 15))
        return false;
    Set(KeyCode::Mouse0, false);
    Set(KeyCode::Mouse1, false);
    if (enemy)
    {
        const Ref<CoverPoint> cover =
            CoverManager::GetCoverPositionAgainstTarget(player.Position(), enemy->Position());
        if (!cover)
            return false; // then he'd better fire back
        hidingPlace = cover->GetTransform().GetPosition();
    }
    const bool isThere = Length(ToGround(hidingPlace - player.Position())) < 1.5f;
    Set(KeyCode::C, isThere); // most cover is low
    if (isThere && enemy)
        return false;
    Approach(hidingPlace, player);
    return true;
}

/// Where bullets do nothing, a rocket does.
bool Infiltrator::FightVehicle(const Fighter& player)
{
    constexpr int slot = LoadoutUi::SLOT_GEAR_2;
    constexpr float halfWidth = 0.8f, flight = 1 / 130.0f; // metres; seconds a metre
    const Ref<Fighter> enemy = FindEnemy(player);
    if (!enemy || !enemy->IsSeated() || !player.weapons[slot] || !player.weapons[slot]->HasAnyAmmo() ||
        enemy->seat->vehicle->IsDamagedByRating(ArmorRating::SmallArms))
        return false;
    const Vehicle& vehicle = *enemy->seat->vehicle;
    const float distance = Distance(vehicle.GetTransform().GetPosition(), player.Position());
    const float left = Turn(vehicle.GetTransform().GetPosition() + Vector3{0, 1, 0} +
                            enemy->Velocity() * (distance * flight));
    TakeWeapon(slot, player);
    const bool isHeld = IsHolding(slot, player);
    Set(KeyCode::W, false);
    Set(KeyCode::Mouse1, isHeld);
    Set(KeyCode::Mouse0, isHeld && frames % 20 < 5 && left < halfWidth / distance * degreesPerRadian);
    return true;
}

void Infiltrator::Work(const SpecOpsMode& mode, const Fighter& player)
{
    if (mode.exfil && mode.exfil->helicopter)
        return Board(mode, player);

    Ref<SpecOpsObjective> next;
    for (const Ref<SpecOpsObjective>& task : mode.shownObjectives)
        if (task->IsOpen() && (!next || Distance(task->GetTarget(), player.Position()) <
                                            Distance(next->GetTarget(), player.Position())))
            next = task;
    if (!next)
        return Approach(player.Position(), player);
    if (const auto* const destroy = dynamic_cast<const DestroyScenario*>(&*next))
        return PlantCharge(*destroy, player);
    if (const auto* const sabotage = dynamic_cast<const SabotageScenario*>(&*next))
        return BlowUp(*sabotage, player);
    Approach(next->GetPlaceToAct(), player);
}

void Infiltrator::StayAway(const Vector3& danger, const Fighter& player)
{
    const Vector3 apart = ToGround(player.Position() - danger);
    Approach(danger + Normalize(apart) * safety, player);
}

void Infiltrator::PlantCharge(const DestroyScenario& task, const Fighter& player)
{
    const Vector3 hull = task.GetTarget();
    if (!task.specOps->C4IsReady())
        return StayAway(hull, player);
    constexpr float armsLength = 5;
    Approach(hull, player);
    if (Length(ToGround(hull - player.Position())) < armsLength)
    {
        Turn(hull);
        usesHands = frames % 20 < 5;
    }
}

/// A charge against the nearest stack, then back, then the button.
void Infiltrator::BlowUp(const SabotageScenario& task, const Fighter& player)
{
    constexpr float throwingRange = 4, almostThere = 3;
    constexpr int slot = LoadoutUi::SLOT_GEAR_1;
    const auto isLeft = [&](int gear) { return player.weapons[gear] && player.weapons[gear]->HasAnyAmmo(); };
    const Ref<RemoteDetonatedProjectile> charge = World::Find<RemoteDetonatedProjectile>();
    const Vector3 stack =
        charge ? charge->GetTransform().GetPosition() : task.GetPlaceToAct() + Vector3{0, 0.7f, 0};
    const float distance = Length(ToGround(stack - player.Position()));
    if (!charge && !isLeft(slot) && isLeft(LoadoutUi::SLOT_GEAR_2))
        return FireRocket(stack, player);
    const bool isStuck = distance < 2 * throwingRange && Length(player.Velocity()) < 0.1f;
    const bool isReady = charge ? distance > safety - almostThere : distance < throwingRange || isStuck;
    Set(KeyCode::Mouse1, charge && isReady);
    if (!isReady)
        return charge ? StayAway(stack, player) : Approach(stack, player);
    Set(KeyCode::W, false);
    Set(KeyCode::LeftShift, false);
    TakeWeapon(slot, player);
    const bool isAimed = Turn(stack) < 5, isHeld = IsHolding(slot, player);
    pullsTrigger = isAimed && isHeld && frames % 40 < 10;
    Set(KeyCode::R, isHeld && !charge && player.activeWeapon->ammo == 0 && frames % 40 < 10);
}

/// Without charges a rocket has to do, from where it doesn't harm him.
void Infiltrator::FireRocket(const Vector3& goal, const Fighter& player)
{
    constexpr float nearest = 14, farthest = 35;
    constexpr int slot = LoadoutUi::SLOT_GEAR_2;
    const Vector3 eye = FpsActorController::instance->fpCamera->GetTransform().GetPosition();
    const float distance = Distance(goal, eye);
    if (distance < nearest)
        return StayAway(goal, player);
    if (distance > farthest || Physics::IsBlocked(eye, goal - Normalize(goal - eye) * 2, Layers::opaque))
        return Approach(goal, player);
    Set(KeyCode::W, false);
    Set(KeyCode::LeftShift, false);
    TakeWeapon(slot, player);
    pullsTrigger = Turn(goal) < 1 && IsHolding(slot, player) && frames % 40 < 10;
}

void Infiltrator::Approach(const Vector3& place, const Fighter& player)
{
    GoTo(place);
    Walk(player);
}

void Infiltrator::Board(const SpecOpsMode& mode, const Fighter& player)
{
    constexpr float reach = 3.5f;
    if (!mode.exfil->HasLanded())
        return StayAway(mode.exfil->landingPosition, player);
    Ref<Seat> free;
    const auto distanceTo = [&](const Seat& seat) {
        return Distance(seat.GetTransform().GetPosition(), player.Position());
    };
    for (const Ref<Seat>& seat : mode.exfil->helicopter->seats)
        if (!seat->IsOccupied() && (!free || distanceTo(*seat) < distanceTo(*free)))
            free = seat;
    if (!free)
        return;
    const Transform& place = free->GetTransform(); // reached from where one would get out
    Approach(place.GetPosition() + place.TransformVector(free->exitOffset), player);
    if (distanceTo(*free) < reach)
    {
        Turn(place.GetPosition() + Vector3{0, 0.6f, 0});
        usesHands = frames % 20 < 5;
    }
}
