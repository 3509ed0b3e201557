/*
 * Makes the types of the scripting part known to the engine, one call of Register for each, and
 * then tells Content how script files become objects.
 */
#include "scripting/Register.h"

#include "engine/content/Content.h"
#include "engine/scene/Register.h"
#include "scripting/ASLMLock.h"
#include "scripting/CalderscriptManager.h"
#include "scripting/EventListeners.h"
#include "scripting/ScriptSource.h"
#include "scripting/ScriptedBehaviour.h"
#include "scripting/SkinPart.h"
#include "scripting/WidgetEvents.h"
#include "scripting/console/CalderscriptRepl.h"
#include "scripting/console/ValueMonitor.h"
#include "scripting/modes/GameModeTester.h"
#include "scripting/modes/ModeArguments.h"
#include "scripting/modes/ScriptedGameMode.h"

void RegisterScripting()
{
    Register<Object>(); // scripts may be given anything
    Register<CalderscriptManager>();
    Register<EventListeners>();
    Register<ScriptedBehaviour>();
    Register<ASLMLock>();
    Register<ScriptEventCache>();
    Register<ScriptSource>();
    Register<SkinPart>();
    Register<CalderscriptRepl>();
    Register<ValueMonitorCanvas>();
    Register<ValueMonitorPanel>();
    Register<ScriptedGameMode>();
    Register<CsGameMode>();
    Register<GameModeTester>();
    Register<SgmModifyRulesArgs>();
    Register<SgmSpawnActorsArgs>();
    Register<SgmPointCapturedArgs>();
    Register<SgmActorDiedArgs>();
    Register<SgmLoadoutAcceptedArgs>();
    // The function only hands the file on to ScriptSource::Load. It returns a reference, so the
    // loaded source has to be owned elsewhere and outlive this call.
    Content::AddKind({"scripts", "scripts", ".lua",
                      [](const std::string& file) -> Object& { return ScriptSource::Load(file); }});
}
