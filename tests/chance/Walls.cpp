/*
 * Checks after each picture that the player hasn't gone through, into or below anything solid, and
 * finds random places to stand. Each look builds a Step from his present position and the one
 * remembered from the look before, then puts it to a table of questions. The geometric helpers
 * serve both the questions and the search for a footing.
 */
#include "chance/Walls.h"

#include "chance/Gambler.h"
#include "support/PlaysOn.h"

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
#include <optional>
#include <utility>

namespace
{
// The capsule begins 2 centimetres above the feet, so that the floor itself doesn't fill it. With
// height 1.75 and radius 0.36 it reaches from 0.02 to 1.75.
bool IsFilled(const Vector3& feet, float height, float radius, LayerMask mask)
{
    return Physics::Check(
        Probe::Capsule(feet + Vector3{0, radius + 0.02f, 0}, feet + Vector3{0, height - radius, 0}, radius),
        mask);
}

// Each further ray starts 2 millimetres behind the last hit, or it would meet the same face again.
// The limit of 60 ends the count in any case.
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
    // In a closed solid, the way out meets no face and the way back meets one, 0 against 1. Under
    // a roof, both ways meet one, so he is outside. All three directions must agree, and a single
    // doubt is enough for outside.
    for (const Vector3& way : {Vector3{3, 100, 5}, {-7, 100, -4}, {1, 100, -9}}) // some meshes have gaps
        if (CountFaces(place, place + way) >= CountFaces(place + way, place))
            return false;
    return true;
}

/// On the floors above and below any thing, or beside it.
std::vector<Vector3> FindFloors(const Bounds& thing, Gambler& gambler, bool isLow)
{
    const Vector3 reach = thing.extents + Vector3{2, 0, 2};
    // Starts 5 metres above the thing, at a random spot over it or up to 2 metres beside it.
    Vector3 from = thing.center + gambler.AnyWay({reach.x, 0, reach.z}) + Vector3{0, reach.y + 5, 0};
    std::vector<Vector3> floors;
    while (const auto floor = Physics::Raycast({from, -Vector3::up}, 200, Layers::walkable))
    {
        // The next ray starts just below this floor, so that one column yields all storeys until
        // nothing is hit.
        from = floor->point - Vector3{0, 0.05f, 0};
        const Vector3 feet = floor->point + Vector3{0, 0.05f, 0};
        // The slope may be up to about 45 degrees, and there must be room to crouch. A standing
        // body must fit as well, or, for a low place, must not.
        if (floor->normal.y > 0.7f && !IsFilled(feet, 0.85f, 0.36f, Layers::solid) &&
            IsFilled(feet, 1.75f, 0.36f, Layers::solid) == isLow && !IsInside(feet) &&
            !Walls::IsBelowLand(feet, 0))
            floors.push_back(floor->point);
    }
    return floors;
}

/// How fast a vehicle is that touches him, in metres per second.
std::optional<float> FindPush(const Vector3& middle)
{
    // At most eight colliders are looked at. No vehicle gives an empty result, which differs from
    // zero, a vehicle that touches him but stands still.
    Ref<Collider> touched[8];
    std::optional<float> speed;
    for (int i = Physics::Overlap(Probe::Sphere(middle, 1), touched, Layer::Vehicle); i-- > 0;)
        if (const Ref<Vehicle> vehicle = touched[i]->GetGameObject().FindInParents<Vehicle>())
            speed = std::max(speed.value_or(0), Length(vehicle->Velocity()));
    return speed;
}

/// What became of him since the last picture.
struct Step
{
    Vector3 feet, way;
    float leap, pushed; // metres: of his neck to a side, by a vehicle
    bool hasWalked;     // all the way
    bool stands;        // on his own feet
    bool isFree;        // and no car presses him into whatever stands there
    const Fighter& soldier;
    FpsActorController& player;
};

float GetPicture() // seconds
{
    // Seconds for one picture: at a pace of 50 it is 0.02.
    return 1 / static_cast<float>(Engine::pace);
}

bool KeepsStance(const Step& his)
{
    const Stance wanted = his.player.Prone()    ? Stance::Prone
                          : his.player.Crouch() ? Stance::Crouch
                                                : Stance::Stand;
    // He may stay low where there is no room to stand, so the full height must be free before this
    // is a fault.
    return his.stands && !his.soldier.IsSwimming() && !his.soldier.parachuteDeployed &&
           his.soldier.stance != wanted && !IsFilled(his.feet, 1.75f, 0.4f, Layers::solid);
}

