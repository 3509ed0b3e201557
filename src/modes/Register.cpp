#include "modes/Register.h"

#include "engine/scene/Register.h"
#include "modes/CapturePoint.h"
#include "modes/PointMatch.h"
#include "modes/TriggerVolume.h"
#include "modes/VictoryUi.h"

void RegisterModes()
{
    Register<SpawnPoint>();
    Register<CapturePoint>();
    Register<GameModeBase>();
    Register<PointMatch>();
    Register<TriggerVolume>();
    Register<VictoryUi>();
}
