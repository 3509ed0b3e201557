/*
 * Puts events of the battle to the script and falls back on GameModeBase when there is no script
 * or it doesn't deal with them. Awake finds the script, gives it functions to call and then lets
 * it change the rules. For the events after the start, a Question makes an object with the
 * details, passes it to one method of the script and destroys it afterwards.
 */
#include "scripting/modes/ScriptedGameMode.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "scripting/Crossing.h"
#include "scripting/ScriptEngine.h"
#include "scripting/ScriptedBehaviour.h"
#include "scripting/modes/ModeArguments.h"

namespace
{
/// Something that a script is asked about. It ends with the answer.
template <class T>
class Question
{
public:
    template <class... A>
    explicit Question(A&&... details) : about(*new T(std::forward<A>(details)...))
    {
    }
    // A script can't keep the object for later: it ends with the Question, even if Lua still
    // refers to it.
    ~Question() { DestroyNow(about); }
    Question(const Question&) = delete;

    /// Whether the script has dealt with it.
    bool Ask(const Ref<ScriptedBehaviour>& script, const char* method)
    {
        const Ref<T> argument(about);
        return script && script->Call(script->GetMethod(method), {{pushToScripts<Ref<T>>, &argument}});
    }

    T& about;
};

/// self:Win(Team.Blue) and self.Win(Team.Blue)
template <void (*work)(ScriptedGameMode& mode, int team)>
int TakeTeam(lua_State* lua)
{
    // This leaves the team on top: a table in first place is taken for self, and further arguments
    // are dropped. A missing team becomes nil, which CheckElement then gets to see.
    lua_settop(lua, lua_istable(lua, 1) ? 2 : 1);
    CheckElement(lua, Crossing<Team>::parameter, 1);
    const auto team = static_cast<int>(Crossing<Team>::Get(lua, -1));
    work(static_cast<ScriptedGameMode&>(ToLiveObject(lua, lua_upvalueindex(1))), team);
    return 0;
}

void SpawnTeam(ScriptedGameMode& mode, int team)
{
    mode.SpawnDeadActorsOfTeam(team, true);
}
void LetWin(ScriptedGameMode& mode, int team)
{
    mode.Win(team);
}
} // namespace

void ScriptedGameMode::Describe(Class<ScriptedGameMode>& type)
{
    type.Order(1); // after its script
    type.Field("script", &ScriptedGameMode::script).Unsaved();
}

void ScriptedGameMode::Awake()
{
    GameModeBase::Awake();
    script = FindComponent<ScriptedBehaviour>();
    if (script && script->GetSelf())
        OfferFunctions();
    // The functions are offered first, so on_modify_rules already finds them in self. SetEnabled
    // has to come after the answer, because spawnDeadActors decides whether Update goes on
    // spawning the dead.
    ModifyRules();
    SetEnabled(rules->spawnDeadActors);
}

void ScriptedGameMode::OnDestroy()
{
    if (rules)
        DestroyNow(*rules);
}

void ScriptedGameMode::OfferFunctions()
{
    constexpr std::pair<const char*, lua_CFunction> functions[] = {
        {"SpawnDeadActorsOfTeam", &Entry<TakeTeam<SpawnTeam>>},
        {"Win", &Entry<TakeTeam<LetWin>>},
    };
    lua_State* const lua = Running::now;
    script->GetSelf().Push(lua);
    for (const auto& [name, function] : functions)
    {
        lua_pushstring(lua, name);
        // The mode becomes upvalue 1 of the function, which is where TakeTeam looks for it.
        PushObject(lua, nullptr, this);
        lua_pushcclosure(lua, function, 1);
        lua_rawset(lua, -3);
    }
    lua_pop(lua, 1);
}

void ScriptedGameMode::ModifyRules()
{
    rules = *new SgmModifyRulesArgs;
    // Five of the rules come from the parameters and return to them; spawnDeadActors and
    // difficulty live in this object alone.
    rules->CopyFrom(CurrentBattle::GameParameters());
    if (script)
        script->Call(script->GetMethod("on_modify_rules"),
                     {{pushToScripts<Ref<SgmModifyRulesArgs>>, &rules}});
    rules->CopyTo(CurrentBattle::GameParameters());
}

void ScriptedGameMode::StartGame()
{
    GameModeBase::StartGame();
    // Unlike in the handlers below, the base has run in any case; the script replaces only the
    // default soldiers.
    if (!script || !script->Call(script->GetMethod("on_start_game")))
        ActorManager::instance->CreateDefaultAiActors(true);
}

void ScriptedGameMode::PlayerAcceptedLoadoutFirstTime()
{
    if (!Question<SgmLoadoutAcceptedArgs>(true).Ask(script, "on_loadout_accepted"))
        GameModeBase::PlayerAcceptedLoadoutFirstTime();
}

void ScriptedGameMode::SpawnActorList(ActorList actorsToSpawn, int team)
{
    Question<SgmSpawnActorsArgs> question(std::move(actorsToSpawn), team);
    // The list has been moved into the question, so it is fetched from there, with whatever the
    // script changed before it declined.
    if (!question.Ask(script, "on_spawn_actors"))
        GameModeBase::SpawnActorList(question.about.GetActors(), team);
}

void ScriptedGameMode::ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill)
{
    if (!Question<SgmActorDiedArgs>(actor, position, wasSilentKill).Ask(script, "on_actor_died"))
        GameModeBase::ActorDied(actor, position, wasSilentKill);
}

void ScriptedGameMode::CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner)
{
    if (!Question<SgmPointCapturedArgs>(capturePoint, oldOwner, initialOwner)
             .Ask(script, "on_point_captured"))
        GameModeBase::CapturePointChangedOwner(capturePoint, oldOwner, initialOwner);
}
