/*
 * Carries out what a tester can ask of the player, in two ways: some deeds go through injected
 * mouse and keys and run the engine themselves, others change the battle directly and return at
 * once, leaving it to the next step to let time pass. The timed ones share a pattern: decide,
 * press or release, run one frame, and start over until the seconds are used up. Almost all reach
 * the player through ActorManager::instance, so a battle must be running. Keys pressed here stay
 * down until released, which is why the fights end by letting go.
 */
#include "Deeds.h"

#include "support/Hands.h"
#include "support/Leader.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/math/Maths.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "localisation/Texts.h"
#include "modes/haunted/Ghost.h"
#include "modes/haunted/SpiritTrack.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsScenario.h"
#include "mods/ModManager.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <algorithm>
#include <cmath>
#include <iostream>

namespace
{
/// None: there is nobody, or he can't see anybody.
Ref<Fighter> FindNearestEnemy(bool onlyInSight)
{
    // The player has to exist, though he may be dead; only the enemies are required to live.
    const Fighter& player = *ActorManager::instance->player;
    Ref<Fighter> nearest;
    float least = infinity;
    // Teams are 0 and 1, so 1 minus ours is the other. Distance is compared first, so sight is
    // tested only for enemies closer than the best so far.
    for (const Ref<Fighter> enemy : ActorManager::AliveActorsOnTeam(1 - player.team))
        if (const float distance = Distance(enemy->Position(), player.Position());
            distance < least && (!onlyInSight || ActorManager::ActorsCanSeeEachOther(player, *enemy)))
        {
            least = distance;
            nearest = enemy;
        }
    return nearest;
}
} // namespace

void Deeds::Press(const std::string& widget)
{
    KeyHands().Press(widget);
}

void Deeds::MoveMouse(const Vector2& to)
{
    // The widgets have to be in their final places before the mouse arrives among them.
    Canvas::ArrangeAll();
    // The movement is taken from where the mouse is now, so both values agree: from 100,100 to
    // 130,90 it is 30,-10.
    Input::Inject({.kind = InputEvent::Mouse, .position = to, .moved = to - Input::mousePosition});
    Engine::Run(0.02f);
}

void Deeds::Drag(const Vector2& from, const Vector2& to)
{
    constexpr int steps = 10;
    // The mouse has to be there before the button goes down, or the pull would begin elsewhere.
    MoveMouse(from);
    Input::Press(KeyCode::Mouse0);
    Engine::Run(0.05f);
    // Ten equal parts of 0.02 s each, so that whatever is pulled sees a movement and not a jump.
    // The last part is 10 / 10 and ends exactly at the goal; without the cast all earlier ones
    // would be 0.
    for (int i = 1; i <= steps; ++i)
        MoveMouse(from + (to - from) * (static_cast<float>(i) / steps));
    Input::Release(KeyCode::Mouse0);
    Engine::Run(0.05f);
}

void Deeds::JoinFight()
{
    Fighter& player = *ActorManager::instance->player;
    const Fighter *comrade = nullptr, *enemy = nullptr;
    // Goes through every pair of a comrade and an enemy. Both pointers are set together, so enemy
    // is valid whenever comrade is.
    for (const Ref<Fighter> ours : ActorManager::AliveActorsOnTeam(player.team))
        for (const Ref<Fighter> theirs : ActorManager::AliveActorsOnTeam(1 - player.team))
            if (ours->aiControlled && (!comrade || Distance(ours->Position(), theirs->Position()) <
                                                       Distance(comrade->Position(), enemy->Position())))
            {
                comrade = &*ours;
                enemy = &*theirs;
            }
    // Without a living bot on our side or without a living enemy he stays where he is.
    if (!comrade)
        return;
    const Vector3 way = enemy->Position() - comrade->Position();
    // Two metres behind the comrade as seen from the enemy, and one above: with the comrade at
    // 10,0,0 and the enemy at 50,0,0 he comes to 8,1,0 and looks along x. The height is left out
    // of the direction so that he stands upright.
    player.SpawnAt(comrade->Position() - Normalize(way) * 2 + Vector3::up,
                   Quaternion::LookRotation({way.x, 0, way.z}));
}

