/*
 * Chooses where the player appears and which way he looks, and keeps others out of his view. Find
 * draws places from the spawn point, and LookAround rates ten directions at each by free sight,
 * small turns and open sides; the highest worth wins. LeaveRoom works on its own, moving a
 * position that lies right before the living player off to a side.
 */
#include "places/PlayerStart.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"

#include <cmath>

namespace
{
constexpr float farAway = 1000;                                     // metres
constexpr LayerMask inTheWay = Layers::solid | Layer::SightBlocker; // leaves fill a picture, too

/// How much nearer than a few metres things stand at the edges of his view.
float GetNarrowness(const Vector3& eye, const Quaternion& view)
{
    constexpr float room = 12; // metres
    float narrowness = 0;
    // A wall 4 metres away on one of these rays adds 8. The middle is left out, as the sweep in
    // LookAround measures it.
    for (const float side : {-36, -24, -12, 12, 24, 36})
        if (const auto wall = Physics::Raycast(
                {eye, view * (Quaternion::Euler({0, side, 0}) * Vector3::forward)}, room, inTheWay))
            narrowness += room - wall->distance;
    return narrowness;
}

PlayerStart LookAround(const Vector3& position, const Vector3& wayToEnemy)
{
    constexpr float farEnough = 25, crowded = 200; // metres
    constexpr Vector3 eyes{0, 1.5f, 0};
    const Quaternion straight = Quaternion::LookRotation(wayToEnemy);
    const Vector3 eye = position + eyes;
    const bool isCrowded = Physics::Check(Probe::Sphere(eye, 0.9f), Layers::solid) ||
                           Physics::Check(Probe::Sphere(position + Vector3{0, 0.9f, 0}, 0.6f), Layers::solid);
    PlayerStart best{position, straight};
    for (const float turn : {0, 20, -20, 45, -45, 75, -75, 110, -110, 180})
    {
        const Quaternion view = straight * Quaternion::Euler({0, turn, 0});
        const auto wall =
            Physics::Sweep(Probe::Sphere(eye, 0.7f), view * Vector3::forward, farEnough, inTheWay);
        // Free sight at a turn of 45 is worth 25 - 4.5 = 20.5 and beats a wall 15 metres straight
        // ahead. Uncrowded places can't fall below -90, crowded ones can't exceed -175, so a free
        // place always wins.
        const float worth = (wall ? wall->distance : farEnough) - std::abs(turn) * 0.1f -
                            GetNarrowness(eye, view) - (isCrowded ? crowded : 0);
        // On a tie the earlier and thus smaller turn stays.
        if (worth > best.worth)
            best = {position, view, worth};
    }
    return best;
}
} // namespace

PlayerStart PlayerStart::Find(SpawnPoint& point, int team)
{
    const Vector3 place = point.GetTransform().GetPosition();
    const Ref<SpawnPoint> enemy = ActorManager::ClosestSpawnPointOwnedBy(place, 1 - team);
    // Without an enemy point he looks along the world's forward axis.
    return Find(point, enemy ? enemy->GetTransform().GetPosition() : place + Vector3::forward * farAway);
}

PlayerStart PlayerStart::Find(SpawnPoint& point, const Vector3& enemy)
{
    constexpr int tries = 16;
    constexpr float good = 20; // metres
    PlayerStart best;
    // Each try asks for a new position, as they may differ. A free view turned by 45 ends the
    // search, one turned by 75 (17.5) doesn't.
    for (int i = 0; i < tries && best.worth < good; ++i)
    {
        const Vector3 position = point.GetSpawnPosition();
        if (const PlayerStart start = LookAround(position, ToGround(enemy - position));
            start.worth > best.worth)
            best = start;
    }
    return best;
}

Vector3 PlayerStart::LeaveRoom(const Vector3& position, int number)
{
    constexpr float room = 2.5f, roomAhead = 4; // metres
    constexpr Vector3 chest{0, 1, 0};
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!player || player->dead)
        return position;
    const Vector3 forward = ToGround(player->GetTransform().GetForward());
    // On level ground this circle reaches from 1.5 metres behind the player to 6.5 ahead.
    if (Distance(position, player->Position() + forward * room) >= roomAhead)
        return position;
    // The number spreads a group out: 7 gives a turn of -105 and a reach of 4.3 metres.
    const float turn = (number % 2 ? -1.0f : 1.0f) * (75 + 15 * static_cast<float>(number % 5)),
                reach = room + 0.6f * static_cast<float>(number % 4);
    // If all eight places fail, the given position is used after all.
    for (const float share : {1.0f, 0.5f}) // on a slope there is ground closer by
        for (const float side : {turn, -turn, 180 - turn, 180 + turn})
        {
            const Vector3 aside =
                player->Position() + Quaternion::Euler({0, side, 0}) * forward * (reach * share);
            // Finds ground from 4 metres above to 2 below the player's height.
            const auto ground = Physics::Raycast({aside + chest * 3, -Vector3::up}, 6, Layer::Scenery);
            // A free line from chest to chest keeps the place on his side of a wall.
            if (ground &&
                !Physics::IsBlocked(player->Position() + chest, ground->point + chest, Layers::solid))
                return ground->point;
        }
    return position;
}
