#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "soldiers/body/ActorSkin.h"

namespace
{
void Wear(MeshRenderer& renderer, const MeshSkin& skin, const Ref<Material>& teamMaterial)
{
    if (skin.mesh)
        renderer.mesh = skin.mesh;
    if (skin.palette)
        renderer.palette = skin.palette;
    renderer.materials = skin.materials;
    if (skin.teamMaterial >= 0 && skin.teamMaterial < static_cast<int>(renderer.materials.size()))
        renderer.materials[skin.teamMaterial] = teamMaterial;
    renderer.Refresh();
}
} // namespace

void ActorManager::SetupTeamSkin(int team)
{
    const CurrentBattle& game = *CurrentBattle::instance;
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
    battleNews.onTeamDressed.Raise(team);
}

void ActorManager::ApplyGlobalTeamSkin(MeshRenderer& renderer, int team)
{
    Wear(renderer, instance->actorSkin.at(team)->characterSkin, ColorScheme::GetActorMaterial(team));
}

/// In place of the team's material comes what the team's usual arms are made of.
void ActorManager::ApplyOverrideSkinnedMesh(MeshRenderer& renderer, const MeshSkin& skin, int team)
{
    const ActorSkin& usual = team == 0 ? *instance->defaultActorSkin : *instance->defaultActorSkinRed;
    Wear(renderer, skin, usual.armSkin.materials.at(0));
}
