/*
 * Ties each kind of target to a text name spelled like its enumerator, for data that names it.
 */
#include "soldiers/TargetType.h"

void Describe(Enum<TargetType>& type)
{
    type.Value("Infantry", TargetType::Infantry)
        .Value("InfantryGroup", TargetType::InfantryGroup)
        .Value("Unarmored", TargetType::Unarmored)
        .Value("Armored", TargetType::Armored)
        .Value("Air", TargetType::Air)
        .Value("AirFastMover", TargetType::AirFastMover);
}
