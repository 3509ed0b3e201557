/*
 * Works out how many bots each team needs and makes them. CreateDefaultAiActors splits the
 * soldiers between the teams, InitializeAiActors makes blue's bots and then red's, and
 * CreateAIActor builds a single one: it picks the prefab, changes monsters, sets the team and
 * name, and registers him last, when he is complete. Monsters replace ordinary soldiers outside
 * team 0 in the zombie and insect modes.
 */
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/math/Random.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "localisation/Texts.h"
#include "soldiers/Actor.h"

#include <cmath>

void ActorManager::CreateDefaultAiActors(bool ignoreBalance)
{
    const GameModeParameters& game = CurrentBattle::GameParameters();
    const int all = game.actorCount;
    const int red =
        ignoreBalance ? all / 2 : static_cast<int>(std::nearbyint(game.balance * static_cast<float>(all)));
    // The player takes one place of his own team. With 20 soldiers, a balance of 0.5 and the
    // player in team 0, this makes 9 blue and 10 red bots; if he only watches, 10 and 10.
    InitializeAiActors(all - red - (game.playerTeam == 0), red - (game.playerTeam == 1));
}

std::array<ActorList, 2> ActorManager::InitializeAiActors(int team0Count, int team1Count)
{
    std::array<ActorList, 2> made;
    for (int i = 0; i < team0Count; ++i)
        made[0].emplace_back(CreateAIActor(0));
    for (int i = 0; i < team1Count; ++i)
        made[1].emplace_back(CreateAIActor(1));
    return made;
}

namespace
{
void Grow(Actor& actor, float factor)
{
    // Both values grow by the same factor, so a bot at full health stays at full health.
    actor.health *= factor;
    actor.maxHealth *= factor;
}

/// Monsters come slow, and the crawling ones in three sizes.
void MakeMonster(Actor& actor, bool isBoss)
{
    const CurrentBattle& game = *CurrentBattle::instance;
    // This must come before the factors below, which then apply to bosses too: 1000 becomes 1500
    // in the difficult zombie mode.
    if (isBoss)
        actor.health = actor.maxHealth = 1000;
    actor.speedMultiplier = Random::Value() < 0.5f ? 0.5f : 0.2f;
    if (game.isDifficultZombieMode)
        Grow(actor, 1.5f);
    if (!game.isChongziMode)
        return;

    // Speed and damage are multiplied, not set, so they build on what the monster already has: a
    // speed of 0.2 with a factor of 2 becomes 0.4.
    const auto resize = [&](float size, float speed, float damage, float health) {
        Transform& transform = actor.GetTransform();
        transform.SetLocalScale(transform.GetLocalScale() * size);
        actor.speedMultiplier *= speed;
        actor.zombieDamageMultiplier *= damage;
        Grow(actor, health);
    };
    if (Random::Value() > 0 && Random::Value() <= 0.5f)
        resize(0.5f, 2, 0.5f, 0.5f);
    else if (Random::Value() > 0.5f && Random::Value() <= 0.6f)
        resize(1.5f, 0.5f, 2, 3);
    if (game.isDifficultChongziMode)
        Grow(actor, 3);
}

std::string MakeMonsterName()
{
    const std::string level = std::to_string(Random::RangeInt(1, 5));
    if (CurrentBattle::instance->isChongziMode)
        return Texts::GetValue("食腐虫") + level + Texts::GetValue("级");
    return "变异者" + level + "级"; // translated as a whole
}
} // namespace

Actor& ActorManager::CreateAIActor(int team)
{
    const CurrentBattle& game = *CurrentBattle::instance;
    const bool isMonster = team != 0 && (game.isZombieMode || game.isChongziMode);
    // One monster in five of team 1 is a boss, on average.
    const bool isBoss = team == 1 && isMonster && Random::Value() < 0.2f;
    // If both modes are on, the insects win over the zombies.
    const Ref<Actor> prefab = !isMonster           ? (team == 0 ? actorPrefabBlue : actorPrefabRed)
                              : game.isChongziMode ? (isBoss ? actorPrefabZombieZhizhu : actorPrefabPanxie)
                                                   : (isBoss ? actorPrefabZombieBoos : actorPrefabZombie);
    constexpr Vector3 outOfSight{0, 10000, 0};
    Actor& actor = Instantiate(*prefab, {.position = outOfSight, .rotation = Quaternion()});
    if (isMonster)
        MakeMonster(actor, isBoss);
    if (team == 0 || team == 1)
        ++(team == 1 ? team1Bots : team0Bots);
    actor.SetTeam(team);
    actor.deathTimestamp = Time::now;
    actor.name = isMonster ? MakeMonsterName() : TakeName();
    Register(actor);
    return actor;
}
