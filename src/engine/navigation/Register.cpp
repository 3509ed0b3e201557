/*
 * Registers Seeker, the component through which paths are requested.
 */
#include "engine/navigation/Register.h"

#include "engine/navigation/Seeker.h"
#include "engine/scene/Register.h"

void RegisterNavigationClasses()
{
    Register<Seeker>();
}
