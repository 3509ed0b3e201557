/*
 * Puts a soldier on the field whose controller answers from plain fields that a test sets. Add
 * builds him from a template, then gives him team, place and weapon; afterwards the soldier asks
 * the controller, and the way decides where he looks and how he moves.
 */
#include "support/Recruit.h"

#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/content/Template.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "soldiers/Actor.h"

Recruit& Recruit::Add(int team, const Vector3& position, float yaw, const std::string& weapon)
{
    // Must come before the template is read, because that names the component.
    Register<Recruit>();
    const std::string uniform = team == 0 ? "blue" : "red";
    Actor& actor = Instantiate(ReadTemplate(R"({ "use": "soldiers/)" + uniform +
                                                R"(-uniform", "components": { "Recruit": {} } })",
                                            "recruit"))
                       .GetComponent<Actor>();
    actor.SetTeam(team);
    ActorManager::Register(actor);
    actor.SpawnAt(position, Quaternion::Euler({0, yaw, 0}));
    TestLevel::Arm(actor, weapon);
    // The cast holds because the template gives him a Recruit as his controller.
    auto& recruit = static_cast<Recruit&>(*actor.controller);
    recruit.view = Quaternion::Euler({0, yaw, 0}) * Vector3::forward;
    return recruit;
}

Vector3 Recruit::FacingDirection()
{
    // With a way he looks towards its first place, height left out, and his view is ignored.
    return way.empty() ? view : Normalize(ToGround(way[0] - GetTransform().GetPosition()));
}

Vector3 Recruit::Velocity()
{
    return way.empty() ? Vector3() : FacingDirection() * speed;
}

bool Recruit::CurrentWaypoint(Vector3& waypoint)
{
    if (way.empty())
        return false;
    // Only the first place is shown; it stays there until MarkReachedWaypoint removes it.
    waypoint = way[0];
    return true;
}

void Recruit::EndLadder(const Vector3& exitPosition, const Quaternion& flatFacing)
{
    actor->SetPositionAndRotation(exitPosition, flatFacing);
}

Transform& Recruit::WeaponParent()
{
    return *actor->animatedParentObject->FindChild("hips/spine/chest/weapon");
}
