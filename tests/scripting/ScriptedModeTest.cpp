/*
 * Plays battles whose game mode is a prefab made of a ScriptedGameMode and a ScriptedBehaviour,
 * and checks what Lua can change in them. GetRules wraps a script into battle parameters, a
 * TestLevel starts the battle with them, and GetWords takes the printed words out of its log. The
 * battle, its actors and its mode are then read through statics, so a level has to be started
 * first.
 */
#include "support/Project.h"
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "scripting/ScriptSource.h"
#include "scripting/ScriptedBehaviour.h"
#include "soldiers/Fighter.h"

namespace
{
/// A battle by the rules of a script, between ten soldiers.
GameModeParameters GetRules(const std::string& script)
{
    GameModeParameters parameters = TestLevel::GetParameters();
    GameObject& mode =
        ReadTemplate(R"({"components": {"ScriptedGameMode": {}, "ScriptedBehaviour": {}}})", "scripted mode");
    auto& source = *new ScriptSource;
    source.file = "scripts/Rules.lua";
    source.text = "local Rules = behaviour('Rules')\n" + script;
    mode.GetComponent<ScriptedBehaviour>().source = source;
    parameters.gameModePrefab = mode;
    parameters.actorCount = 10;
    // Half of ten actors, hence five on each team unless the script decides otherwise.
    parameters.balance = 0.5f;
    return parameters;
}

// Empties the log while reading it, so a second call returns just what was printed since the
// first.
std::string GetWords(TestLevel& level)
{
    std::string words;
    for (const std::string& text : std::exchange(level.log.texts, {}))
        if (text.starts_with("Lua: ") && !text.starts_with("Lua: Loading"))
            words += text.substr(5) + "; ";
    return words;
}

std::size_t CountAlive()
{
    return ActorManager::AliveActorsOnTeam(0).size() + ActorManager::AliveActorsOnTeam(1).size();
}
} // namespace

TEST(ScriptedMode, PlaysAsUsualWhereItsScriptSaysNothing)
{
    const TestLevel level("flat", GetRules(""));
    EXPECT_EQ(ActorManager::ActorsOnTeam(0).size(), 5u);
    EXPECT_EQ(ActorManager::ActorsOnTeam(1).size(), 5u);
    TestLevel::Run(8);
    EXPECT_EQ(CountAlive(), 10u);
}

TEST(ScriptedMode, ItsScriptChangesTheRules)
{
    TestLevel level("flat", GetRules(R"(
        function Rules:OnModifyRules(rules)
            rules.playerTeam, rules.noVehicles = Team.Red, false
            print(pcall(function() rules.difficulty = 2 end))
        end
        function Rules:OnPointCaptured(change)
            print(change.initialOwner, change.newOwner)
            return true
        end
        function Rules:OnStartGame()
            print("start")
            for i = 1, 3 do ActorManager.CreateAIActor(Team.Blue) end
            return true
        end
        function Rules:OnSpawnActors(wave)
            table.remove(wave.actorsToSpawn)
            wave.actorsToSpawn[5] = "nobody"
        end
        function Rules:OnActorDied(death)
            local place = death.position
            death.position.x = place.x + 1
            print(death.position == place, death.silentKill)
            self.Win(Team.Blue)
        end)"));
    EXPECT_EQ(CurrentBattle::PlayerTeam(), 1);
    // The three that OnStartGame creates, with none of the usual five beside them.
    EXPECT_EQ(ActorManager::ActorsOnTeam(0).size(), 3u);
    EXPECT_EQ(GetWords(level), "false\tscripts/Rules.lua:5: SgmModifyRulesArgs.difficulty can't be set; "
                               "true\tBlue; true\tRed; start; ");

    // Of three dead soldiers table.remove leaves two; the string at index 5, behind a gap, spawns
    // nobody.
    GameModeBase::instance->SpawnDeadActorsOfTeam(0, true);
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(0).size(), 2u);
    Ref<Fighter>(ActorManager::AliveActorsOnTeam(0).at(0))->Die({}, {}, false);
    // The position is handed out as a copy, so adding 1 to its x leaves the death's own position
    // equal to "place".
    EXPECT_EQ(GetWords(level), "true\tfalse; ");
    EXPECT_EQ(GameModeBase::instance->winner, 0);
}

TEST(ScriptedMode, BotsPlayTheSample)
{
    // The game manager has to exist before it can be given a mod to test.
    TestLevel::StartGame();
    GameManager::instance->TestContentMod(InProject("mods/sample-mode"));
    GameModeParameters rules = GetRules("");
    rules.gameModePrefab = GameManager::instance->editorTestGameModePrefab;
    TestLevel level("front", rules);
    EXPECT_EQ(GameModeBase::instance->gameModeName, "King of the Hill");
    for (int i = 0; i < 100 && !GameModeBase::instance->HasEnded(); ++i)
        TestLevel::Run(10);
    EXPECT_TRUE(GameModeBase::instance->HasEnded()) << GetWords(level);
}

TEST(ScriptedMode, OpensFromItsOwnScene)
{
    TestLevel::StartGame();
    World::Clear();
    LogRecorder log;
    Scene::Load("ModeTest");
    // Waits up to 1000 frames, about 17 seconds of play; the instance is tested first because it
    // may still be null.
    for (int i = 0; i < 1000 && !(GameManager::instance && GameManager::instance->ingame); ++i)
        World::RunFrame(1 / 60.0f);
    EXPECT_EQ(GameModeBase::instance->GetGameObject().name, "First to Ten(Clone)");
    EXPECT_EQ(ActorManager::instance->actors.size(), 10u);
    // The message is built on failure alone, so an empty list is not indexed.
    EXPECT_TRUE(log.exceptions.empty()) << log.exceptions[0];
    World::Clear();
}
