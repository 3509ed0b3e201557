/*
 * Plays a special operation for the player by setting keys and turning his view, one decision for
 * each call of Act. Decide tries to survive first, then to fight and to load, and only a frame
 * that none of these claims goes to Work, which heads for the helicopter or an open objective. The
 * methods below Work ask for the trigger and the use key through two flags, which Decide turns
 * into keys at the end. The count of frames times the repeated key presses, so Act belongs in each
 * frame.
 */
#include "support/Infiltrator.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/math/Maths.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "modes/specops/DestroyScenario.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SabotageScenario.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "ui/loadout/LoadoutUi.h"
#include "vehicles/flying/Helicopter.h"
#include "weapons/Destructible.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <algorithm>

namespace
{
constexpr float safety = 30;    // metres from what is about to explode
constexpr float enough = 0.5f;  // of a magazine, so that he doesn't load after each shot
constexpr float recovers = 100; // whoever has less health gets well by himself, if nobody hits him
} // namespace

void Infiltrator::Pack()
{
    // The slots matter to the rest: BlowUp fires from the primary one and FightVehicle looks for
    // the launcher in the second gear slot.
    constexpr const char *rifle = "PATRIOT TAC", *ammunition = "弹药箱", *launcher = "RPG-7AT火箭筒";
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_PRIMARY, WeaponManager::GetWeaponEntryByName(rifle, {}));
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_1,
                                    WeaponManager::GetWeaponEntryByName(ammunition, {}));
    LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_2,
                                    WeaponManager::GetWeaponEntryByName(launcher, {}));
}

void Infiltrator::Act()
{
    ++frames;
    // The cast throws in any other mode, whose objectives he wouldn't know.
    const auto& mode = dynamic_cast<const SpecOpsMode&>(*GameModeBase::instance);
    // Until a shelter has been found, he hides where he came from.
    if (frames == 1)
        hidingPlace = mode.attackerSpawnPosition;
    const Ref<Fighter>& player = ActorManager::instance->player;
    // These are let go each time, so whoever wants one of them has to ask for it again in the same
    // frame.
    for (const KeyCode key : {KeyCode::S, KeyCode::A, KeyCode::D})
        Set(key, false);
    if (LoadoutUi::IsOpen())
        FpsActorController::instance->CloseLoadout();
    // Down for 5 frames of 20, which makes new presses instead of one long one.
    Set(KeyCode::Space, mode.isArrivalShown && frames % 20 < 5); // he has seen that film
    if (!player || player->dead || player->fallenOver || !mode.gameIsRunning)
        return Set(KeyCode::W, false);
    // The wound is asked about before the night, so a hurt man sees 400 metres far in the dark
    // too, not 70.
    sight = player->health < recovers                   ? 400 // whoever fires at him
            : CurrentBattle::GameParameters().nightMode ? 70
                                                        : 110;
    // A wish lasts for one frame; without this he would go on firing after the method that asked
    // for it is no longer called.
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
    // The order is the order of importance, as the first that returns true ends the decision. In a
    // seat there is nothing left to do.
    if (player.IsSeated() || Hide(player) || FightVehicle(player) || Fight(player) || UseBags() ||
        Load(player, enough))
        return;
    // Nobody claimed the frame, so the goal from before the checks holds again.
    goal = before;
    Work(mode, player);
    Set(KeyCode::Mouse0, pullsTrigger);
    Set(KeyCode::F, usesHands);
}

std::vector<Vector3> Infiltrator::FindWatchers(const Fighter& player)
{
    constexpr float farthest = 200; // metres
    std::vector<Vector3> eyes;
    // Teams are 0 and 1, so the other one is 1 less his own. The distance is compared first, which
    // spares the look between soldiers who are too far apart.
    for (const Ref<Fighter> enemy : ActorManager::AliveActorsOnTeam(1 - player.team))
        if (Distance(enemy->Position(), player.Position()) < farthest &&
            ActorManager::ActorsCanSeeEachOther(player, *enemy))
            eyes.push_back(enemy->Position() + Vector3{0, 1.5f, 0});
    return eyes;
}

