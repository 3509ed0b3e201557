/*
 * Gives scripts their view of a running battle: soldiers, vehicles, spawn points, weapons, team
 * names and colours, and the player's own controls. ExposeBattle fills one table for each static
 * class, with lambdas, game functions or the helpers above it as rows. The helpers adapt the game
 * to scripts: they drop removed objects from lists, turn a Team into the number the game expects,
 * answer with a fallback where the registry throws, and refuse some calls with a ScriptError. The
 * data itself stays in the game's singletons, which have to exist when a row needs them.
 */
#include "ai/squads/Squad.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "core/ColorScheme.h"
#include "core/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "game/GameManager.h"
#include "places/CapturePoint.h"
#include "places/Team.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/cameras/PlayerView.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/Actor.h"
#include "ui/hud/IngameUi.h"
#include "vehicles/Vehicle.h"
#include "weapons/NightVision.h"
#include "weapons/WeaponManager.h"

#include <algorithm>

namespace
{
ActorManager& Registry()
{
    return *ActorManager::instance;
}

/// What scripts have removed leaves holes in the registry.
template <class T>
std::vector<Ref<T>> Existing(std::vector<Ref<T>> list)
{
    // The list came in by value, so the holes are dropped from a copy and the registry's own list
    // stays as it is.
    std::erase_if(list, [](const Ref<T>& each) { return !each; });
    return list;
}

/// Nobody sees or measures whom the registry doesn't know.
template <class T, class Question>
T Ask(T otherwise, const Question& question)
try
{
    return question();
}
catch (const std::exception&)
{
    return otherwise;
}

bool CanSeePlayer(const Actor& actor)
{
    return Ask(false, [&] { return ActorManager::ActorCanSeePlayer(actor); });
}

bool CanSeeEachOther(const Actor& a, const Actor& b)
{
    // As soon as one of the two isn't run by the AI, the question becomes whether the other sees
    // the player. If a is a bot and b is the player, a is asked; if a is the player, b is.
    if (!a.aiControlled || !b.aiControlled)
        return CanSeePlayer(a.aiControlled ? a : b);
    if (a.team != b.team)
        return Ask(false, [&] { return ActorManager::ActorsCanSeeEachOther(a, b); });
    // Teammates are checked here directly: both must be alive, and the line between their centres
    // must not be blocked by scenery or air. Distance and viewing direction play no part.
    return !a.dead && !b.dead &&
           !Physics::IsBlocked(a.CenterPosition(), b.CenterPosition(), Layer::Scenery | Layer::Air);
}

float GetDistance(const Actor& a, const Actor& b)
{
    // Teammates are measured from their present positions; for opponents the registry answers, and
    // -1 tells a script that it couldn't.
    if (a.team == b.team)
        return Distance(a.Position(), b.Position());
    return Ask(-1.0f, [&] { return ActorManager::ActorsDistance(a, b); });
}

std::vector<Ref<CapturePoint>> GetCapturePoints()
{
    std::vector<Ref<CapturePoint>> found;
    // Capture points are spawn points of a derived class, so the cast picks them out. The holes
    // must go first, because the point is dereferenced.
    for (const Ref<SpawnPoint>& point : Existing(Registry().spawnPoints))
        if (auto* const capture = dynamic_cast<CapturePoint*>(&*point))
            found.emplace_back(*capture);
    return found;
}

template <class T>
std::vector<Ref<T>> OwnedBy(Team team, std::vector<Ref<T>> points)
{
    // The points are dereferenced, so the list must have no holes left; both callers see to that
    // through Existing.
    std::erase_if(points, [&](const Ref<T>& point) { return point->owner != static_cast<int>(team); });
    return points;
}

Actor& CreateBot(int team)
{
    // The number comes from a cast Team and may be something other than 0 or 1. Such a call ends
    // before any steps are counted.
    if (team != 0 && team != 1)
        throw ScriptError("a soldier needs a team");
    // The cost is counted before the soldier is made, so if counting throws, nobody is left behind
    // in the battle.
    CountSteps(Running::now, 5000);
    Actor& made = Registry().CreateAIActor(team);
    Creations::Note(made.GetGameObject());
    return made;
}

void TakeOver(Actor& bot)
{
    // The soldier must be run by the AI, and a spectator has no soldier of his own to give up for
    // him, so both cases are refused before the game is touched.
    if (!bot.aiControlled || CurrentBattle::IsSpectating())
        throw ScriptError("only a player who fights can take over a bot");
    if (bot.dead)
        throw ScriptError("a dead bot can't be taken over, but SpawnAt wakes him up");
    ActorManager::PlayerTakeOverBot(bot);
}

FpsActorController& GetPlayer()
{
    // The instance must exist before this is called; the squad row tests for it and gives an empty
    // Ref otherwise.
    return *FpsActorController::instance;
}
void MovePlayer(const Vector3& delta)
{
    GetPlayer().Move(delta);
    // The move changes where the player stands, so the values his Actor caches are refreshed at
    // once. Otherwise a script that reads them in its next line could still find those from before
    // the move.
    Ref<Actor>(Registry().player)->UpdateCachedValues();
}
int GetEnemyTeam()
{
    // Team 0 gives 1 and team 1 gives 0. A player team of -1 would give 2, which the clamp brings
    // down to 1, so the result is a valid team in any case.
    return std::clamp(1 - CurrentBattle::PlayerTeam(), 0, 1);
}

/// A function of the game for which a team is a number.
template <auto function>
auto For(Team team)
{
    return function(static_cast<int>(team));
}
template <auto function>
Ref<WeaponEntry> PickFor(const LoadoutPickStrategy& strategy, Team team)
{
    return function(strategy, static_cast<int>(team));
}
} // namespace

