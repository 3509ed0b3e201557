#include "chance/Walls.h"

#include "chance/Gambler.h"
#include "support/PlaysOn.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/Engine.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

namespace
{
bool IsFilled(const Vector3& feet, float height, float radius, LayerMask mask)
{
    return Physics::Check(
        Probe::Capsule(feet + Vector3{0, radius + 0.02f, 0}, feet + Vector3{0, height - radius, 0}, radius),
        mask);
}

int CountFaces(Vector3 from, const Vector3& to)
{
    int count = 0;
    for (; count < 60; ++count)
        if (const auto face = Physics::Linecast(from, to, Layer::Scenery))
            from = face->point + Normalize(to - from) * 0.002f;
        else
            break;
    return count;
}

/// Rays meet only outer faces. Whoever is in a solid thing meets fewer on the way out than on the way back.
bool IsInside(const Vector3& place)
{
    for (const Vector3& way : {Vector3{3, 100, 5}, {-7, 100, -4}, {1, 100, -9}}) // some meshes have gaps
        if (CountFaces(place, place + way) >= CountFaces(place + way, place))
            return false;
    return true;
}

/// On the floors above and below any thing, or beside it.
std::vector<Vector3> FindFloors(const Bounds& thing, Gambler& gambler, bool isLow)
{
    const Vector3 reach = thing.extents + Vector3{2, 0, 2};
    Vector3 from = thing.center + gambler.AnyWay({reach.x, 0, reach.z}) + Vector3{0, reach.y + 5, 0};
    std::vector<Vector3> floors;
    while (const auto floor = Physics::Raycast({from, -Vector3::up}, 200, Layers::walkable))
    {
        from = floor->point - Vector3{0, 0.05f, 0};
        const Vector3 feet = floor->point + Vector3{0, 0.05f, 0};
        if (floor->normal.y > 0.7f && !IsFilled(feet, 0.85f, 0.36f, Layers::solid) &&
            IsFilled(feet, 1.75f, 0.36f, Layers::solid) == isLow && !IsInside(feet) &&
            !Walls::IsBelowLand(feet, 0))
            floors.push_back(floor->point);
    }
    return floors;
}

/// How fast a vehicle is that touches him, in metres per second; negative: none does.
float FindPush(const Vector3& middle)
{
    Ref<Collider> touched[8];
    float speed = -1;
    for (int i = Physics::Overlap(Probe::Sphere(middle, 1), touched, Layer::Vehicle); i-- > 0;)
        if (const Ref<Vehicle> vehicle = touched[i]->GetGameObject().FindInParents<Vehicle>())
            speed = std::max(speed, Length(vehicle->Velocity()));
    return speed;
}
} // namespace

bool Walls::IsBelowLand(const Vector3& place, float depth)
{
    const Terrain* const land = FindActive<Terrain>();
    const Vector3 way = land ? place - land->GetTransform().GetPosition() : Vector3();
    return land && std::max(std::abs(way.x), std::abs(way.z)) < land->size / 2 - 1 &&
           land->GetHeight(place.x, place.z) > place.y + depth;
}

Vector3 Walls::FindFooting(Gambler& gambler, bool isLow)
{
    const std::vector<Ref<MeshCollider>> things = World::FindAll<MeshCollider>();
    for (;;)
        if (const auto floors = FindFloors(gambler.AnyOf(things)->GetBounds(), gambler, isLow);
            !floors.empty())
            return gambler.AnyOf(floors);
}

void Walls::operator()(Gambler& gambler)
{
    if (PlaysOn::IsOver() || CurrentBattle::IsPaused())
        return;
    FpsActorController& player = *FpsActorController::instance;
    const Fighter& soldier = PlaysOn::GetSoldier();
    const bool walks =
        player.mover->IsWalking() && !soldier.dead && !soldier.fallenOver && !soldier.IsOnLadder();
    const Vector3 feet = player.GetTransform().GetPosition(), waist = feet + Vector3{0, 0.4f, 0},
                  way = feet - lastFeet, eye = player.GetActiveCamera()->GetTransform().GetPosition(),
                  neck = player.fpParent->fpCameraRoot->GetPosition(); // his eye leans
    const float height = player.GetComponent<CharacterController>().height, far = Length(ToGround(way)),
                leap = Length(ToGround(neck - lastNeck));
    constexpr float farthest = 5;                               // metres at once: a test has put him there
    const float picture = 1 / static_cast<float>(Engine::pace); // seconds
    const float push = FindPush(soldier.CenterPosition()),
                pushed = push * std::max(picture, 0.02f); // at once
    const bool hasWalkedHere = walks && hasWalked && far < farthest,
               isPressed = push >= 0; // by a car, into whatever stands there

    gambler.ComplainAfter(0, "he went through a wall",
                          hasWalkedHere && Physics::IsBlocked(waist - way, waist, Layer::Scenery));
    gambler.ComplainAfter(0, "he is thrown aside",
                          hasWalkedHere && leap > 0.3f && leap > 16 * picture + pushed);
    gambler.ComplainAfter(0, "he is thrown up",
                          hasWalkedHere && way.y > std::max(0.55f, 8 * picture) + pushed);
    gambler.ComplainAfter(0.5f, "he stands in something",
                          walks && !isPressed && soldier.stance != Stance::Prone && // he may lie in a wedge
                              IsFilled(feet, height, 0.25f, Layer::Scenery));
    gambler.ComplainAfter(0.5f, "he is inside of something",
                          walks && !isPressed && IsInside(feet + Vector3{0, 0.05f, 0}));
    gambler.ComplainAfter(0.5f, "he is below the land",
                          !soldier.dead && IsBelowLand(soldier.Position(), 0.5f));
    const Stance wanted = player.Prone() ? Stance::Prone : player.Crouch() ? Stance::Crouch : Stance::Stand;
    gambler.ComplainAfter(0.5f, "he keeps his stance",
                          walks && !soldier.IsSwimming() && !soldier.parachuteDeployed &&
                              soldier.stance != wanted && !IsFilled(feet, 1.75f, 0.4f, Layers::solid));
    gambler.ComplainAfter(0.1f, "his eye is in a wall",
                          (walks || (soldier.fallenOver && !soldier.dead)) && !isPressed &&
                              Physics::Check(Probe::Sphere(eye, 0.1f), Layer::Scenery));
    lastFeet = feet;
    lastNeck = neck;
    hasWalked = walks;
}
