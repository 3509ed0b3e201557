/*
 * Sends script errors and exceptions to the log always, and to the console if there is one; plain
 * messages reach the log only when there is no console, no stage is open or hasNoReader is set.
 */
#include "scripting/console/ScriptConsole.h"

#include "engine/platform/Log.h"
#include "engine/render/meshes/Stage.h"
#include "scripting/console/CalderscriptRepl.h"

namespace
{
void Tell(LogKind kind, const std::string& message)
{
    Log(kind, "Lua Error: " + message);
    if (CalderscriptRepl::instance)
        CalderscriptRepl::instance->AddError(message);
}
} // namespace

void ScriptConsole::LogInfo(const std::string& message)
{
    if (CalderscriptRepl::instance)
        CalderscriptRepl::instance->AddEntry(message);
    if (!CalderscriptRepl::instance || !Stage::IsOpen() || hasNoReader)
        Log("Lua: " + message);
}

void ScriptConsole::LogError(const std::string& message)
{
    Tell(LogKind::Error, message);
}

void ScriptConsole::LogException(const std::string& message)
{
    Tell(LogKind::Exception, message);
}
