#include "support/Recruit.h"

#include "core/Actor.h"
#include "core/ActorManager.h"
#include "core/Extensions.h"
#include "engine/content/Template.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"

Recruit& Recruit::Add(int team, const Vector3& position, float yaw, const LoadoutSet& loadout)
{
    Register<Recruit>();
    const std::string uniform = team == 0 ? "blue" : "red";
    Actor& actor = Instantiate(ReadTemplate(R"({ "use": "soldiers/)" + uniform +
                                                R"(-uniform", "components": { "Recruit": {} } })",
                                            "recruit"))
                       .GetComponent<Actor>();
    actor.SetTeam(team);
    ActorManager::Register(actor);
    actor.SpawnAt(position, Quaternion::Euler({0, yaw, 0}), &loadout);
    auto& recruit = static_cast<Recruit&>(*actor.controller);
    recruit.view = Quaternion::Euler({0, yaw, 0}) * Vector3::forward;
    return recruit;
}

Vector3 Recruit::FacingDirection()
{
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
    waypoint = way[0];
    return true;
}

Transform& Recruit::WeaponParent()
{
    return *actor->animatedParentObject->FindChild("hips/spine/chest/weapon");
}
