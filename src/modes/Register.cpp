/*
 * Makes the components of the game modes known to the engine, one Register call for each type. It
 * covers the modes themselves, the markers and layouts of a level, and the parts of haunted and
 * scripted missions.
 */
#include "modes/Register.h"

#include "engine/scene/Register.h"
#include "modes/BattleMode.h"
#include "modes/DominationMode.h"
#include "modes/GameModeBase.h"
#include "modes/LevelLayout.h"
#include "modes/PointMatch.h"
#include "modes/SkirmishMode.h"
#include "modes/TestMode.h"
#include "modes/haunted/Ghost.h"
#include "modes/haunted/HalloweenScripture.h"
#include "modes/haunted/SkeletonAltar.h"
#include "modes/haunted/SpiritTrack.h"
#include "modes/haunted/SpookOpsMode.h"
#include "modes/missions/ActorSpawner.h"
#include "modes/missions/PathWalker.h"
#include "modes/missions/ScriptedMode.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/TriggerVolume.h"

// The order of the calls carries meaning, as the note on the last one shows, so put a new type
// where it should act among the others, not just at the end. Its header has to be included above
// as well.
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
    Register<SpookOpsMode>();
    Register<SkeletonAltar>();
    Register<HalloweenScripture>();
    Register<SpiritTrack>();
    Register<Ghost>();
    Register<SpecOpsMode>();
    Register<ScriptedMode>();
    Register<LevelMode>();
    Register<TriggeredComponent>();
    Register<ActorSpawner>();
    Register<MissionEnd>();
    Register<ArrivalTrigger>();
    Register<ScriptedPath>();
    Register<ScriptedPathEdgeModifier>();
    Register<AlertModifier>();
    Register<AnimationModifier>();
    Register<LeanModifier>();
    Register<LookAtModifier>();
    Register<PathWalker>();
    Register<ScriptedPathGroup>();
    Register<TriggerVolume>(); // lies among the places, but acts after the modes
}
