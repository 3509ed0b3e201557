/*
 * Plays the player's part through mouse and key input, with one decision a frame. Act tries Fight
 * first; if that finds nobody to fight, he uses a bag, or else loads his guns while he walks
 * towards the goal. Key taps are cut out of the frame counter, so Act has to run each frame for
 * keys to go down and come up again. The target, the error of his aim and the rest of the way are
 * carried from frame to frame.
 */
#include "support/StandIn.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/input/Input.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/PathSearch.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <cmath>

// The keys are held in Input and not here, so they would stay down after he is gone.
StandIn::~StandIn()
{
    for (const KeyCode key : Input::GetKeyCodes())
        if (Input::GetKey(key))
            Input::Release(key);
}

void StandIn::Set(KeyCode key, bool isDown)
{
    // Input hears of changes only, so callers can say in each frame how a key should be.
    if (Input::GetKey(key) != isDown)
        isDown ? Input::Press(key) : Input::Release(key);
}

Ref<Fighter> StandIn::FindEnemy(const Fighter& player) const
{
    constexpr float heard = 6; // metres within which he need not see them
    constexpr float urgent = 0.4f;
    Ref<Fighter> worst;
    float least = infinity;
    for (const Ref<Fighter> enemy : ActorManager::AliveActorsOnTeam(1 - player.team))
    {
        // A gunner 50 metres away counts as 20 and so comes before a soldier on foot at 25. The
        // limit of sight still goes by the true distance.
        const float distance = Distance(enemy->Position(), player.Position()),
                    threat = distance * (enemy->IsSeated() && enemy->seat->HasActiveWeapon() ? urgent : 1);
        if (distance < sight && threat < least &&
            (distance < heard || ActorManager::ActorsCanSeeEachOther(player, *enemy)))
        {
            worst = enemy;
            least = threat;
        }
    }
    return worst;
}

void StandIn::Act()
{
    ++frames;
    const Ref<Fighter>& player = ActorManager::instance->player;
    const bool canAct = player && !player->dead && !player->fallenOver;
    if (player && player->fallenOver && player->Velocity().y < -5)
        Set(KeyCode::Space, frames % 10 < 5); // for the parachute
    if (canAct && Fight(*player))
        return;
    // Dodge may have left these down, and Walk steers with W alone.
    for (const KeyCode key : {KeyCode::S, KeyCode::A, KeyCode::D})
        Set(key, false);
    if (canAct && UseBags())
        return Set(KeyCode::W, false);
    // Has to come after UseBags, which works this button itself.
    Set(KeyCode::Mouse0, false);
    if (canAct)
    {
        // With a share of 1 any gun that isn't full gets loaded, and Walk goes on in the same
        // frame.
        Load(*player, 1);
        Walk(*player);
    }
    else
        Set(KeyCode::W, false);
}

/// His chest, or his head while he fires over something.
Vector3 StandIn::GetWeakSpot(const Fighter& enemy)
{
    const Vector3 eye = FpsActorController::instance->fpCamera->GetTransform().GetPosition(),
                  chest = enemy.CenterPosition();
    float jitter;
    return Physics::IsBlocked(eye, chest, Layers::opaque)
               ? ActorManager::GetEyeOrigin(enemy.Position(), enemy.stance, jitter)
               : chest;
}

bool StandIn::Notices(const Ref<Fighter>& enemy)
{
    constexpr float slowest = 42, tooClose = 8; // frames; metres
    // Another target starts the count anew. With a skill of 0.5 he needs 21 frames, with 1 none at
    // all.
    seenFor = enemy == target ? seenFor + 1 : 0;
    target = enemy;
    return enemy && (seenFor >= slowest * clumsiness ||
                     Distance(enemy->Position(), ActorManager::instance->player->Position()) < tooClose);
}

Vector3 StandIn::Tremble(float distance)
{
    constexpr float widest = 0.07f, haste = 0.1f; // metres for each metre; a share
    if (clumsiness > 0 && frames % 20 == 0)
        nextError = Random::InsideUnitSphere() * widest * clumsiness;
    // The error creeps towards the next one by a tenth in each call, so his aim drifts instead of
    // jumping. A clumsiness of 0.5 allows 0.035 for each metre, which is 1.4 metres at a distance
    // of 40.
    error = Lerp(error, nextError, haste);
    return error * distance;
}

