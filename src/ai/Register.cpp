#include "ai/Register.h"

#include "ai/AiActorController.h"
#include "ai/LandingZone.h"
#include "ai/PathfindingLink.h"
#include "engine/scene/Register.h"

void RegisterAi()
{
    Register<AiActorController>();
    Register<LandingZone>();
    Register<PathfindingLink>();
    Register<Squad>();
}
