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
    Content::AddKind({"scripts", "scripts", ".lua",
                      [](const std::string& file) -> Object& { return ScriptSource::Load(file); }});
}
