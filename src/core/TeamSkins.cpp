/*
 * Gives a team the skin chosen in the game's team setup, or else a default one, and notes in
 * hasDefaultSkin which of the two it was.
 */
#include "core/Actor.h"
#include "core/ActorManager.h"
#include "core/ActorSkin.h"
#include "core/GameManager.h"

void ActorManager::SetupTeamSkin(int team)
{
    const GameManager& game = *GameManager::instance;
    // Zombie modes don't touch team 0. The difficult mode is asked first, so it wins if both flags
    // are set.
    const Ref<ActorSkin> usual = team == 0                    ? defaultActorSkin
                                 : game.isDifficultZombieMode ? defaultActorSkinZombieDifficult
                                 : game.isZombieMode          ? defaultActorSkinZombie
                                                              : defaultActorSkinRed;
    const Ref<ActorSkin> chosen = game.teamInfo.team.at(team).skin;
    SetGlobalTeamSkin(team, chosen ? chosen : usual);
    hasDefaultSkin[team] = !chosen;
}

void ActorManager::SetGlobalTeamSkin(int team, const Ref<ActorSkin>& skin)
{
    instance->actorSkin.at(team) = skin;
}
