/*
 * Registers the AI's types with the scene system in a single call: bots, squads with their orders,
 * cover, and the ways through a level.
 */
#include "ai/Register.h"

#include "ai/bots/AiActorController.h"
#include "ai/bots/ForcedAiTarget.h"
#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadCluster.h"
#include "ai/squads/SquadOrderPoint.h"
#include "ai/ways/AvoidanceBox.h"
#include "ai/ways/CoverManager.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/CustomGraphCache.h"
#include "ai/ways/Ladder.h"
#include "ai/ways/LandingZone.h"
#include "ai/ways/NavmeshView.h"
#include "ai/ways/PathfindingBox.h"
#include "ai/ways/PathfindingLink.h"
#include "ai/ways/PathfindingManager.h"
#include "ai/ways/PathfindingRelevantPoint.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "engine/scene/Register.h"

// Each type is passed as a template argument, so a new one needs both its header above and a line
// in this list.
void RegisterAi()
{
    Register<AiActorController>();
    Register<AvoidanceBox>();
    Register<CoverManager>();
    Register<CoverPoint>();
    Register<CustomGraphCache>();
    Register<ForcedAiTarget>();
    // Has no header of its own name among the includes; it comes in through one of the others.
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
    Register<SquadOrderPoint>();
    // Stands outside the alphabetical order that the other entries follow.
    Register<Ladder>();
}
