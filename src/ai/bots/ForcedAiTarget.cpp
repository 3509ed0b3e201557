/*
 * Runs a practice target that joins the battle shortly after it starts, then counts and logs the
 * hits it takes without losing health.
 */
#include "ai/bots/ForcedAiTarget.h"

#include "battle/ActorManager.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "weapons/Weapon.h"

#include <fmt/format.h>

void ForcedAiTarget::Describe(Class<ForcedAiTarget>& type)
{
    type.Field("name", &ForcedAiTarget::name);
    type.Field("team", &ForcedAiTarget::team);
    type.Field("armorRating", &ForcedAiTarget::armorRating);
    type.Field("type", &ForcedAiTarget::type);
    type.Field("velocity", &ForcedAiTarget::velocity);
    // The name must match the string that Start hands to Invoke.
    type.Method("Register", &ForcedAiTarget::Register);
}

void ForcedAiTarget::Awake()
{
    aiControlled = true; // it isn't the player
    dead = false;
}

void ForcedAiTarget::Start()
{
    Invoke("Register", 0.1f);
}

void ForcedAiTarget::Register()
{
    // Made known to the manager first, then set alive there.
    ActorManager::Register(*this);
    ActorManager::SetAlive(*this);
}

bool ForcedAiTarget::CanBeDamagedBy(const Weapon& weapon) const
{
    // An equal rating is enough.
    return weapon.projectileArmorRating >= armorRating;
}

bool ForcedAiTarget::Damage(Ref<Actor>, const DamageInfo& info)
{
    Log(fmt::format("Took damage: {} (balance: {} Hits: {}", info.healthDamage, info.balanceDamage, ++hits));
    return true;
}
