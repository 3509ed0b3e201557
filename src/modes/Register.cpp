#include "modes/Register.h"

#include "engine/scene/Register.h"
#include "modes/BattleMode.h"
#include "modes/CapturePoint.h"
#include "modes/CaptureRange.h"
#include "modes/DominationFlagEntry.h"
#include "modes/DominationMode.h"
#include "modes/FlagArrow.h"
#include "modes/LevelLayout.h"
#include "modes/PointMatch.h"
#include "modes/SkirmishMode.h"
#include "modes/TestMode.h"
#include "modes/TriggerVolume.h"
#include "modes/VictoryUi.h"

void RegisterModes()
{
    Register<SpawnPoint>();
    Register<CapturePoint>();
    Register<CaptureRange>();
    Register<GameModeBase>();
    Register<BattleMode>();
    Register<DominationFlagEntry>();
    Register<DominationMode>();
    Register<FlagArrow>();
    Register<GameModeInfo>();
    Register<GameModeLevelLayout>();
    Register<LayoutMarker>();
    Register<PointMatch>();
    Register<TestMode>();
    Register<SkirmishMode>();
    Register<TriggerVolume>();
    Register<VictoryUi>();
}