bool SeesFromWall(const Step& his)
{
    const Vector3 eye = his.player.GetActiveCamera()->GetTransform().GetPosition();
    // Someone who has fallen over isn't on his feet and so not free, but his eye must stay out of
    // walls all the same while he lives.
    return (his.isFree || (his.soldier.fallenOver && !his.soldier.dead)) &&
           Physics::Check(Probe::Sphere(eye, 0.1f), Layer::Scenery);
}

// The number is how long the state must last, in seconds. What happens within a single picture has
// zero, since it would be gone at the next look.
const Gambler::Question<Step> questions[]{
    {"he went through a wall", 0,
     [](const Step& his) {
         // A line at 40 centimetres above the feet, from where he was to where he is, passes over
         // low steps.
         const Vector3 waist = his.feet + Vector3{0, 0.4f, 0};
         return his.hasWalked && Physics::IsBlocked(waist - his.way, waist, Layer::Scenery);
     }},
    {"he is thrown aside", 0,
     [](const Step& his) {
         // The limits grow with the length of a picture. At 60 pictures a second 16 * 0.017 is
         // 0.27, so 0.3 applies; at 30 it is 0.53 metres.
         return his.hasWalked && his.leap > std::max(0.3f, 16 * GetPicture() + his.pushed);
     }},
    {"he is thrown up", 0,
     [](const Step& his) {
         return his.hasWalked && his.way.y > std::max(0.55f, 8 * GetPicture()) + his.pushed;
     }},
    {"he stands in something", 0.5f,
     [](const Step& his) {
         const float height = his.player.GetComponent<CharacterController>().height;
         return his.isFree && IsFilled(his.feet, height, 0.25f, Layer::Scenery);
     }},
    {"he is inside of something", 0.5f,
     [](const Step& his) {
         return his.isFree && IsInside(his.feet + Vector3{0, 0.05f, 0});
     }},
    {"he is below the land", 0.5f,
     [](const Step& his) { return !his.soldier.dead && Walls::IsBelowLand(his.soldier.Position(), 0.5f); }},
    {"he keeps his stance", 0.5f, KeepsStance},
    {"his eye is in a wall", 0.1f, SeesFromWall},
};
} // namespace

bool Walls::IsBelowLand(const Vector3& place, float depth)
{
    // Without a terrain the answer is false. The outermost metre of the land is left out, and
    // beyond it nothing counts as below.
    const Terrain* const land = FindActive<Terrain>();
    const Vector3 way = land ? place - land->GetTransform().GetPosition() : Vector3();
    return land && std::max(std::abs(way.x), std::abs(way.z)) < land->size / 2 - 1 &&
           land->GetHeight(place.x, place.z) > place.y + depth;
}

Vector3 Walls::FindFooting(Gambler& gambler, bool isLow)
{
    const std::vector<Ref<MeshCollider>> things = World::FindAll<MeshCollider>();
    // Repeats with another random thing until a floor fits, so the level needs a mesh collider
    // with such a floor near it, or this doesn't return.
    for (;;)
        if (const auto floors = FindFloors(gambler.AnyOf(things)->GetBounds(), gambler, isLow);
            !floors.empty())
            return gambler.AnyOf(floors);
}

void Walls::operator()(Gambler& gambler)
{
    if (PlaysOn::IsOver() || CurrentBattle::IsPaused())
        return;
    // A longer way than this doesn't count as walked, so tests may move him without a complaint.
    constexpr float farthest = 5; // metres at once: a test has put him there
    FpsActorController& player = *FpsActorController::instance;
    const Fighter& soldier = PlaysOn::GetSoldier();
    const bool stands =
        player.mover->IsWalking() && !soldier.dead && !soldier.fallenOver && !soldier.IsOnLadder();
    // Each exchange hands back the former place and stores the new one, so this must happen on
    // every look that isn't skipped, whether he stands or not.
    const Vector3 feet = player.GetTransform().GetPosition(), way = feet - std::exchange(lastFeet, feet),
                  neck = player.fpParent->fpCameraRoot->GetPosition(), // his eye leans
        leap = neck - std::exchange(lastNeck, neck);
    const std::optional<float> push = FindPush(soldier.CenterPosition());
    const bool stood = std::exchange(hasStood, stands);
    // He has walked only if he stood at both ends of the way. A vehicle at 10 m/s excuses at least
    // 10 * 0.02 = 0.2 metres of push, and while any touches him he isn't free.
    gambler.Ask(questions, Step{.feet = feet,
                                .way = way,
                                .leap = Length(ToGround(leap)),
                                .pushed = push.value_or(0) * std::max(GetPicture(), 0.02f),
                                .hasWalked = stood && stands && Length(ToGround(way)) < farthest,
                                .stands = stands,
                                .isFree = stands && !push,
                                .soldier = soldier,
                                .player = player});
}
