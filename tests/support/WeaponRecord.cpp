/*
 * Gathers shots, hits and kills by weapon through listeners on the game's events, and counts
 * reloads by looking at the soldiers in each frame. Shots and hits are sorted by distance, so that
 * PrintTable can set one against the other. Begin must come after the level has started, because
 * it goes through the ActorManager's soldiers at once.
 */
#include "support/WeaponRecord.h"

#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "engine/scene/Register.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"
#include "weapons/projectiles/Projectile.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>
#include <utility>

WeaponRecord& WeaponRecord::Begin()
{
    Register<WeaponRecord>();
    auto& record = GameObject::Create("Weapon record").AddComponent<WeaponRecord>();
    CalderscriptEvents& events = gameEvents;
    events.onProjectileSpawned.AddListener(record, [&record](const Ref<Projectile>& projectile) {
        // A shot counts only if the shooter has a target, as its distance is measured to that
        // target.
        const Ref<Fighter> source = projectile->source;
        const Ref<Fighter> target = source ? source->controller->GetTarget() : Ref<Actor>();
        if (Use* const use = target ? record.Find(*source) : nullptr)
            ++use->shots[GetRange(*source, *target)];
    });
    // The kill goes to the weapon in the killer's hands at the moment of death, even if he has
    // changed it since firing.
    events.onActorDied.AddListener(record, [&record](const auto&, const Ref<Fighter>& killer, bool isSilent) {
        if (Use* const use = killer && !isSilent ? record.Find(*killer) : nullptr)
            ++use->kills;
    });
    events.onActorSpawn.AddListener(record, [&record](const Ref<Fighter>& actor) {
        const auto& all = WeaponManager::instance->allWeapons;
        if (!record.handsOutAll || !actor->aiControlled)
            return;
        // The index only grows and is wrapped by the modulo: with five weapons, 4 is the last and
        // 5 the first again. At least one weapon must be usable by bots, or the search would not
        // end.
        while (!all[record.next % all.size()]->usableByAi)
            ++record.next;
        actor->EquipNewWeaponEntry(all[record.next++ % all.size()], 0, true);
    });
    // Soldiers created later are caught by the event, those already there by the loop below.
    events.onActorCreated.AddListener(record,
                                      [&record](const Ref<Fighter>& actor) { record.Listen(*actor); });
    ActorManager::instance->EachActor([&record](Fighter& actor) { record.Listen(actor); });
    return record;
}

void WeaponRecord::HandOutAll()
{
    handsOutAll = true;
}

std::size_t WeaponRecord::GetRange(const Fighter& a, const Fighter& b)
{
    // Each distance is an upper limit that is itself left out: 25 m gives place 2 (below 40), and
    // exactly 10 m gives place 1. From 1000 m on nothing is found, and the subtraction leads back
    // to the last place, 6.
    const float metres = Distance(a.Position(), b.Position());
    return std::ranges::find_if(distances, [&](int most) { return metres < static_cast<float>(most); }) -
           distances.begin() - (metres >= static_cast<float>(distances.back()));
}

void WeaponRecord::Listen(Fighter& actor)
{
    actor.onTakeDamage.AddListener(
        *this, [this](const Ref<Fighter>& hurt, const Ref<Fighter>& source, const DamageInfo& info) {
            // Splash damage is left out, since one shot could then hit several soldiers.
            Use* const use = source && !info.isSplashDamage ? Find(*source) : nullptr;
            if (use)
                ++use->hits[GetRange(*source, *hurt)];
        });
}

WeaponRecord::Use* WeaponRecord::Find(const Fighter& actor)
{
    const Ref<Weapon>& weapon = actor.activeWeapon;
    return weapon && weapon->weaponEntry ? &uses[weapon->weaponEntry->prefab->name] : nullptr;
}

void WeaponRecord::Update()
{
    ActorManager::instance->EachActor([this](const Fighter& actor) {
        const bool isReloading = actor.activeWeapon && actor.activeWeapon->reloading;
        // Only the change to reloading counts: the exchange stores true and returns the former
        // state, so a reload over many frames adds one.
        reloads += isReloading && !std::exchange(reloading[actor.GetId()], isReloading);
        if (!isReloading)
            reloading[actor.GetId()] = false;
    });
}

std::string WeaponRecord::PrintTable() const
{
    std::string table = fmt::format("{:<16}{:>6}{:>7}", "hits in 100", "kills", "shots");
    for (const int distance : distances)
        table += fmt::format("{:>7}", distance == distances.back() ? "more" : fmt::format("{} m", distance));
    for (const auto& [name, use] : uses)
    {
        table += fmt::format("\n{:<16}{:>6}{:>7}", name, use.kills,
                             std::accumulate(use.shots.begin(), use.shots.end(), 0));
        for (std::size_t i = 0; i < distances.size(); ++i)
            table += use.shots[i] < 30
                         ? fmt::format("{:>7}", "-")
                         : fmt::format("{:>7.1f}", 100.0 * use.hits[i] / static_cast<double>(use.shots[i]));
    }
    return table + "\n";
}
