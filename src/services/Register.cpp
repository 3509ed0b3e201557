#include "services/Register.h"

#include "engine/scene/Register.h"
#include "services/KillCount.h"
#include "services/OtherPP.h"

void RegisterServices()
{
    Register<KillCount>();
    Register<OtherPP>();
}
