/*
 * Answers questions about the current battle for code that knows only the static instance: the
 * player's team and camera, team names, and whether a level is being played. Most of it needs that
 * instance to be set.
 */
#include "battle/CurrentBattle.h"

#include "battle/GameModeParameters.h"
#include "core/ColorScheme.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "localisation/Texts.h"

CurrentBattle::CurrentBattle() : gameModeParameters(std::make_unique<GameModeParameters>()) {}

// Defined here because the header only declares GameModeParameters, and the unique_ptr needs the
// whole type to delete it.
CurrentBattle::~CurrentBattle() = default;

int CurrentBattle::PlayerTeam()
{
    return GameParameters().playerTeam;
}

bool CurrentBattle::IsInCustomLevel()
{
    return Scene::GetActive().GetBuildIndex() == -1;
}

bool CurrentBattle::IsIngame()
{
    constexpr int lastSceneBeforeLevels = 3; // the loading screen
    return !instance->isInNoGameplayScene &&
           (IsInCustomLevel() || Scene::GetActive().GetBuildIndex() > lastSceneBeforeLevels);
}

std::string CurrentBattle::GetTeamName(int team)
{
    return team == 0 ? "蓝队" : team == 1 ? "红队" : "未知队伍";
}

std::string CurrentBattle::GetRichTextColorTeamName(int team)
{
    // The plain name is a key, so it is translated before the colour tags go around it.
    return ColorScheme::RichTextColorTagOfTeam(team) + Texts::GetValue(GetTeamName(team)) + "</color>";
}

Vector3 CurrentBattle::GetPlayerCameraPosition()
{
    return GetMainCamera()->GetTransform().GetPosition();
}

void CurrentBattle::ShowConfigFlagsScreen()
{
    Instantiate(*instance->configureFlagPrefab);
}
