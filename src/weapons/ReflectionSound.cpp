/*
 * Gives each kind of echo its name as text; a new enumerator needs its own Value call here.
 */
#include "weapons/ReflectionSound.h"

void Describe(Enum<ReflectionSound>& type)
{
    type.Value("Auto", ReflectionSound::Auto)
        .Value("None", ReflectionSound::None)
        .Value("Handgun", ReflectionSound::Handgun)
        .Value("RifleSmall", ReflectionSound::RifleSmall)
        .Value("RifleLarge", ReflectionSound::RifleLarge)
        .Value("Launcher", ReflectionSound::Launcher)
        .Value("Tank", ReflectionSound::Tank);
}
