/*
 * Registers the five places of a loadout by name, each a reference to a weapon entry that may be
 * empty.
 */
#include "weapons/LoadoutSet.h"

#include "engine/scene/Class.h"
#include "weapons/WeaponEntry.h"

void LoadoutSet::Describe(Class<LoadoutSet>& type)
{
    type.Field("primary", &LoadoutSet::primary);
    type.Field("secondary", &LoadoutSet::secondary);
    type.Field("gear1", &LoadoutSet::gear1);
    type.Field("gear2", &LoadoutSet::gear2);
    type.Field("gear3", &LoadoutSet::gear3);
}
