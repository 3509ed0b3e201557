#include "ai/Register.h"

#include "ai/AIName.h"
#include "ai/AiActorController.h"
#include "ai/AvoidanceBox.h"
#include "ai/CoverManager.h"
#include "ai/CoverPoint.h"
#include "ai/CustomGraphCache.h"
#include "ai/ForcedAiTarget.h"
#include "ai/LandingZone.h"
#include "ai/NavmeshView.h"
#include "ai/OrderManager.h"
#include "ai/PathfindingBox.h"
#include "ai/PathfindingLink.h"
#include "ai/PathfindingManager.h"
#include "ai/PathfindingRelevantPoint.h"
#include "ai/SpawnPointNeighborManager.h"
#include "ai/SquadCluster.h"
#include "engine/scene/Register.h"

void RegisterAi()
{
    Register<AIName>();
    Register<AiActorController>();
    Register<AvoidanceBox>();
    Register<CoverManager>();
    Register<CoverPoint>();
    Register<CustomGraphCache>();
    Register<ForcedAiTarget>();
    Register<HelicopterLandingZone>();
    Register<LandingZone>();
    Register<NavmeshView>();
    Register<Order>();
    Register<OrderManager>();
    Register<PathfindingBox>();
    Register<PathfindingLink>();
    Register<PathfindingManager>();
    Register<PathfindingRelevantPoint>();
    Register<SpawnPointNeighborManager>();
    Register<Squad>();
    Register<SquadCluster>();
}