void Deeds::LeadOperation(float seconds)
{
    constexpr float frame = 1 / 60.0f;
    Leader leader(1);
    // Ends early when the battle is decided. The leader acts before each frame, so that the frame
    // already sees his input.
    for (float passed = 0; passed < seconds && !GameModeBase::instance->HasEnded(); passed += frame)
    {
        leader.Act();
        Engine::Run(frame);
    }
}

void Deeds::ApproachTask(float metres)
{
    // Throws std::bad_cast in any other mode.
    const auto& mode = dynamic_cast<const SpecOpsMode&>(*GameModeBase::instance);
    // Goes back from the first active task towards the attackers' start, on level ground: with the
    // task at 100,0,0, the start at 0,0,0 and 30 metres, the place is 70,0,0. There has to be an
    // active task.
    const Vector3 task = mode.activeScenarios.front()->spawn->GetTransform().GetPosition(),
                  way = task - mode.attackerSpawnPosition,
                  place = task - Normalize(Vector3{way.x, 0, way.z}) * metres;
    // The place may lie in a wall or in the air, so the closest node for infantry is preferred.
    // The distance to the task is therefore only about what was asked for.
    const NavNode node = PathfindingManager::FindClosestNode(place, PathfindingBoxType::Infantry);
    const Vector3 stand = node ? node.GetPosition() : place, look = task - stand;
    // The view is worked out from where he really stands, so he faces the task even if the node
    // lies to the side.
    PutAt(stand + Vector3::up * 0.2f, Quaternion::LookRotation({look.x, 0, look.z}).GetEuler().y);
}

void Deeds::FollowLights(float seconds)
{
    constexpr float step = 0.1f, before = 6; // seconds; metres
    for (float passed = 0; passed < seconds; passed += step)
    {
        Engine::Run(step);
        const SpiritTrack::Track* const track =
            SpiritTrack::instance ? SpiritTrack::instance->FindTrack() : nullptr;
        // There may be no track yet; the time runs on while waiting for one.
        if (!track)
            continue;
        const Ref<GameObject>& found = track->GetEncounter();
        const Vector3 next = found ? found->GetTransform().GetPosition() : track->GetNextPoint();
        Vector3 way = next - ActorManager::instance->player->Position();
        // Level, so that neither the view nor the distances below depend on slopes.
        way.y = 0;
        const float yaw = Quaternion::LookRotation(way).GetEuler().y;
        // An encounter ends the walk early: he is put six metres short of it, on the side he came
        // from, facing it.
        if (found)
            return PutAt(next - Normalize(way) * before + Vector3::up, yaw); // to look at it, or to take it
        // Within four metres of the next point he is left standing, so he isn't spawned again
        // every tenth of a second while the track has nothing further to offer.
        if (Length(way) > 4)
            PutAt(next + Vector3::up * 0.5f, yaw);
    }
}

namespace
{
/// Answers whether a shot would hit something so wide.
bool AimAt(const Vector3& place, float halfWidth)
{
    const Vector3 eye = FpsActorController::instance->fpCamera->GetTransform().GetPosition();
    // Something so wide fills about halfWidth / distance radians to each side: 0.3 at 30 metres is
    // 0.01, or 0.57 degrees. What Turn returns has to be less than that.
    return StandIn::Turn(place) < halfWidth / Distance(place, eye) * degreesPerRadian;
}

void Hold(KeyCode key, bool isDown)
{
    isDown ? Input::Press(key) : Input::Release(key);
}
} // namespace

