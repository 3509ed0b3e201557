/*
 * Hangs a weapon of the scene, which must hold one, on the parent, and passes its pose to the
 * animator beside it so that the posture suits the weapon.
 */
#include "soldiers/body/ActorHolding.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Class.h"
#include "engine/scene/PutInto.h"
#include "engine/scene/World.h"
#include "weapons/Weapon.h"

void ActorHolding::Describe(Class<ActorHolding>& type)
{
    type.Field("parent", &ActorHolding::parent);
}

void ActorHolding::Start()
{
    Weapon& weapon = *World::Find<Weapon>();
    weapon.CullFpsObjects();
    PutInto(*parent, weapon.GetTransform());
    weapon.PutInHand(*weapon.thirdPersonTransform);
    GetComponent<Animator>().SetFloat("pose type", static_cast<float>(weapon.configuration.pose));
}
