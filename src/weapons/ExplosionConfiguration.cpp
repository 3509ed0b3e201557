/*
 * Registers the settings of an explosion by name: strength, reach and falloff for damage and for
 * balance, plus force and the infantry factor.
 */
#include "weapons/ExplosionConfiguration.h"

#include "engine/scene/Class.h"

// The names are plain strings the compiler cannot check against the members, so change both
// together.
void ExplosionConfiguration::Describe(Class<ExplosionConfiguration>& type)
{
    type.Field("damage", &ExplosionConfiguration::damage);
    type.Field("balanceDamage", &ExplosionConfiguration::balanceDamage);
    type.Field("infantryDamageMultiplier", &ExplosionConfiguration::infantryDamageMultiplier);
    type.Field("force", &ExplosionConfiguration::force);
    type.Field("damageRange", &ExplosionConfiguration::damageRange);
    type.Field("balanceRange", &ExplosionConfiguration::balanceRange);
    type.Field("damageFalloff", &ExplosionConfiguration::damageFalloff);
    type.Field("balanceFalloff", &ExplosionConfiguration::balanceFalloff);
}
