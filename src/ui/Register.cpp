#include "ui/Register.h"

#include "engine/scene/Register.h"
#include "ui/BattleInfantryPanel.h"
#include "ui/EffectUi.h"
#include "ui/InGameWeaponBagUI.h"
#include "ui/InGameWeaponUIItem.h"
#include "ui/IngameMenuUi.h"
#include "ui/IngameUi.h"
#include "ui/KillIndicator.h"
#include "ui/KillIndicatorUi.h"
#include "ui/KillInfoItem.h"
#include "ui/LoadingScreen.h"
#include "ui/LoadoutUi.h"
#include "ui/MinimapBlip.h"
#include "ui/MinimapCamera.h"
#include "ui/MinimapUi.h"
#include "ui/Options.h"
#include "ui/OverlayUi.h"
#include "ui/ScoreboardActorEntry.h"
#include "ui/ScoreboardUi.h"
#include "ui/SpawnCountdownUi.h"
#include "vehicles/VehicleBlip.h"

void RegisterUi()
{
    Register<BattleInfantryPanel>();
    Register<EffectUi>();
    Register<InGameWeaponBagUI>();
    Register<InGameWeaponUIItem>();
    Register<IngameMenuUi>();
    Register<IngameUi>();
    Register<KillIndicator>();
    Register<KillIndicatorUi>();
    Register<KillInfoItem>();
    Register<LoadingScreen>();
    Register<LoadoutUi>();
    Register<MinimapBlip>();
    Register<VehicleBlip>(); // its base has to come first
    Register<MinimapCamera>();
    Register<MinimapUi>();
    Register<Options>();
    Register<OverlayUi>();
    Register<ScoreboardActorEntry>();
    Register<ScoreboardUi>();
    Register<SpawnCountdownUi>();
}
