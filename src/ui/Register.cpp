#include "ui/Register.h"

#include "engine/scene/Register.h"
#include "ui/BattleInfantryPanel.h"
#include "ui/IngameMenuUi.h"
#include "ui/IngameUi.h"
#include "ui/LoadingScreen.h"
#include "ui/MinimapBlip.h"
#include "ui/MinimapCamera.h"
#include "ui/Options.h"
#include "ui/ScoreboardUi.h"

void RegisterUi()
{
    Register<BattleInfantryPanel>();
    Register<IngameMenuUi>();
    Register<IngameUi>();
    Register<LoadingScreen>();
    Register<MinimapCamera>();
    Register<Options>();
    Register<ScoreboardActorEntry>();
    Register<MinimapBlip>();
}
