#pragma once

#include "engine/math/Quaternion.h"
#include "engine/scene/Behaviour.h"

#include <unordered_map>

class GameInfoContainer;
class Projectile;
class TeamInfo;
class Weapon;

/// Keeps shots ready, so that firing makes nothing anew.
class ProjectilePoolManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    static Projectile& InstantiateProjectile(const GameObject& prefab, const Vector3& position,
                                             const Quaternion& rotation);
    static void CleanupProjectile(Projectile& projectile);
    static bool IsPooledPrefab(const GameObject& prefab);

    /// For everything that either side may fire.
    void InitializePools(const GameInfoContainer& gameInfo);
    int CountWaiting() const; // in all pools
    static int CountFree();   // how many more may fly: mods' weapons can fire any number at once

    static inline Ref<ProjectilePoolManager> instance;

private:
    struct Pool
    {
        Ref<GameObject> prefab;
        std::vector<Ref<Projectile>> inactiveProjectiles;
    };

    static Projectile& Make(Pool& pool);
    void AnalyzeTeamInfo(const TeamInfo& team);
    void AnalyzeVehiclePrefab(const GameObject& prefab);
    void AnalyzeWeapon(Weapon& weapon);

    std::unordered_map<std::uint64_t, Pool> pools; // by the template's id
};