/// From side to side, away from what it throws. It can only be hurt while it swells.
void Deeds::FightGhost(float seconds)
{
    constexpr float frame = 1 / 60.0f, halfWidth = 0.5f;
    // Roamers are passed over; an empty reference says that no other ghost is there.
    const auto findGhost = [] {
        for (const Ref<Ghost>& ghost : World::FindAll<Ghost>())
            if (!ghost->isRoamer)
                return ghost;
        return Ref<Ghost>();
    };
    const Ref<Ghost> ghost = findGhost();
    if (!ghost)
    {
        std::cout << "there is no ghost\n";
        return;
    }
    float passed = 0;
    // The reference becomes empty when the ghost is destroyed, which ends the fight before its
    // time.
    for (; passed < seconds && ghost; passed += frame)
    {
        const bool isAimed = AimAt(ghost->hitbox->GetTransform().GetPosition(), halfWidth);
        const Ref<Weapon>& held = ActorManager::instance->player->activeWeapon;
        // A round of three seconds, half of it to each side: at 2 s he goes right, at 4 s, one
        // second into the next round, left. Exactly one of the two keys is down at a time.
        const bool goesLeft = std::fmod(passed, 3.0f) < 1.5f;
        Hold(KeyCode::A, goesLeft);
        Hold(KeyCode::D, !goesLeft);
        Hold(KeyCode::Mouse0, isAimed && ghost->IsCharging());
        // Reloads with fewer than 15 rounds left, but only while the ghost can't be hurt, so that
        // no chance to fire is lost.
        Hold(KeyCode::R, held && !ghost->IsCharging() && held->ammo < 15);
        Engine::Run(frame);
    }
    // Otherwise he would go on walking and firing during the steps that follow.
    for (const KeyCode key : {KeyCode::A, KeyCode::D, KeyCode::Mouse0, KeyCode::R})
        Input::Release(key);
    std::cout << (ghost ? "the ghost is still there after " : "the ghost is beaten after ") << passed
              << " seconds\n";
}

void Deeds::Die()
{
    // The enemy needn't see him. With no enemy alive the source is an empty reference.
    ActorManager::instance->player->Damage(
        FindNearestEnemy(false), {.healthDamage = 5000, .balanceDamage = 500, .direction = Vector3::forward});
}

void Deeds::PutAt(const Vector3& place, float yaw)
{
    // The yaw is the y of the Euler angles, the same value that PrintPlace writes last.
    ActorManager::instance->player->SpawnAt(place, Quaternion::Euler({0, yaw, 0}));
}

void Deeds::Hunt(float seconds)
{
    constexpr float frame = 1 / 60.0f, halfWidth = 0.3f;
    for (float passed = 0; passed < seconds; passed += frame)
    {
        const Ref<Fighter> enemy = FindNearestEnemy(true);
        // Fires only while the aim is within the enemy's width. If nobody is in sight, AimAt isn't
        // called and the button comes up.
        Hold(KeyCode::Mouse0, enemy && AimAt(enemy->CenterPosition(), halfWidth));
        const Ref<Weapon>& held = ActorManager::instance->player->activeWeapon;
        Hold(KeyCode::R, held && held->ammo == 0);
        Engine::Run(frame);
    }
    Input::Release(KeyCode::Mouse0);
}

void Deeds::SetObjectives()
{
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Objective;
    const auto& places = ActorManager::instance->spawnPoints;
    // The label is made of two translated texts, the verb and the name of the place.
    for (const Ref<SpawnPoint>& place : places)
        ObjectiveUi::CreateObjective(Texts::GetValue("占领") + " " + Texts::GetValue(place->shortName),
                                     place->GetTransform());
    ObjectiveUi::SortEntries();
    // Comes after the sorting, so the finished one is the first in the list as shown. There has to
    // be at least one place.
    ObjectiveUi::instance->entries.front()->SetCompleted();
}

void Deeds::LetEnemiesSearch()
{
    int count = 0;
    // The count goes up only for enemies with a bot, so others don't use up one of the three.
    for (const Ref<Fighter> enemy : ActorManager::AliveActorsOnTeam(1 - ActorManager::instance->player->team))
        if (const Ref<AiActorController> bot = ActorManager::FindBot(*enemy); bot && count++ < 3)
        {
            // The old target goes first and the slow detection is set before the new one, so that
            // the bot starts making him out from the beginning.
            bot->DropTarget();
            bot->ActivateSlowTargetDetection(0.2f);
            bot->SetTarget(ActorManager::instance->player);
        }
}

void Deeds::GatherSquad(int size)
{
    const Fighter& player = *ActorManager::instance->player;
    const Ref<Squad>& squad = FpsActorController::instance->playerSquad;
    std::vector<Ref<Fighter>> comrades;
    // Those already in the squad are left out, so asking twice brings further comrades and not the
    // same ones.
    for (const Ref<Fighter> comrade : ActorManager::AliveActorsOnTeam(player.team))
        if (comrade->aiControlled && !squad->IsMember(*comrade))
            comrades.push_back(comrade);
    std::ranges::sort(comrades, {}, [&](const Ref<Fighter>& comrade) {
        return Distance(comrade->Position(), player.Position());
    });
    // Asking for five when three are left takes all three; zero or less takes none.
    for (int i = 0; i < std::min<int>(size, static_cast<int>(comrades.size())); ++i)
        comrades[i]->controller->ChangeToSquad(*squad);
}

