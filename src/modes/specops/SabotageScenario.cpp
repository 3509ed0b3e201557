/*
 * Runs a task in which most of a handful of crates around a place must be blown up. Initialize()
 * clears away the place's own crates, scatters the targets and derives from their number how many
 * have to go. Update() moves destroyed ones out of targets and into destroyedTargets, which the
 * objective text and the header's tests read.
 */
#include "modes/specops/SabotageScenario.h"

#include "ai/squads/Squad.h"
#include "ai/ways/PathfindingManager.h"
#include "core/Layers.h"
#include "core/SMath.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "localisation/Texts.h"
#include "modes/specops/SpecOpsMode.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "weapons/Destructible.h"
#include "weapons/pickups/ResupplyPacks.h"

#include <fmt/format.h>

void SabotageScenario::Initialize(SpawnPoint& place)
{
    constexpr int TARGETS_TO_CLEAR_REMAINING = 2;
    SpecOpsScenario::Initialize(place);
    RemoveExistingResupplyCrate();
    PlaceTargets(*specOps->sabotagePrefab);
    // Two may remain: 5 crates ask for 3, 4 ask for 2. The count has to be known before the
    // objective text is built.
    targetsToDestroy = static_cast<int>(targets.size()) - TARGETS_TO_CLEAR_REMAINING;
    Show(GetObjectiveText(), SpawnPointObjectivePosition());
}

/// They look like the targets.
void SabotageScenario::RemoveExistingResupplyCrate() const
{
    constexpr float REMOVE_EXISTING_CRATES_DISTANCE = 200;
    for (const Ref<ResupplyCrate>& crate : World::FindAll<ResupplyCrate>())
        if (Length(crate->GetTransform().GetPosition() - spawn->GetTransform().GetPosition()) <
            REMOVE_EXISTING_CRATES_DISTANCE)
            Destroy(crate->GetGameObject());
}

void SabotageScenario::PlaceTargets(const GameObject& crate)
{
    constexpr std::size_t TARGET_COUNT = 5;
    constexpr int mostAttempts = 100;
    constexpr float reach = 20;
    // Each failed try uses up one of the 100, so difficult ground may end with fewer than five
    // crates.
    for (int attempt = 0; attempt < mostAttempts && targets.size() < TARGET_COUNT; ++attempt)
    {
        Vector3 offset = Random::InsideUnitSphere() * reach;
        // Flattens the sphere to 2 up and down, so that the search stays near the height of the
        // place.
        offset.y *= 0.1f;
        const NavNode node = PathfindingManager::FindClosestNode(spawn->GetTransform().GetPosition() + offset,
                                                                 PathfindingBoxType::Infantry);
        if (!node || node.GetTag() == PathfindingManager::UNDERWATER_TAG)
            continue;
        const auto ground =
            Physics::Raycast({node.GetRandomPoint() + Vector3{0, 10, 0}, -Vector3::up}, 20, Layers::walkable);
        if (!ground)
            continue;
        // The random direction turns the crate, while the ground's normal as up lays it flat on a
        // slope.
        const Quaternion rotation = SMath::LookRotationRespectUp(Random::InsideUnitSphere(), ground->normal);
        targets.push_back(Instantiate(crate, {.position = ground->point, .rotation = rotation})
                              .FindInChildren<Destructible>());
    }
}

std::string SabotageScenario::GetObjectiveText() const
{
    return fmt::format(fmt::runtime(Texts::GetValue("炸毁弹药箱 {0}/{1}")), destroyedTargets,
                       targetsToDestroy);
}

void SabotageScenario::Update()
{
    SpecOpsScenario::Update();
    // A target leaves the list as soon as it is counted, so none can count twice.
    const auto removed =
        std::erase_if(targets, [](const Ref<Destructible>& target) { return !target || target->isDead; });
    if (removed == 0)
        return;
    destroyedTargets += static_cast<int>(removed);
    text = GetObjectiveText();
}

std::string SabotageScenario::GetCompletedLine() const
{
    return "我们炸毁了{0}的目标！";
}

Vector3 SabotageScenario::GetPlaceToAct() const
{
    // The first crate still standing, so repeated calls work through them one by one.
    return targets.empty() ? GetTarget() : targets.front()->GetTransform().GetPosition();
}

void SabotageScenario::ActWithoutPlayer()
{
    constexpr float enough = 2000;
    const Ref<ActorController>& leader = specOps->attackerSquad->leader;
    // The charge starts 2 above the crate and faces straight down. Forward is passed as the up
    // direction, because the usual one would be parallel to the view.
    specOps->SpawnC4(GetPlaceToAct() + Vector3{0, 2, 0},
                     Quaternion::LookRotation(-Vector3::up, Vector3::forward), enough, leader->actor);
}
