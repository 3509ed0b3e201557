/*
 * Runs pieces of Lua in a test battle and gives back what they say. Run wraps its text in the
 * Awake of a new behaviour, Add brings that to life by activating its object, and GetWords takes
 * the words out of the level's log. Since the log is emptied each time, every answer belongs to
 * the latest piece.
 */
#include "scripting/ScriptWorld.h"

#include "support/Project.h"

#include "battle/GameModeParameters.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/scene/World.h"
#include "scripting/ScriptSource.h"
#include "soldiers/ActorController.h"

#include <algorithm>

ScriptWorld::ScriptWorld() : ScriptWorld(TestLevel::GetParameters()) {}

ScriptWorld::ScriptWorld(const GameModeParameters& parameters) : level("flat", parameters)
{
    AddMod("one");
    AddMod("two");
    ann = TestLevel::AddSoldier(0, {0, 0, -20});
    bob = TestLevel::AddSoldier(0, {5, 0, -20});
    ann->name = "Ann";
    bob->name = "Bob";
    for (const Ref<Fighter> actor : {ann, bob})
    {
        actor->controller->SetEnabled(false); // they wait for orders
        actor->GetGameObject().name = actor->name;
    }
    // Lets the battle begin, then drops what was logged on the way.
    RunFrames(1);
    GetWords();
}

ScriptWorld::~ScriptWorld()
{
    GetWords();
    Content::RemoveFolder("mods");
}

std::string ScriptWorld::AddMod(const std::string& name)
{
    Content::AddFolder("mods/" + name, InProject("tests/content"));
    return "mods/" + name;
}

// The object stays inactive until source and targets are set, because activating it runs the
// script's Awake.
ScriptedBehaviour& ScriptWorld::Add(const std::string& name, const std::string& text, const std::string& mod)
{
    auto& source = *new ScriptSource;
    source.file = mod + "/scripts/" + name + ".lua";
    source.text = text;
    GameObject& object = GameObject::Create(name);
    object.SetActive(false);
    auto& script = object.AddComponent<ScriptedBehaviour>();
    script.source = source;
    script.targets = {{"ann", GameObject::Find("Ann")}, {"bob", GameObject::Find("Bob")}};
    object.SetActive(true);
    return script;
}

std::string ScriptWorld::Run(const std::string& text, const std::string& mod)
{
    level.log.texts.clear();
    const std::string name = "piece" + std::to_string(++pieces);
    // The semicolon keeps a text that begins with a bracket from being read as a call of the line
    // before, and the line break before end keeps a closing comment from swallowing it.
    Add(name,
        "local piece = behaviour('" + name +
            "')\nfunction piece:Awake()\nlocal ann = self.targets.ann:GetComponent(Actor)\nlocal bob = "
            "self.targets.bob.GetComponent(Actor);\n" +
            text + "\nend",
        mod);
    return GetWords();
}

std::string ScriptWorld::GetWords()
{
    std::string words;
    for (std::string text : std::exchange(level.log.texts, {}))
    {
        const bool hasFailed = std::ranges::any_of(
            level.log.failures, [&](const auto& failure) { return failure.second == text; });
        if (text.starts_with("Lua: Loading script") || (!text.starts_with("Lua") && !hasFailed))
            continue; // the game may have something to say at any time
        // Only the first line counts, which leaves out a stack trace.
        text = text.substr(0, text.find('\n'));
        for (const std::string speaker : {"Lua: ", "Lua Error: "})
            if (text.starts_with(speaker))
                text.erase(0, speaker.size());
        // Cuts the place of the latest piece wherever it occurs: "mods/one/scripts/piece3.lua:5:
        // oops" becomes "oops". Places in other files stay.
        const std::string file = "scripts/piece" + std::to_string(pieces) + ".lua:";
        for (std::size_t at; (at = text.find(file)) != std::string::npos;)
        {
            const std::size_t start = text.rfind("mods/", at);
            text.erase(start, text.find(": ", at) + 2 - start);
        }
        words += (words.empty() ? "" : "; ") + text;
    }
    level.log.exceptions.clear();
    return words;
}

void ScriptWorld::RunFrames(int count)
{
    for (int i = 0; i < count; ++i)
        World::RunFrame(1 / 60.0f);
}

void ScriptWorld::Check(std::initializer_list<ScriptLine> lines)
{
    for (const ScriptLine& line : lines)
    {
        const std::string words = Run(line.script);
        // Compares only as much as line.words holds, so a long message can be given by its
        // beginning.
        EXPECT_EQ(words.substr(0, std::string(line.words).size()), line.words)
            << line.script << ": " << words;
    }
}

void CheckScripts(std::initializer_list<ScriptLine> lines)
{
    ScriptWorld().Check(lines);
}

// Ask before the next Run or GetWords, as both empty the texts.
bool HaveScriptsSaid(const LogRecorder& log, const std::string& words)
{
    return std::ranges::any_of(log.texts, [&](const std::string& text) {
        return text.starts_with("Lua") && text.find(words) != std::string::npos;
    });
}
