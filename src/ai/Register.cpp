#include "ai/Register.h"

#include "ai/AiActorController.h"
#include "ai/AvoidanceBox.h"
#include "ai/CoverManager.h"
#include "ai/LandingZone.h"
#include "ai/OrderManager.h"
#include "ai/PathfindingLink.h"
#include "ai/PathfindingManager.h"
#include "ai/SpawnPointNeighborManager.h"
#include "engine/scene/Register.h"

void RegisterAi()
{
    Register<AiActorController>();
    Register<CoverManager>();
    Register<AvoidanceBox>();
    Register<LandingZone>();
    Register<OrderManager>();
    Register<PathfindingLink>();
    Register<PathfindingManager>();
    Register<SpawnPointNeighborManager>();
    Register<Squad>();
}