/// Whoever is hurt goes where nobody sees him, and comes to himself there. So does who has to load.
bool Infiltrator::Hide(const Fighter& player)
{
    constexpr float closeBy = 15; // metres
    const Ref<Weapon>& held = player.activeWeapon;
    const bool mustLoad = held && player.activeWeaponSlot < guns && held->ammo == 0 && held->HasSpareAmmo();
    const Ref<Fighter> enemy = FindEnemy(player);
    // Neither a wound nor an empty magazine makes him hide from somebody within 15 metres; he goes
    // on to fight.
    if ((player.health >= recovers && !mustLoad) ||
        (enemy && Distance(enemy->Position(), player.Position()) < closeBy))
        return false;
    // Hiding claims the frame, so Decide won't let go of the trigger for him.
    Set(KeyCode::Mouse0, false);
    Set(KeyCode::Mouse1, false);
    // A search looks at up to 72 places for each watcher, so it is made in one frame of 30 and its
    // result serves until the next.
    if (const std::vector<Vector3> watchers = FindWatchers(player); !watchers.empty() && frames % 30 == 0)
        hidingPlace = FindShelter(player.Position(), watchers);
    const bool isThere = Length(ToGround(hidingPlace - player.Position())) < 1.5f;
    Set(KeyCode::C, isThere); // most cover is low
    // Where he can't hide any better he fights, already crouching.
    if (isThere && enemy)
        return false;
    Approach(hidingPlace, player);
    // A bag goes before loading, and both wait until he is there.
    if (isThere && !UseBags())
        Load(player, enough);
    return true;
}

/// The nearest place that the fewest of them see.
Vector3 Infiltrator::FindShelter(const Vector3& from, const std::vector<Vector3>& watchers)
{
    constexpr Vector3 ducked{0, 0.8f, 0};
    Vector3 best = from;
    // One more than can see him, so that the first place found is taken even if all of them see
    // it. Without any place he stays where he is.
    std::ptrdiff_t fewest = std::ssize(watchers) + 1;
    for (const float reach : {0, 4, 8, 13, 19, 26})
        for (float turn = 0; turn < 360; turn += 30)
        {
            const Vector3 wish = from + Quaternion::Euler({0, turn, 0}) * Vector3{0, 0, reach};
            const NavNode node = PathfindingManager::FindClosestNode(wish, PathfindingBoxType::Infantry);
            if (!node)
                continue;
            // The wish may be somewhere nobody can stand, so the nearest point of the walkable
            // ground there takes its place.
            const Vector3 place = ClosestPoint(node.GetCorners(), wish);
            const auto seen = std::ranges::count_if(watchers, [&](const Vector3& eye) {
                // Measured at the height of a crouching man, as Hide makes him crouch once he is
                // there.
                return !Physics::IsBlocked(eye, place + ducked, Layers::opaque);
            });
            // Only fewer eyes replace a place, and the circles grow, so the nearer circle wins
            // between equals: seen by one at 4 metres beats seen by one at 19.
            if (seen < fewest)
            {
                fewest = seen;
                best = place;
            }
        }
    return best;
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
    // He aims ahead of it: over 65 metres the rocket needs half a second, in which a vehicle at 10
    // metres a second gets 5 metres further.
    const float left = Turn(vehicle.GetTransform().GetPosition() + Vector3{0, 1, 0} +
                            enemy->Velocity() * (distance * flight));
    TakeWeapon(slot, player);
    const bool isHeld = IsHolding(slot, player);
    Set(KeyCode::W, false);
    Set(KeyCode::Mouse1, isHeld);
    // The angle that may be left shrinks with distance: 0.8 metres at a distance of 40 are about
    // 1.1 degrees.
    Set(KeyCode::Mouse0, isHeld && frames % 20 < 5 && left < halfWidth / distance * degreesPerRadian);
    Set(KeyCode::R, isHeld && player.activeWeapon->ammo == 0 && frames % 40 < 10);
    return true;
}

void Infiltrator::Work(const SpecOpsMode& mode, const Fighter& player)
{
    // The helicopter goes before any objective that may still be open.
    if (mode.exfil && mode.exfil->helicopter)
        return Board(mode, player);

    constexpr float swim = 2000; // metres; he'd rather do anything else before
    const auto getEffort = [&](const SpecOpsObjective& task) {
        const auto* const patrol = dynamic_cast<const SpecOpsPatrol*>(&task);
        // A patrol by boat 50 metres away counts as 2050, so a task on land at 1900 comes first.
        return Distance(task.GetTarget(), player.Position()) +
               (patrol && patrol->type == PathfindingBoxType::Boat ? swim : 0);
    };
    Ref<SpecOpsObjective> next;
    for (const Ref<SpecOpsObjective>& task : mode.shownObjectives)
        if (task->IsOpen() && (!next || getEffort(*task) < getEffort(*next)))
            next = task;
    if (!next)
        return Approach(player.Position(), player);
    if (const auto* const destroy = dynamic_cast<const DestroyScenario*>(&*next))
        return PlantCharge(*destroy, player);
    if (const auto* const sabotage = dynamic_cast<const SabotageScenario*>(&*next))
        return BlowUp(*sabotage, player);
    // The other objectives only need him to go there; enemies on the way are dealt with in Decide.
    Approach(next->GetPlaceToAct(), player);
}

