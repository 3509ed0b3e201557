#include "mods/Register.h"

#include "engine/scene/Register.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"

void RegisterMods()
{
    Register<ActorSkinContentMod>();
    Register<ModInformation>();
    Register<ModManager>();
    Register<VehicleContentMod>();
}
