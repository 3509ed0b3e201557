/*
 * Keeps the skeletons from their making to their attack. DressSkeletons fits them out and queues
 * them in spawnableSkeletonActors; RaiseSkeleton takes one from the front and starts Rise, which
 * brings it up beside a coffin and sends it against the anomaly. Until it is up it also stands in
 * skeletonsPendingSpawn, from where EndWave can put it back in the queue. Wave skeletons are
 * listed in waveSkeletons as well, those of an ambush are not.
 */
#include "ai/squads/Order.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/Extensions.h"
#include "core/SoundBank.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/Seeker.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "modes/haunted/SpookOpsMode.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"
#include "weapons/MeleeWeapon.h"

#include <algorithm>

Vector3 FindSurface(const Vector3& position)
{
    // The ray starts 2 metres above the position and ends 2 below it; if it meets no scenery, the
    // position is kept as it is.
    constexpr float reach = 4; // metres
    const auto ground =
        Physics::Raycast({position + Vector3::up * (reach / 2), -Vector3::up}, reach, Layer::Scenery);
    return ground ? ground->point : position;
}

void SpookOpsMode::DressSkeletons(const ActorList& skeletons)
{
    constexpr std::uint32_t trailPenalty = 500; // they don't all come the same way
    const int specialEvery = difficulty == 0 ? 10 : difficulty == 1 ? 8 : 7;
    const MeshSkin& bones = ActorManager::instance->actorSkin.at(SPOOKY_TEAM)->characterSkin;
    for (const Ref<Actor>& skeleton : skeletons)
    {
        skeleton->SetModelSkin(bones);
        skeleton->dropsAmmoOnKick = false;
        AiActorController& bot = *ActorManager::FindBot(*skeleton);
        bot.modifier = skeletonModifier;
        bot.GetComponent<Seeker>().trailPenalty = trailPenalty;
        skeletonActors.push_back(skeleton);
        spawnableSkeletonActors.push_back(skeleton);
        // At difficulty 1, for instance, those with index 0, 8, 16 and so on become special.
        if (skeleton->teamActorIndex % specialEvery != 0)
            continue;
        specialSkeletons.push_back(skeleton);
        skeleton->AddAccessory(specialSkeletonAccessory);
    }
}

/// Scripts may clear the field of bodies: others rise in their place.
void SpookOpsMode::ReplaceMissing()
{
    const auto isMissing = [](const Ref<Actor>& skeleton) { return !skeleton; };
    std::erase_if(waveSkeletons, isMissing);
    std::erase_if(spawnableSkeletonActors, isMissing);
    ActorList others;
    // Only the losses in skeletonActors are counted, as each skeleton is put there when dressed;
    // the other lists may hold the same one.
    for (auto missing = std::erase_if(skeletonActors, isMissing); missing > 0; --missing)
        others.emplace_back(ActorManager::instance->CreateAIActor(SPOOKY_TEAM));
    DressSkeletons(others);
}

/// Where the level has none of its own, they come out of the ground in a ring around the anomaly.
void SpookOpsMode::FindRisingPlaces()
{
    constexpr int places = 8;
    constexpr float radius = 24; // metres
    if (const auto* const point = dynamic_cast<const CapturePoint*>(&*currentSpawnPoint))
        risingPlaces = point->EnemiesSpawnpoints;
    if (!risingPlaces.empty())
        return;
    const Vector3 center = currentSpawnPoint->GetTransform().GetPosition();
    for (int i = 0; i < places; ++i)
    {
        // The places stand 45 degrees apart; each is then moved to the closest spot of the nearest
        // node, if one is found.
        const Vector3 place = center + Quaternion::Euler({0, 360.0f / places * static_cast<float>(i), 0}) *
                                           Vector3{0, 0, radius};
        const NavNode node = PathfindingManager::FindClosestNode(place, PathfindingBoxType::Infantry);
        risingPlaces.push_back(node ? ClosestPoint(node.GetCorners(), place) : place);
    }
}

bool SpookOpsMode::RaiseSkeleton(const Vector3& place, bool belongsToWave)
{
    if (spawnableSkeletonActors.empty())
        return false;
    const Ref<Actor> skeleton = spawnableSkeletonActors.front();
    spawnableSkeletonActors.pop_front();
    // It counts for the wave from here on, while still below, so FightWave doesn't raise another
    // in its stead.
    if (belongsToWave)
        waveSkeletons.push_back(skeleton);
    StartRoutine(Rise(skeleton, place));
    return true;
}

