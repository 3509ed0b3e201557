#pragma once

#include "support/TestLevel.h"

#include "scripting/ScriptedBehaviour.h"
#include "soldiers/Fighter.h"

/// What a script does, and what it says then, or how that begins.
struct ScriptLine
{
    const char *script, *words;
};

/// A battle with two soldiers, and scripts in it whose words are kept.
class ScriptWorld
{
public:
    ScriptWorld();
    explicit ScriptWorld(const GameModeParameters& parameters);
    ~ScriptWorld();

    /// A behaviour of the mod, of the class that the text defines. ann and bob are its targets.
    static ScriptedBehaviour& Add(const std::string& name, const std::string& text,
                                  const std::string& mod = "mods/one");

    /// What a piece of script prints, or the first line of its error, without its place.
    std::string Run(const std::string& text, const std::string& mod = "mods/one");
    void Check(std::initializer_list<ScriptLine> lines); // one after the other
    std::string GetWords();
    static void RunFrames(int count);
    static std::string AddMod(const std::string& name); // another one, gives its path

    TestLevel level;
    Ref<Fighter> ann, bob;

private:
    int pieces = 0;
};

bool HaveScriptsSaid(const LogRecorder& log, const std::string& words);
void CheckScripts(std::initializer_list<ScriptLine> lines); // in a battle of their own
