/*
 * Throws an item into the air, lets it come to rest and gives it to the player when he is near.
 * Update asks the subclass's Pickup once he is within reach: true destroys the item, false leaves
 * it lying and it is asked again in the next frame. The flight is worked out here, with one ray
 * for the step of each frame.
 */
#include "weapons/pickups/ItemPickup.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "engine/audio/AudioSource.h"
#include "engine/files/Preferences.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"
#include "localisation/Texts.h"
#include "soldiers/Actor.h"

namespace
{
constexpr float PICKUP_RADIUS = 0.7f, ROTATION_SPEED = 100; // metres, degrees per second
constexpr float velocityUp = 4, velocityRandom = 2;         // metres per second
} // namespace

void ItemPickup::Start()
{
    velocity = ToGround(Random::OnUnitSphere()) * velocityRandom + Vector3::up * velocityUp;
    allowPickupAction.Start();
    childTransform = *GetTransform().GetChildren().at(0);
}

void ItemPickup::Update()
{
    if (IsWithinReach() && Pickup())
        return Destroy(GetGameObject());
    if (moving)
        UpdateMovement();
    childTransform->SetLocalRotation(childTransform->GetLocalRotation() *
                                     Quaternion::AngleAxis(ROTATION_SPEED * Time::delta, Vector3::up));
}

bool ItemPickup::IsWithinReach() const
{
    if (!ActorManager::instance->player || !allowPickupAction.TrueDone())
        return false;
    const Fighter& player = *ActorManager::instance->player;
    const Vector3 way = GetTransform().GetPosition() - player.Position();
    // The item may lie up to 0.5 below or 1.5 above the player's position; the radius counts along
    // the ground only.
    return !player.dead && way.y > -0.5f && way.y < 1.5f && Length(ToGround(way)) < PICKUP_RADIUS;
}

/// Walls throw it back, the ground holds it.
void ItemPickup::UpdateMovement()
{
    constexpr float bounce = 0.6f, slowest = 1, heaviness = 1.5f;
    Transform& pose = GetTransform();
    const Vector3 step = velocity * Time::delta;
    if (const auto hit =
            Physics::Raycast({pose.GetPosition(), Normalize(step)}, Length(step), Layer::Scenery))
    {
        // A normal with y below 0.5 leans more than 60 degrees from upright.
        const bool isWall = hit->normal.y < 0.5f;
        // Mirrors the velocity at the wall and keeps 0.6 of it: 4 along x against a normal of -1
        // along x becomes -2.4.
        if (isWall)
            velocity = (velocity - hit->normal * (2 * Dot(velocity, hit->normal))) * bounce;
        // The ground ends the flight at once, a wall only when less than 1 metre per second is
        // left.
        moving = isWall && Length(velocity) >= slowest;
        // Kept a little off the surface, so that the next ray does not start in it.
        pose.SetPosition(hit->point + hit->normal * 0.05f);
    }
    else
        pose.SetPosition(pose.GetPosition() + step);
    velocity += Physics::gravity * (heaviness * Time::delta);
}

bool AmmoBoxReserve::Pickup()
{
    return Ref<Actor>(ActorManager::instance->player)->ResupplyAmmo();
}

bool TapePickup::Pickup()
{
    Preferences::SetInt("unlockedmusic", 1);
    Preferences::Save();
    battleNews.Announce(Texts::GetValue("找到一盘磁带！"));
    if (const Ref<AudioSource>& sound = CurrentBattle::instance->secretTapeSound)
        sound->Play();
    return true;
}