// Both arguments are copies, because the routine runs on after the caller's have gone.
Routine SpookOpsMode::Rise(Ref<Actor> skeleton, Vector3 place)
{
    constexpr float skeletonHealth = 60;
    // Entered before the first wait, since from there on EndWave may stop the routine.
    skeletonsPendingSpawn.push_back(skeleton);
    place = FindSurface(place);
    co_await Seconds(Random::Value());
    const Quaternion turn = Quaternion::Euler({0, Random::Range(0, 360), 0});
    const Ref<GameObject> coffin = Instantiate(*coffinPrefab, {.position = place, .rotation = turn});
    co_await Seconds(2.7f);
    std::erase(skeletonsPendingSpawn, skeleton);
    // The body may have been removed while the coffin stood; then the coffin goes too.
    if (!skeleton)
    {
        Destroy(*coffin);
        co_return;
    }
    skeleton->SpawnAt(place, {});
    // A blow is scaled like the waves: half at difficulty 0, 0.8 of it at 1, the whole above.
    for (const Ref<Weapon>& weapon : skeleton->weapons)
        if (auto* const blade = weapon ? dynamic_cast<MeleeWeapon*>(&*weapon) : nullptr)
            blade->damage = blade->balanceDamage = skeletonBlow * GetShare(difficulty);
    const Ref<Order> order = *new Order(OrderType::Attack, currentSpawnPoint, currentSpawnPoint, true);
    const Squad::Members alone{skeleton->controller};
    new Squad(alone, currentSpawnPoint, order, {}, 0);
    skeleton->SetHealth(skeletonHealth);
    co_await Seconds(5);
    if (coffin)
        Destroy(*coffin);
}

/// Whoever finds nobody at the anomaly doesn't wait there, or the wave would stand still.
void SpookOpsMode::SeekTheLiving() const
{
    const ActorList& living = ActorManager::AliveActorsOnTeam(PLAYER_TEAM);
    for (const Ref<Actor>& skeleton : waveSkeletons)
    {
        if (!skeleton || skeleton->dead)
            continue;
        AiActorController& bot = *ActorManager::FindBot(*skeleton);
        // FightWave calls this every five seconds, so whoever has a path, awaits one or sees a
        // target is left alone, or it would be sent off anew each time.
        if (bot.HasPath() || bot.IsCalculatingPath() || bot.HasSpottedTarget())
            continue;
        const auto nearest = std::ranges::min_element(living, {}, [&](const Ref<Actor>& soldier) {
            return Distance(soldier->Position(), skeleton->Position());
        });
        // With nobody alive there is no nearest, and the bot gets no order.
        if (nearest != living.end())
            bot.Goto((*nearest)->Position());
    }
}

void SpookOpsMode::SpawnAmbush(const Vector3& center)
{
    constexpr int AMBUSH_SKELETON_COUNT = 8;
    const NavNode nearest = PathfindingManager::FindClosestNode(center, PathfindingBoxType::Infantry);
    std::vector<NavNode> nodes;
    if (nearest)
    {
        nodes = nearest.GetConnections();
        std::erase_if(nodes, [](const NavNode& node) { return node.IsLink(); });
        // The nearest node comes first and the eight are dealt out in turn: with three nodes it
        // gets numbers 0, 3 and 6.
        nodes.insert(nodes.begin(), nearest);
    }
    for (int i = 0; i < AMBUSH_SKELETON_COUNT; ++i)
    {
        const Vector3 aside = Quaternion::Euler({0, Random::Range(0, 360), 0}) * Vector3{0, 0, 2};
        RaiseSkeleton(nodes.empty() ? center + aside : nodes[i % nodes.size()].GetRandomPoint(), false);
    }
}

/// One hears the two nearest, and the nearest one most of all.
void SpookOpsMode::FollowSkeletons()
{
    // Compared with squared lengths, so they stand for about 316 and 6.3 metres.
    constexpr float heardWithin = 99'999, closeBy = 40; // square metres
    const Vector3 ear = CurrentBattle::GetPlayerCameraPosition();
    std::vector<std::pair<float, Vector3>> heard;
    for (const Ref<Actor>& skeleton : ActorManager::AliveActorsOnTeam(SPOOKY_TEAM))
    {
        const Vector3 place = skeleton->CenterPosition(), way = place - ear;
        if (Dot(way, way) < heardWithin)
            heard.emplace_back(Dot(way, way), place);
    }
    std::ranges::stable_sort(heard, {}, &std::pair<float, Vector3>::first);
    for (std::size_t i = 0; i < skeletonWalkSounds.size(); ++i)
    {
        // With fewer skeletons in earshot than sources, the remaining sources are switched off.
        skeletonWalkSounds[i]->SetEnabled(i < heard.size());
        if (i < heard.size())
            skeletonWalkSounds[i]->GetTransform().SetPosition(heard[i].second);
    }
    if (heard.empty())
        return;
    skeletonApproachSoundBank->GetTransform().SetPosition(heard[0].second);
    // Even with a skeleton close by, the next sound waits until the last drawn pause is over.
    if (heard[0].first >= closeBy || !skeletonApproachAction.TrueDone())
        return;
    skeletonApproachSoundBank->PlayRandom();
    skeletonApproachAction.StartLifetime(Random::Range(1.5f, 2.5f));
}
