#include "services/Register.h"

#include "engine/scene/Register.h"
#include "services/OtherPP.h"

void RegisterServices()
{
    Register<OtherPP>();
}
