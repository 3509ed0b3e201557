#include "modes/Register.h"

#include "engine/scene/Register.h"
#include "modes/BattleMode.h"
#include "modes/DominationMode.h"
#include "modes/GameModeBase.h"
#include "modes/LevelLayout.h"
#include "modes/PointMatch.h"
#include "modes/SkirmishMode.h"
#include "modes/TestMode.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/TriggerVolume.h"

void RegisterModes()
{
    Register<GameModeBase>();
    Register<BattleMode>();
    Register<DominationMode>();
    Register<GameModeInfo>();
    Register<GameModeLevelLayout>();
    Register<LayoutMarker>();
    Register<PointMatch>();
    Register<TestMode>();
    Register<SkirmishMode>();
    Register<SpecOpsMode>();
    Register<TriggerVolume>(); // lies among the places, but acts after the modes
}
