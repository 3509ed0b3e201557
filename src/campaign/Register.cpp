/*
 * Makes the campaign's component types known to the engine in a single call, grouped into the
 * command room, the board with its teams, and the screens. The order within the list carries
 * meaning, because some types follow others. Plain described structs such as ConquestTurnPhase and
 * ResourceAmount are not registered here.
 */
#include "campaign/Register.h"

#include "campaign/CampaignScribe.h"
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/ai/ConquestAi.h"
#include "campaign/room/CampaignActor.h"
#include "campaign/room/ClickableGroupCanvas.h"
#include "campaign/room/ClickableManager.h"
#include "campaign/room/CommandRoomCamera.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "campaign/room/RoomClickables.h"
#include "campaign/screens/BattalionLabel.h"
#include "campaign/screens/CampaignMenu.h"
#include "campaign/screens/LevelHighlightPanel.h"
#include "campaign/screens/ResourceLabel.h"
#include "campaign/screens/StartBattleUi.h"
#include "campaign/screens/TechTreeEntryPanel.h"
#include "campaign/screens/TechTreeUi.h"
#include "campaign/tech/CampaignTeamPrefabs.h"
#include "campaign/tech/TechTree.h"
#include "engine/scene/Register.h"

void RegisterCampaign()
{
    // These cameras have to stay ahead of CommandRoomMainCamera, which follows them.
    Register<CommandRoomCamera>();
    Register<CommandRoomPanCamera>();
    Register<CommandRoomSwivelCamera>();
    Register<CommandRoomMainCamera>(); // follows them, and is followed by the levels' cards
    Register<CommandRoomClickable>();
    Register<CommandRoomClickableCameraTarget>();
    Register<CommandRoomClickableEvent>();
    Register<ClickableManager>();
    Register<ClickableGroupCanvas>();
    Register<CampaignActor>();

    Register<TechTree>();
    Register<CampaignTeamPrefabs>();
    Register<SoldierMiniature>();
    Register<LevelClickable>();
    Register<CampaignBase>();
    Register<ConquestCampaign>();
    Register<ConquestAi>();
    Register<CampaignScribe>();

    Register<StartBattleUi>();
    // Has to stay behind CommandRoomMainCamera, because the cards follow that camera; moved ahead
    // of it, they would go by where it was before.
    Register<LevelHighlightPanel>();
    Register<ResourceLabel>();
    Register<BattalionLabel>();
    Register<TechTreeUi>();
    Register<TechTreeEntryPanel>();
    Register<CampaignMenu>();
}