void ExposeBattle()
{
    using Manager = ActorManager;
    ExposeStatic("ActorManager") = {
        {"actors", [] { return Existing(Registry().actors); }},
        {"player", []() -> Ref<Actor> { return Registry().player; }},
        {"vehicles", [] { return Existing(Registry().vehicles); }},
        {"ladders", [] { return Existing(Registry().ladders); }},
        {"spawnPoints", [] { return Existing(Registry().spawnPoints); }},
        {"capturePoints", GetCapturePoints},
        {"ActorCanSeePlayer(a)", CanSeePlayer},
        {"ActorsCanSeeEachOther(a, b)", CanSeeEachOther},
        {"ActorDistanceToPlayer(a)", [](const Actor& a) { return Manager::ActorDistanceToPlayer(a); }},
        {"ActorsDistance(a, b)", GetDistance},
        {"ActorsInRange(point, range)", Manager::ActorsInRange},
        {"AliveActorsInRange(point, range)", Manager::AliveActorsInRange},
        {"GetActorsOnTeam(team)",
         [](Team team) { return Existing(Manager::ActorsOnTeam(static_cast<int>(team))); }},
        {"GetAliveActorsOnTeam(team)",
         [](Team team) { return Existing(Manager::AliveActorsOnTeam(static_cast<int>(team))); }},
        {"GetSquadsOnTeam(team)",
         [](Team team) { return Existing(Manager::GetSquadsOnTeam(static_cast<int>(team))); }},
        {"GetNumberOfBotsInTeam(team)", For<Manager::GetNumberOfBotsInTeam>},
        {"IsTeamDead(team)", For<Manager::AllActorsOnTeamAreDead>},
        {"GetSpawnPointsOwnedByTeam(team)",
         [](Team team) { return OwnedBy(team, Existing(Registry().spawnPoints)); }},
        {"GetCapturePointsOwnedByTeam(team)", [](Team team) { return OwnedBy(team, GetCapturePoints()); }},
        {"TeamHasAnySpawnPoint(team)", For<Manager::TeamHasAnySpawnPoint>},
        {"RandomSpawnPoint()", Manager::RandomSpawnPoint},
        {"RandomSpawnPointForTeam(team)", For<Manager::RandomSpawnPointForTeam>},
        {"RandomFrontlineSpawnPointForTeam(team)", For<Manager::RandomFrontlineSpawnPointForTeam>},
        {"RandomEnemySpawnPoint(team)", For<Manager::RandomEnemySpawnPoint>},
        {"CreateAIActor(team)", [](Team team) -> Actor& { return CreateBot(static_cast<int>(team)); }},
        {"PlayerTakeOverBot(actor)", TakeOver},
        {"SetTeamSkin(team, skin)",
         [](Team team, ActorSkin& skin) { Manager::SetGlobalTeamSkin(static_cast<int>(team), skin); }},
    };

    using Weapons = WeaponManager;
    ExposeStatic("WeaponManager") = {
        {"allWeapons", [] { return Existing(Weapons::instance->allWeapons); }},
        {"GetAiWeaponPrimary(strategy, team)", PickFor<Weapons::GetAiWeaponPrimary>},
        {"GetAiWeaponSecondary(strategy, team)", PickFor<Weapons::GetAiWeaponSecondary>},
        {"GetAiWeaponAllGear(strategy, team)", PickFor<Weapons::GetAiWeaponAllGear>},
        {"GetAiWeaponLargeGear(strategy, team)", PickFor<Weapons::GetAiWeaponLargeGear>},
        {"GetAiWeaponSmallGear(strategy, team)", PickFor<Weapons::GetAiWeaponSmallGear>},
        {"IsWeaponAvailableToTeam(entry, team)",
         [](const Ref<WeaponEntry>& entry, Team team) {
             // The checked access makes a team number outside the list throw instead of reading
             // beyond its end.
             return CurrentBattle::instance->teamInfo.team.at(static_cast<int>(team))
                 .IsWeaponEntryAvailable(entry);
         }},
    };

    // The player's HUD is asked whether it is hidden but told whether to be visible, so reading
    // turns the answer round and writing doesn't.
    ExposeStatic("GameManager") = {
        {"hudGameModeEnabled", [] { return GameManager::instance->hudEnabled; },
         [](bool value) { GameManager::instance->hudEnabled = value; }},
        {"hudPlayerEnabled", [] { return !IngameUi::IsHidden(); }, IngameUi::SetVisibility},
        {"buildNumber", [] { return GameManager::instance->buildNumber; }},
        {"isBetaBuild", [] { return GameManager::instance->isBeta; }},
        {"isPaused", CurrentBattle::IsPaused},
        {"GetTeamName(team)", For<CurrentBattle::GetTeamName>},
        {"GetRichTextColorTeamName(team)", For<CurrentBattle::GetRichTextColorTeamName>},
    };

    ExposeStatic("ColorScheme") = {
        {"GetTeamColor(team)", For<ColorScheme::TeamColor>},
        {"GetTeamColorBrighter(team)", For<ColorScheme::TeamColorBrighter>},
        {"RichTextColorTag(color)", ColorScheme::RichTextColorTag},
    };

    // The two render modes come down to one switch: ShowBody(false) for first person and
    // ShowBody(true) for third.
    ExposeStatic("Player") = {
        {"actor", []() -> Ref<Actor> { return Registry().player; }},
        {"team", [] { return Team(CurrentBattle::PlayerTeam()); }},
        {"enemyTeam", [] { return Team(GetEnemyTeam()); }},
        {"isSpectator", CurrentBattle::IsSpectating},
        {"squad", [] { return FpsActorController::instance ? GetPlayer().playerSquad : Ref<Squad>(); }},
        {"actorIsGrounded", [] { return GetPlayer().OnGround(); }},
        {"nighvisionEnabled", [] { return NightVision::isEnabled; }},
        {"allowMouseLook", [] { return GetPlayer().allowMouseLookCalderscriptOverride; },
         [](bool value) { GetPlayer().allowMouseLookCalderscriptOverride = value; }},
        {"MoveActor(delta)", MovePlayer},
        {"ResetVelocity()", [] { GetPlayer().mover->ResetVelocity(); }},
        {"ResetSliding()", [] { GetPlayer().mover->ResetVelocity(); }}, // nothing else slides him
        {"SetFirstPersonRenderMode()", [] { GetPlayer().view->ShowBody(false); }},
        {"SetThirdPersonRenderMode()", [] { GetPlayer().view->ShowBody(true); }},
    };
}