void Deeds::Give(const std::string& weapon)
{
    // The manager's names go first; any other name is taken as a path within the catalogue.
    const Ref<WeaponEntry> named = WeaponManager::GetWeaponEntryByName(weapon),
                           entry = named ? named : Content::Get<WeaponEntry>("catalogue/" + weapon);
    // Gear goes to the third gear place and everything else to the primary one, whatever its own
    // slot is. Only the latter passes true as the last argument.
    const int place = entry->slot == WeaponSlot::Gear ? LoadoutUi::SLOT_GEAR_3 : LoadoutUi::SLOT_PRIMARY;
    ActorManager::instance->player->EquipNewWeaponEntry(entry, place, place == LoadoutUi::SLOT_PRIMARY);
}

namespace
{
Ref<Vehicle> FindNearestVehicle()
{
    const auto& vehicles = ActorManager::instance->vehicles;
    const auto nearest = std::ranges::min_element(vehicles, {}, [](const Ref<Vehicle>& vehicle) {
        return Distance(vehicle->GetTransform().GetPosition(), ActorManager::instance->player->Position());
    });
    // With no vehicles the search gives the end, which mustn't be read; callers get an empty
    // reference and do nothing.
    return nearest == vehicles.end() ? Ref<Vehicle>() : *nearest;
}
} // namespace

void Deeds::Board(int seat)
{
    Fighter& player = *ActorManager::instance->player;
    const Ref<Vehicle> vehicle = FindNearestVehicle();
    if (!vehicle)
        return;
    // He has to be out of his present seat before he takes another.
    if (player.IsSeated())
        player.LeaveSeat(false);
    // A number beyond the last seat throws instead of reading past the end.
    player.EnterSeat(vehicle->seats.at(seat), true);
}

void Deeds::WreckVehicle()
{
    if (const Ref<Vehicle> vehicle = FindNearestVehicle())
        vehicle->Die({});
}

void Deeds::Mount(const std::string& vehicle)
{
    Fighter& player = *ActorManager::instance->player;
    // The new vehicle takes over the direction he looks in, but not its slope, so it stands level.
    const Vector3 ahead = FpsActorController::instance->FacingDirection();
    const Ref<GameObject> named = ModManager::GetVehiclePrefabByName(vehicle); // mods have others
    auto& mount = Instantiate(
        named ? named->GetComponent<Vehicle>() : Content::Get<Vehicle>("vehicles/" + vehicle),
        {.position = player.Position(), .rotation = Quaternion::LookRotation({ahead.x, 0, ahead.z})});
    Engine::Run(1 / 60.0f); // it has to start before anybody gets in
    player.EnterSeat(mount.seats.at(0), true);
}

void Deeds::Steer(const Vector2& pixelsPerSecond, float seconds)
{
    constexpr float frame = 1 / 60.0f;
    for (float passed = 0; passed < seconds; passed += frame)
    {
        // Speed times the length of a frame: 600 pixels a second are 10 in each frame, and 1200
        // after two seconds.
        Input::Inject({.kind = InputEvent::Mouse, .moved = pixelsPerSecond * frame});
        Engine::Run(frame);
    }
}

void Deeds::PrintPlace()
{
    // The yaw comes from the camera, so it is where he looks. Commas without spaces let the line
    // be put behind "at:" as it is.
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    const Vector3 place = ActorManager::instance->player->Position();
    std::cout << place.x << "," << place.y << "," << place.z << "," << eye.GetRotation().GetEuler().y << "\n";
}

void Deeds::HitVehicle()
{
    // He has to sit in a vehicle, and somebody on team 1 has to be alive.
    const Ref<Seat>& seat = ActorManager::instance->player->seat;
    seat->vehicle->Damage(ActorManager::AliveActorsOnTeam(1).front(), 60);
}