bool StandIn::Fight(const Fighter& player)
{
    constexpr float halfWidth = 0.3f, far = 35; // metres
    const Ref<Fighter> enemy = FindEnemy(player);
    const float distance = enemy ? Distance(enemy->Position(), player.Position()) : 0;
    // Decided before he notices anyone, so he can take aim in the meantime. Without an enemy the
    // distance is 0 and the button comes up.
    Set(KeyCode::Mouse1, distance > hipRange);
    if (!Notices(enemy))
        return false;
    // He aims ahead by the time of flight at 700 metres a second: over 70 metres that is 0.1
    // seconds, or half a metre for somebody who runs 5 metres a second.
    const float flight = distance / 700,
                left = Turn(GetWeakSpot(*enemy) + enemy->Velocity() * flight + Tremble(distance));
    const bool isCalm = distance < far || frames % 16 < 3; // far away single shots hit, bursts don't
    // The angle allowed shrinks with the distance: 0.3 metres are 1.7 degrees at 10 metres and 0.5
    // at 35. Hold is called even when he shouldn't fire, as it also changes guns and reloads.
    Hold(player, isCalm && left < halfWidth / distance * degreesPerRadian && HasClearShot(player, distance));
    Set(KeyCode::LeftShift, false);
    Dodge(player);
    return true;
}

bool StandIn::HasClearShot(const Fighter& player, float distance)
{
    constexpr float width = 0.8f; // metres
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    return std::ranges::none_of(ActorManager::AliveActorsOnTeam(player.team),
                                [&](const Ref<Fighter> comrade) {
                                    // Taking away the part that runs along his view leaves the
                                    // comrade's distance from the line of fire. Those behind him
                                    // or beyond the enemy don't count.
                                    const Vector3 way = comrade->CenterPosition() - eye.GetPosition();
                                    const float along = Dot(way, eye.GetForward());
                                    return along > 0 && along < distance && &*comrade != &player &&
                                           Length(way - eye.GetForward() * along) < width;
                                });
}

/// Away from all who are near, but not from where he is needed.
void StandIn::Dodge(const Fighter& player) const
{
    constexpr float near = 14, home = 20, slight = 0.35f; // metres; a share
    Vector3 way = ToGround(goal - player.Position()) / home;
    // Times its own length, the pull grows with the square: 10 metres from the goal it is 0.25,
    // too little for a key, and at 20 it is 1. An enemy 7 metres away pushes with 1, and several
    // add up. This is a local variable, not the member that Walk follows.
    way = way * Length(way);
    for (const Ref<Fighter> enemy : ActorManager::AliveActorsOnTeam(1 - player.team))
        if (const Vector3 apart = ToGround(player.Position() - enemy->Position()); Length(apart) < near)
            way = way + Normalize(apart) * (1 - Length(apart) / near) * 2;
    // The keys move him relative to his view, so the wish is turned into the camera's axes first.
    const Vector3 wish =
        FpsActorController::instance->fpCamera->GetTransform().InverseTransformDirection(way);
    Set(KeyCode::W, wish.z > slight);
    Set(KeyCode::S, wish.z < -slight);
    Set(KeyCode::D, wish.x > slight);
    Set(KeyCode::A, wish.x < -slight);
}

/// With what he has brought, as soon as nobody is in sight.
bool StandIn::UseBags() const
{
    constexpr int pause = 1200, moment = 150; // frames: one bag of ammunition has to do for a while
    const Actor& player = *Ref<Actor>(ActorManager::instance->player);
    // FindEnemy also answers with an enemy whom Notices still holds back, so the bags stay away
    // then too.
    if (FindEnemy(player))
        return false;
    return (player.hasMedipack && player.health < player.maxHealth * 0.6f &&
            UseBag(player.medipackSlot, player)) ||
           (player.hasAmmoBox && player.needsResupply && frames % pause < moment &&
            UseBag(player.ammoBoxSlot, player));
}

bool StandIn::UseBag(int slot, const Fighter& player) const
{
    if (!player.weapons[slot] || !player.weapons[slot]->HasAnyAmmo())
        return false;
    TakeWeapon(slot, player);
    Set(KeyCode::Mouse0, IsHolding(slot, player) && frames % 30 < 10);
    return true;
}

bool StandIn::IsHolding(int slot, const Fighter& player)
{
    // Without the first test, empty hands would count as holding an empty slot.
    return player.activeWeapon && player.activeWeapon == player.weapons[slot];
}

void StandIn::TakeWeapon(int slot, const Fighter& player) const
{
    // Relies on the number keys following each other: slot 2 is Alpha3.
    const auto key = static_cast<KeyCode>(static_cast<int>(KeyCode::Alpha1) + slot);
    Set(key, !IsHolding(slot, player) && frames % 20 < 5);
}

