/*
 * Hands out projectiles from pools, one for each prefab, and takes them back inactive.
 * InitializePools goes through the weapons, vehicles and turrets of each team, opens a pool for
 * every reusable projectile prefab it finds and then fills them. InstantiateProjectile and
 * CleanupProjectile serve from these pools and fall back on plain Instantiate and Destroy where
 * there is none. Make stamps the prefab's id on each projectile, which is how it finds its way
 * back. Awake must have set instance before either is called.
 */
#include "weapons/projectiles/ProjectilePoolManager.h"

#include "battle/GameInfoContainer.h"
#include "core/ScriptHost.h"
#include "engine/scene/Class.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/projectiles/TargetSeekingMissile.h"

#include <algorithm>

namespace
{
constexpr int readyProjectiles = 6; // in each pool at the start

/// Exactly these classes, and nothing that is different after its first use.
bool ProjectileCanBePooled(const Projectile& projectile)
{
    // The class itself is compared, not its ancestry, so a subclass such as WireGuidedMissile is
    // never pooled even though Rocket is.
    const ClassInfo* const pooled[] = {classOf<Projectile>, classOf<ExplodingProjectile>, classOf<Rocket>,
                                       classOf<TargetSeekingMissile>};
    if (std::ranges::find(pooled, &projectile.GetClass()) == std::end(pooled) ||
        projectile.GetGameObject().FindInChildren(&IsA<ScriptHost>, true))
        return false;
    const auto* const exploding = dynamic_cast<const ExplodingProjectile*>(&projectile);
    return !exploding || !exploding->activateOnExplosion;
}
} // namespace

// The caller gets an active projectile at the given pose. When a pool has run dry a new one is
// made, and it joins the pool only when it is cleaned up.
Projectile& ProjectilePoolManager::InstantiateProjectile(const GameObject& prefab, const Vector3& position,
                                                         const Quaternion& rotation)
{
    const auto found = instance->pools.find(prefab.GetId());
    if (found == instance->pools.end())
        return Instantiate(prefab, {.position = position, .rotation = rotation}).GetComponent<Projectile>();
    std::vector<Ref<Projectile>>& waiting = found->second.inactiveProjectiles;
    while (!waiting.empty() && !waiting.back())
        waiting.pop_back(); // somebody has destroyed it
    // Make doesn't touch the waiting list, so after it the list is still empty and nothing is
    // popped. Otherwise popping drops only the list's Ref, and the reference taken here stays
    // good.
    Projectile& projectile = waiting.empty() ? Make(found->second) : *waiting.back();
    if (!waiting.empty())
        waiting.pop_back();
    // The pose is set before activation, so nothing that wakes up sees the place where the last
    // flight ended.
    projectile.GetTransform().SetPosition(position);
    projectile.GetTransform().SetRotation(rotation);
    projectile.GetGameObject().SetActive(true);
    projectile.ResetFields();
    return projectile;
}

// OnReturnedToPool runs while the object is still active; a TargetSeekingMissile uses it to let go
// of its vehicle.
void ProjectilePoolManager::CleanupProjectile(Projectile& projectile)
{
    const auto found = instance->pools.find(projectile.prefabInstanceId);
    if (found == instance->pools.end())
        return Destroy(projectile.GetGameObject());
    projectile.OnReturnedToPool();
    projectile.GetGameObject().SetActive(false);
    found->second.inactiveProjectiles.push_back(projectile);
}

bool ProjectilePoolManager::IsPooledPrefab(const GameObject& prefab)
{
    return instance->pools.contains(prefab.GetId());
}

// The result is inactive and in no list yet: the caller either queues it or uses it at once.
Projectile& ProjectilePoolManager::Make(Pool& pool)
{
    Projectile& projectile = Instantiate(*pool.prefab).GetComponent<Projectile>();
    projectile.prefabInstanceId = pool.prefab->GetId();
    projectile.GetGameObject().SetActive(false);
    return projectile;
}

int ProjectilePoolManager::CountWaiting() const
{
    int count = 0;
    for (const auto& [id, pool] : pools)
        count += static_cast<int>(pool.inactiveProjectiles.size());
    return count;
}

// Starts from 5000 and takes off the active projectiles of all kinds: with 120 of one class and 30
// of another, 4850 are left. It isn't clamped, so it can fall below zero. The list of classes is
// gathered once, on the first call.
int ProjectilePoolManager::CountFree()
{
    static const std::vector<ClassInfo*> kinds = [] {
        std::vector<ClassInfo*> all = ClassInfo::GetAll();
        std::erase_if(all, [](const ClassInfo* type) { return !type->Inherits(classOf<Projectile>); });
        return all;
    }();
    int count = 5000;
    for (const ClassInfo* type : kinds)
        count -= static_cast<int>(type->active.size());
    return count;
}

void ProjectilePoolManager::InitializePools(const GameInfoContainer& gameInfo)
{
    pools.clear();
    for (const TeamInfo& team : gameInfo.team)
        AnalyzeTeamInfo(team);
    // Filling waits until all teams are analyzed, so a prefab that both sides use still gets six
    // projectiles and not twelve.
    for (auto& [id, pool] : pools)
        for (int i = 0; i < readyProjectiles; ++i)
            pool.inactiveProjectiles.push_back(Make(pool));
}

void ProjectilePoolManager::AnalyzeTeamInfo(const TeamInfo& team)
{
    for (const Ref<WeaponEntry>& entry : team.availableWeapons)
        Guard(*this, "AnalyzeWeapon", [&] { AnalyzeWeapon(entry->prefab->GetComponent<Weapon>()); });
    for (const Ref<GameObject>& prefab : team.AvailableVehiclePrefabs())
        Guard(*this, "AnalyzeVehiclePrefab", [&] { AnalyzeVehiclePrefab(*prefab); });
    // Turrets take the vehicle path because their prefabs carry a Vehicle with seats and mounted
    // weapons too.
    for (const Ref<GameObject>& prefab : team.AvailableTurretPrefabs())
        Guard(*this, "AnalyzeVehiclePrefab", [&] { AnalyzeVehiclePrefab(*prefab); });
}

void ProjectilePoolManager::AnalyzeVehiclePrefab(const GameObject& prefab)
{
    for (const Ref<Seat>& seat : prefab.GetComponent<Vehicle>().seats)
        for (const Ref<MountedWeapon>& weapon : seat->weapons)
            AnalyzeWeapon(*weapon);
}

/// Sub-weapons stand below their weapon in its template.
void ProjectilePoolManager::AnalyzeWeapon(Weapon& weapon)
{
    for (const Ref<Weapon>& each : weapon.GetGameObject().FindAllInChildren<Weapon>(true))
    {
        const Ref<GameObject>& prefab = each->configuration.projectilePrefab;
        const Ref<Projectile> projectile = each->configuration.FindProjectile();
        // try_emplace leaves an existing pool alone, so several weapons may share one prefab. A
        // weapon without a projectile is skipped.
        if (projectile && ProjectileCanBePooled(*projectile))
            pools.try_emplace(prefab->GetId(), Pool{prefab, {}});
    }
}
