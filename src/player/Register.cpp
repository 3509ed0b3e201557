#include "player/Register.h"

#include "engine/scene/Register.h"
#include "player/FpsActorController.h"
#include "player/SpectatorCamera.h"

void RegisterPlayer()
{
    Register<FpsActorController>();
    Register<SpectatorCamera>();
}
