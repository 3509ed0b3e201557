/*
 * Connects the script engine to the life of the game. Awake builds the engine and hooks up the
 * listeners, Start greets the modder in the console, and Update serves the debugger and handles
 * the keys before it looks for changed scripts. The start of a test session runs
 * ParseReloadableJson, and the debug server starts only if that succeeds; from then on Update
 * serves it.
 */
#include "scripting/CalderscriptManager.h"

#include "core/ModFailures.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "mods/ModManager.h"
#include "player/keys/TamberInput.h"
#include "scripting/Creations.h"
#include "scripting/ScriptEngine.h"
#include "scripting/bindings/Bindings.h"
#include "scripting/console/CalderscriptRepl.h"
#include "scripting/console/ScriptConsole.h"
#include "scripting/debugger/DebugServer.h"

#include <filesystem>

namespace
{
std::string GetKeyName(KeyBinds action)
{
    return TamberInput::IsInitialized() ? TamberInput::GetInput(action).PositiveLabel() : "a key";
}
} // namespace

// Both are defined here because the unique_ptr members need the complete ScriptEngine and
// DebugServer to delete them.
CalderscriptManager::CalderscriptManager() = default;
CalderscriptManager::~CalderscriptManager() = default;

void CalderscriptManager::Awake()
{
    instance = *this;
    Creations::OnGameStart();
    engine = std::make_unique<ScriptEngine>(&ExposeAll);
    Scene::OnLoaded().AddListener(*this, [](const Ref<Scene>&) { Creations::OnLevelEnd(); });
    GameManager::onTestSession.AddListener(*this, [this] { OnStartTestSession(); });
    onModderTold.AddListener(*this, [](const std::pair<LogKind, std::string>& told) {
        if (CalderscriptRepl::instance && GameManager::IsTestingContentMod())
            told.first == LogKind::Info ? CalderscriptRepl::instance->AddEntry(told.second)
                                        : CalderscriptRepl::instance->AddError(told.second);
    });
}

void CalderscriptManager::Start()
{
    if (!CalderscriptRepl::instance)
        return;
    for (const std::string& line :
         {std::string("Calderwick Console"), std::string("What scripts print appears here."), std::string(),
          "Use " + GetKeyName(KeyBinds::Console) + " to toggle console",
          "Use " + GetKeyName(KeyBinds::ReloadScripts) + " to reload scripts (Only available in test mode)",
          std::string(), std::string("Ready")})
        CalderscriptRepl::instance->AddEntry(line);
}

void CalderscriptManager::Update()
{
    ScriptEngine::StartFrame();
    // Comes before the input check, so a debugger is served even while there is no input yet.
    if (server)
        server->Serve();
    if (!TamberInput::IsInitialized())
        return;
    if (CalderscriptRepl::instance && TamberInput::GetButtonDown(KeyBinds::Console))
        CalderscriptRepl::instance->Toggle();
    if (TamberInput::GetButtonDown(KeyBinds::ReloadScripts))
        GameManager::IsTestingContentMod()
            ? ScriptEngine::ReloadScripts()
            : ScriptConsole::LogInfo("Script reloading is only available in Test mode");
    if (!GameManager::IsTestingContentMod())
        return;
    constexpr double pause = 0.4; // seconds
    // A look at 10.0 sets nextLook to 10.4, so frames before that return here. nextLook starts at
    // 0, so the first frame of testing looks at once.
    if (Time::realNow < nextLook)
        return;
    nextLook = Time::realNow + pause;
    ScriptEngine::ReloadChangedScripts();
}

void CalderscriptManager::OnStartTestSession()
{
    if (ParseReloadableJson())
        StartDebugServer();
}

// True means that the description could be read, even if it lists no files; a missing one or a
// JSON error gives false.
bool CalderscriptManager::ParseReloadableJson()
try
{
    const std::string file = ModManager::ModStagingPath() + "/reloadable.json";
    Log("Parse reloadable.json file at " + file);
    if (!std::filesystem::exists(file))
    {
        Log(LogKind::Error, "No test session description file found.");
        return false;
    }
    const Json session = ParseJson(ReadText(file), file);
    const std::vector<std::string> sources = session.value("textAssets", std::vector<std::string>());
    Log("Loading reloadable.json file");
    Log("text assets: " + std::to_string(sources.size()));
    // The file name without its extension becomes the script's name: mods/spider.lua replaces
    // spider. Missing files and other extensions are passed over silently. The comparison is
    // case-sensitive, so spider.LUA is passed over too.
    for (const std::filesystem::path source : sources)
        if (std::filesystem::exists(source) && (source.extension() == ".txt" || source.extension() == ".lua"))
            ScriptEngine::ReplaceSource(source.stem(), source);
    return true;
}
catch (const Json::exception& error)
{
    Log(LogKind::Error, std::string("reloadable.json: ") + error.what());
    return false;
}

void CalderscriptManager::StartDebugServer()
try
{
    // A server from an earlier test session is kept.
    if (server)
        return;
    // If the constructor throws, server stays empty, and the next test session tries again.
    server = std::make_unique<DebugServer>();
    ScriptConsole::LogInfo("Calderscript Debug Server listening to port " +
                           std::to_string(server->GetPort()));
}
catch (const std::exception& error)
{
    ScriptConsole::LogError("Unable to start Calderscript Debug Server: " + std::string(error.what()));
}
