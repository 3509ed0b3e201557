#pragma once

#include "core/CalderscriptEvents.h"
#include "engine/scene/Behaviour.h"

#include <memory>

class ScriptEngine;

/// The way from the game to its scripts.
class CalderscriptManager : public Behaviour
{
public:
    CalderscriptManager();
    ~CalderscriptManager() override;

    void Awake() override;

    static inline CalderscriptEvents& events = gameEvents;

private:
    std::unique_ptr<ScriptEngine> engine;
};
