#pragma once

#include "core/CalderscriptEvents.h"
#include "engine/scene/Behaviour.h"

#include <memory>

class DebugServer;
class ScriptEngine;

/// The way from the game to its scripts, and to whoever writes them: his changes count while the game runs,
/// and his editor can stop a script and look into it.
class CalderscriptManager : public Behaviour
{
public:
    CalderscriptManager();
    ~CalderscriptManager() override;

    void Awake() override;
    void Start() override;
    void Update() override;

    static inline CalderscriptEvents& events = gameEvents;
    static inline Ref<CalderscriptManager> instance;

private:
    void OnStartTestSession();
    bool ParseReloadableJson();
    void StartDebugServer();

    std::unique_ptr<ScriptEngine> engine;
    std::unique_ptr<DebugServer> server;
    double nextLook = 0; // real time, at the files
};
