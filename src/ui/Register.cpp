/*
 * Registers the classes of the user interface with the engine, one call for each class. RegisterUi
 * runs straight through without conditions and keeps no state of its own. The order of the calls
 * matters where one class derives from another, because the base has to be registered before it. A
 * new class needs both its include and a line here, since the template is instantiated with the
 * class itself.
 */
#include "ui/Register.h"

#include "engine/scene/Register.h"
#include "localisation/ChangeLangButtons.h"
#include "localisation/LanguageHandlers.h"
#include "ui/KeyPointer.h"
#include "ui/TouchPlace.h"
#include "ui/dialog/AnimatorDialogActor.h"
#include "ui/dialog/BaseDialogActor.h"
#include "ui/dialog/DialogCanvas.h"
#include "ui/dialog/Eyes.h"
#include "ui/dialog/HqTransmission.h"
#include "ui/dialog/IngameDialog.h"
#include "ui/dialog/Mouth.h"
#include "ui/dialog/RuntimePortraitGenerator.h"
#include "ui/dialog/SkippableFilm.h"
#include "ui/dialog/SpriteActorDatabase.h"
#include "ui/dialog/SpriteDialogActor.h"
#include "ui/guides/AIName.h"
#include "ui/guides/CockpitHuds.h"
#include "ui/guides/DetectionBlip.h"
#include "ui/guides/DetectionIndicator.h"
#include "ui/guides/DetectionUi.h"
#include "ui/guides/FlagArrow.h"
#include "ui/guides/FlightGuides.h"
#include "ui/guides/IngameDebugGizmos.h"
#include "ui/guides/Jiantou.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/guides/VehicleGauges.h"
#include "ui/hud/AmmoCountUiText.h"
#include "ui/hud/BattleFlagPanel.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/KillIndicator.h"
#include "ui/hud/KillIndicatorUi.h"
#include "ui/hud/KillInfoItem.h"
#include "ui/hud/OverlayUi.h"
#include "ui/hud/ScoreboardActorEntry.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/hud/SpawnCountdownUi.h"
#include "ui/hud/VictoryUi.h"
#include "ui/loadout/InGameWeaponBagUI.h"
#include "ui/loadout/InGameWeaponUIItem.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/loadout/WeaponInfo.h"
#include "ui/loadout/WeaponPhotoShoot.h"
#include "ui/loadout/WeaponSelectedAD.h"
#include "ui/loadout/WeaponSelectionUi.h"
#include "ui/map/ActorBlip.h"
#include "ui/map/BattlePlanUi.h"
#include "ui/map/MinimapBlip.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyPanel.h"
#include "ui/map/StrategyUi.h"
#include "ui/map/TacticsOrderIndicator.h"
#include "ui/map/TacticsPoint.h"
#include "ui/map/VehicleBlip.h"
#include "ui/menus/ConfigFlagsUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/menus/LoadingScreen.h"
#include "ui/menus/SetFlowTexMaterial.h"
#include "ui/modes/ArrivalFilm.h"
#include "ui/modes/BattleInfantryPanel.h"
#include "ui/modes/BattleUi.h"
#include "ui/modes/ChargePrompt.h"
#include "ui/modes/DominationFlagEntry.h"
#include "ui/modes/DominationUi.h"
#include "ui/modes/MissionTalk.h"
#include "ui/modes/PointMatchUi.h"
#include "ui/modes/ScriptureUI.h"
#include "ui/modes/SkirmishUi.h"
#include "ui/modes/SpecOpsDialog.h"
#include "ui/modes/SpecOpsUi.h"
#include "ui/modes/SpookOpsUi.h"
#include "ui/motion/HoverMotions.h"
#include "ui/motion/PeriodicMotions.h"
#include "ui/motion/UIAnimation.h"
#include "ui/motion/UiElementTracker.h"
#include "ui/options/AudioVolume.h"
#include "ui/options/FramerateLimiter.h"
#include "ui/options/MouseSensitivityLabel.h"
#include "ui/options/ObjectOptionsToggler.h"
#include "ui/options/OptionDropdown.h"
#include "ui/options/OptionHints.h"
#include "ui/options/OptionResolution.h"
#include "ui/options/OptionSlider.h"
#include "ui/options/OptionToggle.h"
#include "ui/options/Options.h"
#include "ui/options/QualitySwitcher.h"

