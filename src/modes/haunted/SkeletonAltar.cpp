/*
 * Waits for a living soldier of the player's team to come near its trigger, then switches itself
 * off and draws health, ammunition or an ambush. A gift is made at spawnTransform, while skeletons
 * are left to SpookOpsMode.
 */
#include "modes/haunted/SkeletonAltar.h"

#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "modes/haunted/SpookOpsMode.h"
#include "soldiers/Actor.h"
#include "weapons/projectiles/Projectile.h"

#include <cmath>

void SkeletonAltar::Describe(Class<SkeletonAltar>& type)
{
    type.Field("trigger", &SkeletonAltar::trigger);
    type.Field("spawnTransform", &SkeletonAltar::spawnTransform);
    type.Field("ammoPrefab", &SkeletonAltar::ammoPrefab);
    type.Field("healthPrefab", &SkeletonAltar::healthPrefab);
}

void SkeletonAltar::Update()
{
    constexpr float reach = 1.5f, height = 2; // metres
    // Height is judged apart from the distance on the ground, so nobody sets it off from 2 metres
    // or more above or below.
    for (const Ref<Actor>& soldier : ActorManager::AliveActorsOnTeam(SpookOpsMode::PLAYER_TEAM))
        if (const Vector3 way = soldier->Position() - trigger->GetPosition();
            std::abs(way.y) < height && Length(ToGround(way)) < reach)
            return Trigger();
}

void SkeletonAltar::Trigger()
{
    enum Answer
    {
        Health,
        Ammunition,
        Ambush
    };
    SetEnabled(false);
    trigger->GetGameObject().SetActive(false);
    ++used;
    auto& mode = dynamic_cast<SpookOpsMode&>(*GameModeBase::instance);
    const bool isFavored = mode.favors > 0;
    // A favor is spent on each draw while one is left and rules the ambush out; without one it
    // comes one time in three.
    mode.favors -= isFavored;
    const int answer = Random::RangeInt(0, isFavored ? Ambush : Ambush + 1);
    if (answer == Ambush)
        return mode.SpawnAmbush(GetTransform().GetPosition());
    Instantiate(answer == Health ? *healthPrefab : *ammoPrefab,
                {.position = spawnTransform->GetPosition(), .rotation = spawnTransform->GetRotation()});
}
