#include "scripting/CalderscriptManager.h"

#include "scripting/ScriptEngine.h"
#include "scripting/bindings/Bindings.h"

CalderscriptManager::CalderscriptManager() = default;
CalderscriptManager::~CalderscriptManager() = default;

void CalderscriptManager::Awake()
{
    engine = std::make_unique<ScriptEngine>(&ExposeAll);
}
