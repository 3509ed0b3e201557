/*
 * Dresses the soldiers of a team. The skin chosen for the battle, or else the usual one for the
 * team and mode, is stored per team and then put on the bodies, ragdolls and weapons of its
 * actors, after which listeners are told. Single renderers can also be dressed directly, with the
 * team's skin or with one that overrides it.
 */
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/Weapon.h"

namespace
{
void Wear(MeshRenderer& renderer, const MeshSkin& skin, const Ref<Material>& teamMaterial)
{
    // A skin without a mesh or palette leaves the renderer's own in place; the materials are
    // replaced in any case.
    if (skin.mesh)
        renderer.mesh = skin.mesh;
    if (skin.palette)
        renderer.palette = skin.palette;
    renderer.materials = skin.materials;
    // This must follow the line above, which would overwrite the team's material. An index outside
    // the list, such as -1, means that no slot takes it.
    if (skin.teamMaterial >= 0 && skin.teamMaterial < static_cast<int>(renderer.materials.size()))
        renderer.materials[skin.teamMaterial] = teamMaterial;
    renderer.Refresh();
}

bool AreMonsters(int team)
{
    return team == 1 && (CurrentBattle::instance->isZombieMode || CurrentBattle::instance->isChongziMode);
}

ActorSkin& GetUsualSkin(int team)
{
    const CurrentBattle& game = *CurrentBattle::instance;
    const ActorManager& all = *ActorManager::instance;
    // The difficult mode is asked first, because with both flags set the ordinary zombie skin
    // would win otherwise.
    return team == 0                    ? *all.defaultActorSkin
           : game.isDifficultZombieMode ? *all.defaultActorSkinZombieDifficult
           : game.isZombieMode          ? *all.defaultActorSkinZombie
                                        : *all.defaultActorSkinRed;
}
} // namespace

void ActorManager::SetupTeamSkin(int team)
{
    const Ref<ActorSkin> chosen = CurrentBattle::instance->teamInfo.team.at(team).skin;
    SetGlobalTeamSkin(team, chosen ? *chosen : GetUsualSkin(team));
    // Set after the call above, which clears the flag even for the usual skin.
    hasDefaultSkin[team] = !chosen;
}

void ActorManager::SetGlobalTeamSkin(int team, const Ref<ActorSkin>& skin)
{
    // Stored before the loop, since dressing an actor reads the skin from here.
    instance->actorSkin.at(team) = skin;
    instance->hasDefaultSkin[team] = false;
    for (const Ref<Actor>& actor : ActorsOnTeam(team))
        if (actor)
            ApplyGlobalTeamSkin(*actor);
    battleNews.onTeamDressed.Raise(team);
}

/// Monsters have bodies of their own.
void ActorManager::ApplyGlobalTeamSkin(Actor& actor)
{
    if (AreMonsters(actor.team) || !instance->actorSkin.at(actor.team))
        return;
    // The bodies come before the weapons, which take their colours from the palette the body has
    // by then.
    for (const Ref<MeshRenderer>& body : {actor.skinnedRenderer, actor.skinnedRendererRagdoll})
        ApplyGlobalTeamSkin(*body, actor.team);
    for (const Ref<Weapon>& weapon : actor.weapons)
        if (weapon)
            weapon->WearColors(actor.skinnedRenderer->palette);
}

/// Whoever wore another skin before keeps none of its colours.
void ActorManager::ApplyGlobalTeamSkin(MeshRenderer& renderer, int team)
{
    // Wear keeps the old palette if the skin has none, so the usual one has to be in place first.
    renderer.palette = GetUsualSkin(team).characterSkin.palette;
    Wear(renderer, instance->actorSkin.at(team)->characterSkin, ColorScheme::GetActorMaterial(team));
}

/// In place of the team's material comes what the team's usual arms are made of.
void ActorManager::ApplyOverrideSkinnedMesh(MeshRenderer& renderer, const MeshSkin& skin, int team)
{
    const ActorSkin& usual = team == 0 ? *instance->defaultActorSkin : *instance->defaultActorSkinRed;
    Wear(renderer, skin, usual.armSkin.materials.at(0));
}