// Lines can be moved as long as each class stays behind its base. The list follows no strict
// alphabet, so search for a name before adding it.
void RegisterUi()
{
    Register<SpriteActorDatabase>();
    Register<AIName>();
    Register<AmmoCountUiText>();
    // The base of AnimatorDialogActor on the next line, so these two can't change places.
    Register<BaseDialogActor>();
    Register<AnimatorDialogActor>();
    Register<AudioVolume>();
    Register<BattleFlagPanel>();
    Register<BattleInfantryPanel>();
    Register<BattlePlanUi>();
    Register<BattleUi>();
    Register<ChangeLangButtons>();
    // This name and the next begin with a small letter, as the classes do; the template argument
    // has to match them exactly.
    Register<multiLangHandler>();
    Register<multiLangImageHandler>();
    Register<ButtonHoverTransition>();
    Register<ConfigFlagsUi>();
    Register<DetectionBlip>();
    Register<DetectionIndicator>();
    Register<DetectionUi>();
    Register<DominationFlagEntry>();
    // No include above bears this name: it comes with a header named after something else, as
    // ButtonHoverTransition, KeyStart and SliderLabel do.
    Register<DropdownExplanation>();
    Register<DominationUi>();
    Register<EffectUi>();
    // AnimatorDialogActor, registered earlier, already has fields for Eyes and Mouth, so a class
    // that is only referred to may come after the one that refers to it.
    Register<Eyes>();
    Register<FlagArrow>();
    Register<FramerateLimiter>();
    Register<IngameDebugGizmos>();
    Register<IngameMenuUi>();
    Register<IngameUi>();
    Register<InGameWeaponBagUI>();
    Register<InGameWeaponUIItem>();
    Register<Jiantou>();
    Register<KeyPointer>();
    Register<KeyStart>();
    Register<KillIndicator>();
    Register<KillIndicatorUi>();
    Register<KillInfoItem>();
    Register<LoadingScreen>();
    Register<SetFlowTexMaterial>();
    Register<LoadoutUi>();
    Register<MinimapBlip>();
    Register<VehicleBlip>(); // its base has to come first
    Register<MinimapCamera>();
    Register<MinimapUi>();
    Register<MouseSensitivityLabel>();
    Register<Mouth>();
    Register<MoveOnHover>();
    Register<ObjectOptionsToggler>();
    Register<ObjectiveEntry>();
    Register<ObjectiveUi>();
    Register<OptionDropdown>();
    Register<OptionResolution>();
    // The getters of Options are static and need no object; its Awake, which loads the key
    // bindings, does.
    Register<Options>();
    Register<OptionSlider>();
    Register<OptionToggle>();
    Register<OverlayUi>();
    Register<PointMatchUi>();
    Register<PulsingGraphic>();
    Register<QualitySwitcher>();
    Register<RefreshRateText>();
    Register<BotNamesText>();
    Register<RuntimePortraitGenerator>();
    // ScoreboardUi, on the next line, holds a prefab of this type and copies it for each soldier
    // it lists.
    Register<ScoreboardActorEntry>();
    Register<ScoreboardUi>();
    Register<ScriptureUI>();
    Register<SkirmishUi>();
    Register<SpecOpsUi>();
    Register<SpecOpsDialog>();
    // DialogCanvas reaches this class by a dynamic_cast from BaseDialogActor, so keep it behind
    // that one.
    Register<SpriteDialogActor>();
    Register<DialogPlayerBase>();
    Register<IngameDialog>();
    // Holds the lines that DialogCanvas plays, one after the other.
    Register<DialogRecord>();
    Register<DialogCanvas>();
    Register<MissionConversation>();
    Register<MissionRadio>();
    Register<MissionObjective>();
    // Its AdvanceDialog is described to the engine by name and passes the call on to the
    // DialogCanvas instance.
    Register<DialogAnimationEventListener>();
    Register<SkippableFilm>();
    Register<HqTransmission>();
    Register<UfoHqMessageSwitcher>();
    Register<ArrivalFilm>();
    Register<ChargePrompt>();
    Register<SpawnCountdownUi>();
    Register<SliderLabel>();
    Register<SpookOpsUi>();
    Register<StrategyPanel>();
    Register<StrategyUi>();
    Register<TacticsOrderIndicator>();
    Register<TacticsPoint>();
    // Holds a second place for a part of the display, which Exchange swaps with the present one.
    Register<TouchPlace>();
    Register<UIAnimation>();
    Register<UiAnimator>();
    Register<UiAnimatorExtended>();
    Register<UiElementTracker>();
    Register<VictoryUi>();
    Register<VisibleOnDropdownValue>();
    Register<WeaponInfo>();
    Register<WeaponPhotoShoot>();
    Register<WeaponSelectedAD>();
    Register<WeaponSelectionUi>();
    Register<HeadingGuide>();
    Register<RollGuide>();
    Register<PitchRollGuide>();
    Register<PlaneHud>();
    Register<HelicopterHud>();
    Register<Speedometer>();
    Register<GearIndicator>();
    Register<StatusIndicator>();
    Register<WeaponStatusIndicator>();
    Register<CountermeasureStatusIndicator>();
    Register<MountedStabilizedTurretUIAimIndicator>();
    // A new class can go to the end like this one, which puts it behind any base in the list.
    Register<ActorBlip>();
}
