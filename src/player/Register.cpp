#include "player/Register.h"

#include "engine/scene/Register.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/SpectatorCamera.h"
#include "player/TamberInput.h"

void RegisterPlayer()
{
    Register<FpsActorController>();
    Register<FirstPersonMover>();
    Register<PlayerFpParent>();
    Register<TamberInputPreset>();
    Register<SpectatorCamera>();
}