void Infiltrator::StayAway(const Vector3& danger, const Fighter& player)
{
    const Vector3 apart = ToGround(player.Position() - danger);
    // The goal lies on a circle around the danger, on his side of it: from 10 metres east he goes
    // to 30 metres east, and from 50 he comes back to 30.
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
        // Decide makes the use key of it, in short presses, and only within arm's length of the
        // hull.
        usesHands = frames % 20 < 5;
    }
}

/// With a magazine for each stack, from where it doesn't harm him.
void Infiltrator::BlowUp(const SabotageScenario& task, const Fighter& player)
{
    constexpr float nearest = 11, farthest = 70, halfWidth = 0.5f; // metres
    constexpr Vector3 heart{0, 0.6f, 0};
    const Vector3 eye = FpsActorController::instance->fpCamera->GetTransform().GetPosition();
    const auto seen = std::ranges::find_if(task.targets, [&](const Ref<Destructible>& target) {
        const Vector3 way = target->GetTransform().GetPosition() + heart - eye;
        // The ray has to meet the stack itself first, so one behind a wall or behind another stack
        // doesn't count, nor does one beyond 70 metres.
        const auto hit = Physics::Raycast({eye, Normalize(way)}, farthest, Layers::lifeless);
        return hit && &hit->collider->GetGameObject() == &target->GetGameObject();
    });
    if (seen == task.targets.end())
        return Approach(task.GetPlaceToAct(), player);
    const Vector3 stack = (*seen)->GetTransform().GetPosition() + heart;
    // Asked before anything is aimed, so that he steps back first and fires later.
    if (Distance(stack, eye) < nearest)
        return StayAway(stack, player);
    // He may still be running from the way here, and this branch doesn't walk.
    for (const KeyCode key : {KeyCode::W, KeyCode::LeftShift})
        Set(key, false);
    Set(KeyCode::Mouse1, true);
    TakeWeapon(LoadoutUi::SLOT_PRIMARY, player);
    // Turn stands first because it also moves the view: he goes on aiming while the rifle is still
    // being drawn. At 50 metres, half a metre allows about 0.6 degrees.
    pullsTrigger = Turn(stack) < halfWidth / Distance(stack, eye) * degreesPerRadian &&
                   IsHolding(LoadoutUi::SLOT_PRIMARY, player) && frames % 16 < 8;
}

void Infiltrator::Approach(const Vector3& place, const Fighter& player)
{
    GoTo(place);
    Walk(player);
}

void Infiltrator::Board(const SpecOpsMode& mode, const Fighter& player)
{
    constexpr float reach = 3.5f;
    // Until it has landed he waits 30 metres from the landing place.
    if (!mode.exfil->HasLanded())
        return StayAway(mode.exfil->landingPosition, player);
    Ref<Seat> free;
    const auto distanceTo = [&](const Seat& seat) {
        return Distance(seat.GetTransform().GetPosition(), player.Position());
    };
    // Chosen anew each time, so a seat that somebody else takes is replaced by the next nearest.
    for (const Ref<Seat>& seat : mode.exfil->helicopter->seats)
        if (!seat->IsOccupied() && (!free || distanceTo(*seat) < distanceTo(*free)))
            free = seat;
    if (!free)
        return;
    const Transform& place = free->GetTransform(); // reached from where one would get out
    // The offset belongs to the seat and turns with it, so it is brought into the world before it
    // is added.
    Approach(place.GetPosition() + place.TransformVector(free->exitOffset), player);
    // Measured to the seat itself, not to the place beside it where he is heading.
    if (distanceTo(*free) < reach)
    {
        Turn(place.GetPosition() + Vector3{0, 0.6f, 0});
        usesHands = frames % 20 < 5;
    }
}
