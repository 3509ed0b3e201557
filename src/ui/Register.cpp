#include "ui/Register.h"

#include "engine/scene/Register.h"
#include "ui/AmmoCountUiText.h"
#include "ui/BattleFlagPanel.h"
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
#include "ui/QualitySwitcher.h"
#include "ui/ScoreboardActorEntry.h"
#include "ui/ScoreboardUi.h"
#include "ui/SpawnCountdownUi.h"
#include "ui/StrategyUi.h"
#include "ui/TouchPlace.h"
#include "ui/WeaponSelectionUi.h"
#include "ui/guides/DetectionBlip.h"
#include "ui/guides/DetectionIndicator.h"
#include "ui/guides/DetectionUi.h"
#include "ui/guides/IngameDebugGizmos.h"
#include "ui/guides/Jiantou.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/guides/OwnerIndicator.h"
#include "ui/map/BattlePlanUi.h"
#include "ui/map/StrategyPanel.h"
#include "ui/map/TacticsOrderIndicator.h"
#include "ui/map/TacticsPoint.h"
#include "ui/options/MouseSensitivityLabel.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionResolution.h"
#include "ui/options/OptionSlider.h"
#include "ui/options/OptionToggle.h"
#include "ui/portraits/AnimatorDialogActor.h"
#include "ui/portraits/Eyes.h"
#include "ui/portraits/Mouth.h"
#include "vehicles/VehicleBlip.h"

void RegisterUi()
{
    Register<AmmoCountUiText>();
    Register<BaseDialogActor>();
    Register<AnimatorDialogActor>();
    Register<BattleFlagPanel>();
    Register<BattleInfantryPanel>();
    Register<BattlePlanUi>();
    Register<DetectionBlip>();
    Register<DetectionIndicator>();
    Register<DetectionUi>();
    Register<EffectUi>();
    Register<Eyes>();
    Register<IngameDebugGizmos>();
    Register<IngameMenuUi>();
    Register<IngameUi>();
    Register<InGameWeaponBagUI>();
    Register<InGameWeaponUIItem>();
    Register<Jiantou>();
    Register<KillIndicator>();
    Register<KillIndicatorUi>();
    Register<KillInfoItem>();
    Register<LoadingScreen>();
    Register<LoadoutUi>();
    Register<MinimapBlip>();
    Register<VehicleBlip>(); // its base has to come first
    Register<MinimapCamera>();
    Register<MinimapUi>();
    Register<MouseSensitivityLabel>();
    Register<Mouth>();
    Register<ObjectiveEntry>();
    Register<ObjectiveUi>();
    Register<OptionDropdown>();
    Register<OptionResolution>();
    Register<Options>();
    Register<OptionSlider>();
    Register<OptionToggle>();
    Register<OverlayUi>();
    Register<OwnerIndicator>();
    Register<QualitySwitcher>();
    Register<ScoreboardActorEntry>();
    Register<ScoreboardUi>();
    Register<SpawnCountdownUi>();
    Register<StrategyPanel>();
    Register<StrategyUi>();
    Register<TacticsOrderIndicator>();
    Register<TacticsPoint>();
    Register<TouchPlace>();
    Register<WeaponSelectionUi>();
}
