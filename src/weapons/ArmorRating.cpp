/*
 * Registers a text name for each armour rating with the type description.
 */
#include "weapons/ArmorRating.h"

void Describe(Enum<ArmorRating>& type)
{
    type.Value("SmallArms", ArmorRating::SmallArms);
    type.Value("HeavyArms", ArmorRating::HeavyArms);
    type.Value("AntiTank", ArmorRating::AntiTank);
}