/// Guns that hold less than such a share, while it is quiet.
bool StandIn::Load(const Fighter& player, float share) const
{
    if (FindEnemy(player))
        return false;
    for (int slot = 0; slot < guns; ++slot)
        if (const Ref<Weapon>& gun = player.weapons[slot];
            gun && static_cast<float>(gun->ammo) < static_cast<float>(gun->configuration.ammo) * share &&
            gun->HasSpareAmmo())
        {
            TakeWeapon(slot, player);
            Set(KeyCode::R, IsHolding(slot, player) && frames % 40 < 10);
            return true;
        }
    return false;
}

/// Single shots need a new pull each time. Whoever has fired all takes his other gun, and loads when both are
/// empty; grenades stay in the bag.
void StandIn::Hold(const Fighter& player, bool fires) const
{
    constexpr int none = -1;
    int best = none, loaded = none;
    // Counting down lets the lowest slot win. A gun with rounds in it goes before one that must be
    // loaded first, and a melee weapon is left for when neither gun has ammunition.
    for (int slot = static_cast<int>(player.weapons.size()) - 1; slot >= 0; --slot)
        if (const Ref<Weapon>& weapon = player.weapons[slot];
            weapon && (slot < guns ? weapon->HasAnyAmmo() : weapon->IsMeleeWeapon()))
        {
            best = slot;
            if (slot < guns && weapon->ammo > 0)
                loaded = slot;
        }
    if (loaded != none)
        best = loaded;
    if (best != none)
        TakeWeapon(best, player);
    const Ref<Weapon>& held = player.activeWeapon;
    const bool isHeld = best != none && IsHolding(best, player),
               holdsDown = isHeld && held->configuration.auto_ && !held->IsMeleeWeapon();
    // An automatic gun keeps the button down; anything else lets go in every fourth frame, so that
    // the next pull counts as a new one.
    Set(KeyCode::Mouse0, isHeld && fires && (holdsDown || frames % 4 != 0));
    Set(KeyCode::R, held && held->ammo == 0 && frames % 20 < 10);
}

float StandIn::Turn(const Vector3& towards)
{
    constexpr float pixels = 18; // a degree
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    const Vector3 wanted = Quaternion::LookRotation(towards - eye.GetPosition()).GetEuler(),
                  now = eye.GetRotation().GetEuler();
    // The shorter way round: from 350 to 10 degrees is 20, not -340.
    const float right = DeltaAngle(now.y, wanted.y), down = DeltaAngle(now.x, wanted.x);
    Input::Inject(
        {.kind = InputEvent::Mouse,
         .moved = {std::clamp(right, -20.0f, 20.0f) * pixels, std::clamp(-down, -20.0f, 20.0f) * pixels}});
    // Measured before this movement takes effect. One call turns by 20 degrees at most on each
    // axis, so a turn of 90 takes five.
    return std::hypot(right, down);
}

void StandIn::FindWay(const Vector3& from)
{
    wayEnd = goal;
    way.clear();
    PathRequest request{.from = from, .to = goal};
    request.limits.graphs = PathfindingManager::GetGraphMask(PathfindingBoxType::Infantry);
    way = PathSearch(Navigation::GetWorld()).Find(request).points;
    // Turned round so that Walk can drop each point it reaches from the end. If no way was found,
    // the list is empty and Walk heads straight for the goal.
    std::ranges::reverse(way);
    nearest = infinity;
}

void StandIn::Walk(const Fighter& player)
{
    constexpr float arrived = 0.7f, reached = 1; // metres
    const Vector3 place = player.Position();
    const auto distanceTo = [&](const Vector3& point) { return Length(ToGround(point - place)); };
    const bool isThere = distanceTo(goal) < arrived;
    Set(KeyCode::W, !isThere);
    Set(KeyCode::LeftShift, !isThere);
    if (isThere)
        return;
    if (way.empty() || Distance(wayEnd, goal) > 1 || stuck > 120)
    {
        stuck = 0;
        FindWay(place);
    }
    // The last point stays in the list, since an empty one would set off a new search in the next
    // frame.
    while (way.size() > 1 && distanceTo(way.back()) < reached)
    {
        way.pop_back();
        // The old value belongs to the point just reached; kept, it would make the way to the next
        // one look like standing still.
        nearest = infinity;
    }
    const bool isLastStep = way.empty() || distanceTo(way.back()) < reached; // the ways end before things
    const Vector3 next = isLastStep ? goal : way.back();
    stuck = distanceTo(next) < nearest ? 0 : stuck + 1;
    nearest = std::min(nearest, distanceTo(next));
    Turn({next.x, FpsActorController::instance->fpCamera->GetTransform().GetPosition().y, next.z});
    // After 40 frames without coming nearer he tries to jump, again and again; after 120 he looks
    // for a new way.
    Set(KeyCode::Space, stuck > 40 && stuck % 20 < 5);
}
