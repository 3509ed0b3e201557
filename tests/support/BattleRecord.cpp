/*
 * Keeps the score of a battle and finds bots that get nowhere. Begin puts the record into the
 * world and Listen subscribes it to shots, hits, deaths, orders and captures. Update looks at each
 * bot in every frame for idling, throwing and running in place, and once a second LookAround
 * counts what is wrong or orderly on the whole field. Figures for one soldier lie in services
 * under his actorIndex, the rest in the record itself. GetDeeds and PrintReport turn them into
 * shares and a table.
 */
#include "support/BattleRecord.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Register.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "weapons/ThrowableWeapon.h"
#include "weapons/projectiles/Projectile.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

// The type has to be registered before it can be added to an object. The ActorManager must exist
// by now, since Listen asks it for the soldiers. The record belongs to the world, so the reference
// is good only as long as that lives.
BattleRecord& BattleRecord::Begin()
{
    Register<BattleRecord>();
    auto& record = GameObject::Create("Battle record").AddComponent<BattleRecord>();
    record.Listen();
    return record;
}

void BattleRecord::Listen()
{
    CalderscriptEvents& events = gameEvents;
    events.onProjectileSpawned.AddListener(*this, [this](const Ref<Projectile>& projectile) {
        // Counts shots without a shooter too, so the total may be higher than the sum over the
        // soldiers.
        ++shots;
        if (const Ref<Fighter> source = projectile->source)
        {
            ++Get(*source).shots;
            // Firing is being busy, even for somebody who doesn't leave his place.
            Get(*source).activeAt = Time::now;
        }
    });
    events.onActorDied.AddListener(
        *this, [this](const Ref<Fighter>& actor, const Ref<Fighter>& killer, bool isSilent) {
            // A silent death counts nowhere. Whoever kills himself has a death but no kill, and
            // isn't counted as killed by a comrade either.
            Get(*actor).deaths += !isSilent;
            killedByComrades += !isSilent && killer && killer != actor && killer->team == actor->team;
            if (isSilent || !killer || killer->team == actor->team)
                return;
            ++Get(*killer).kills;
            ++kills.at(killer->team);
        });
    events.onSquadAssignedNewOrder.AddListener(*this, [this](const auto&, const Ref<Order>& order) {
        // An order may be null, which adds nothing; a condition that holds adds 1.
        deeds.attacks += order && order->type == OrderType::Attack;
        deeds.defences += order && order->type == OrderType::Defend;
    });
    events.onCapturePointCaptured.AddListener(*this, [this](const auto&, Team) { ++captures; });
    // The event brings those who come later and the loop those who are here already. With only one
    // of them, hits on the others would be missed.
    events.onActorCreated.AddListener(*this, [this](const Ref<Fighter>& actor) { CountHitsOn(*actor); });
    ActorManager::instance->EachActor([this](Fighter& actor) { CountHitsOn(actor); });
}

/// What is thrown is no shot.
void BattleRecord::WatchThrows(const Fighter& actor, Service& service)
{
    // Called in every frame, so a throw is known by its time: one at 12.0 is counted when it is
    // first seen, and after that 12.0 <= 12.0 ends the call.
    const Ref<Weapon>& weapon = actor.activeWeapon;
    if (!weapon || !weapon->IsA(classOf<ThrowableWeapon>) || weapon->lastFiredTimestamp <= service.thrownAt)
        return;
    service.thrownAt = weapon->lastFiredTimestamp;
    // He may have been busy since the throw, and activeAt must not go back.
    service.activeAt = std::max(service.activeAt, service.thrownAt);
    const LoadoutType type = weapon->weaponEntry->type;
    deeds.smokes += type == LoadoutType::SmokeScreen;
    deeds.bandages += type == LoadoutType::ResupplyHealth;
    deeds.ammunition += type == LoadoutType::ResupplyAmmo;
    deeds.grenades += type == LoadoutType::Normal;
}

void BattleRecord::CountHitsOn(Fighter& actor)
{
    // Harm without a source, which nobody dealt, is no hit. A comrade's hit does count.
    actor.onTakeDamage.AddListener(*this, [this](const auto&, const Ref<Fighter>& source, const auto&) {
        if (!source)
            return;
        // The old value is tested, so the time is taken only when the count goes from 0 to 1.
        if (!hits++)
            firstHit = GameManager::ElapsedGameTime();
        ++Get(*source).hits;
    });
}

// Makes room when an index is first seen, so nobody has to be signed up beforehand. Growing may
// move the entries: don't hold a reference across a call for another soldier. The index must not
// be negative.
BattleRecord::Service& BattleRecord::Get(const Fighter& actor)
{
    const auto index = static_cast<std::size_t>(actor.actorIndex);
    if (index >= services.size())
        services.resize(index + 1);
    return services[index];
}

void BattleRecord::Update()
{
    ActorManager::instance->EachActor([this](Fighter& actor) {
        if (!ActorManager::FindBot(actor))
            return;
        Watch(actor);
        // Goes on for as long as he lies dead, so a soldier who is never sent again shows up here
        // as well.
        if (actor.dead)
            longestDead = std::max(longestDead, static_cast<float>(Time::now - actor.deathTimestamp));
    });
    if (Time::now >= nextLook)
        LookAround();
}

namespace
{
std::string PrintWeapon(const Ref<Weapon>& weapon)
{
    if (!weapon)
        return "nothing";
    // For example "m4 (12+90, reloading)": rounds in the weapon, then the spare ones.
    return fmt::format("{} ({}+{}{})", weapon->GetGameObject().name, weapon->ammo, weapon->spareAmmo,
                       weapon->reloading ? ", reloading" : "");
}

/// Why somebody who does nothing does nothing, as far as it can be seen from outside.
std::string GetReason(const Fighter& actor)
{
    ActorController& controller = *actor.controller;
    // The first reason that fits is the answer, so the order matters: whoever has a target is said
    // to aim, even if he defends a place as well.
    if (actor.fallenOver)
        return "lies on the ground";
    if (const Ref<Fighter> target = controller.GetTarget())
        return fmt::format("aims {} at {} over {:.0f} m{}", PrintWeapon(actor.activeWeapon), target->name,
                           Distance(actor.Position(), target->Position()),
                           ActorManager::ActorsCanSeeEachOther(actor, *target) ? "" : " without seeing him");
    const Ref<Squad> squad = controller.GetSquad();
    if (squad && squad->order && squad->order->type == OrderType::Defend)
        return "defends " + squad->order->target->shortName;
    // An attacker counts as taking the place only within its range. Further away he falls through
    // to the reasons below, which tell why he doesn't get there.
    if (squad && squad->order && squad->order->type == OrderType::Attack && squad->order->target &&
        squad->order->target->IsInsideCaptureRange(actor.Position()))
        return "takes " + squad->order->target->shortName;
    // Null without a squad or when the player leads it, so the next check passes over both.
    const Ref<AiActorController> leader =
        squad && !squad->HasPlayerLeader() ? ActorManager::FindBot(squad->leader->GetFighter()) : nullptr;
    if (leader && (leader->inCover || leader->IsInTemporaryCover()))
        return "is pinned down with his squad";
    // Asks the same question about the leader. It goes one step deep at most, because the leader
    // is his own squad's leader and doesn't come in here again.
    if (squad && !squad->HasPlayerLeader() && squad->leader != actor.controller)
        return "stays with his leader, who " + GetReason(squad->leader->GetFighter());
    if (controller.HasPath())
    {
        const Vector3 goal = controller.PathEndPoint();
        return fmt::format("is stuck on his way to {:.0f}, {:.0f}, {:.0f}", goal.x, goal.y, goal.z);
    }
    if (!squad)
        return "has no squad";
    return "has nowhere to go (" + squad->CurrentOrderString() + ")";
}
} // namespace

/// Somebody who wants to get on but doesn't runs against something.
void BattleRecord::WatchStride(const AiActorController& bot, Service& service)
{
    // The clock starts anew when he gets half a metre away from where it started, or when he isn't
    // trying to walk. So it runs only while his velocity says that he moves and his position says
    // that he doesn't.
    constexpr float step = 0.5f, patience = 3; // metres, seconds
    const Fighter& actor = bot.GetFighter();
    const Vector3 place = actor.Position();
    if (actor.dead || actor.fallenOver || actor.IsSeated() || actor.IsOnLadder() ||
        Length(actor.Velocity()) < 0.9f || Distance(place, service.stridePlace) > step)
    {
        service.stridePlace = place;
        service.strideAt = Time::now;
    }
    else if (Time::now - service.strideAt > patience)
    {
        ++runsInPlace;
        // The key is rounded to whole metres, so bots that run against the same spot add up in one
        // entry.
        ++wallsRunAgainst[fmt::format("{:.0f}, {:.0f}, {:.0f}", place.x, place.y, place.z)];
        // Only the time is reset: somebody who pushes against a wall for ten seconds is counted
        // three times.
        service.strideAt = Time::now;
    }
}

namespace
{
/// Helicopters come from beyond the borders, where there is none.
bool IsBelow(const Terrain& ground, const Vector3& feet)
{
    constexpr float deep = 2; // metres
    const Vector3 away = Abs(feet - ground.GetTransform().GetPosition());
    // Half the size to each side is where the land ends. This is tested first, so that no height
    // is asked for outside. With ground at 10, feet at 7.9 are below it and feet at 8.5 are not.
    return std::max(away.x, away.z) < ground.size / 2 && feet.y < ground.GetHeight(feet.x, feet.z) - deep;
}
} // namespace

void BattleRecord::LookAround()
{
    constexpr float body = 0.5f, place = 8; // metres
    nextLook = Time::now + 1;
    // Counted anew at each look: one squad that waits five seconds for an order adds about five.
    for (const int team : {0, 1})
        for (const Ref<Squad>& squad : ActorManager::GetSquadsOnTeam(team))
            squadsWithoutOrder += !squad->order && squad->Ready() && !squad->HasPlayerLeader();
    const ActorList alive = ActorManager::AliveActors();
    const Ref<Terrain> ground = World::Find<Terrain>();
    for (const Ref<Fighter> actor : alive)
    {
        constexpr float fast = 30;  // metres a second
        constexpr double leap = 15; // seconds until whoever jumps from a plane has slowed down
        const Vector3 feet = actor->Position();
        belowGround += ground && IsBelow(*ground, feet);
        double& seatedAt = Get(*actor).seatedAt;
        // Moves on while he sits and stands still once he is out, so the difference below is the
        // time since he left his seat.
        seatedAt = actor->IsSeated() ? Time::now : seatedAt;
        flung += Time::now - seatedAt > leap && Length(actor->Velocity()) > fast;
        const Ref<AiActorController> bot = ActorManager::FindBot(*actor);
        if (bot && bot->IsFollowing())
        {
            ++marching;
            // Within eight metres of the place that his squad gives him counts as keeping
            // formation.
            marchingInFormation += Distance(bot->squad->GetFollowerPosition(*bot), actor->Position()) < place;
        }
        ++standing;
        // Both of a pair are counted: of ten soldiers alive, two who stand in each other make a
        // share of 0.2.
        standingInEachOther += std::ranges::any_of(alive, [&](const Ref<Fighter>& other) {
            return other != actor && Distance(other->Position(), actor->Position()) < body;
        });
    }
}

BattleRecord::Deeds BattleRecord::GetDeeds() const
{
    const auto share = [](int part, int whole) {
        // Turned into float before dividing, since whole numbers would give 0 for every real
        // share. If nothing was counted the share is 0.
        return whole ? static_cast<float>(part) / static_cast<float>(whole) : 0;
    };
    // The shares go into a copy, so it can be asked for at any time while the counting goes on.
    Deeds result = deeds;
    result.inFormation = share(marchingInFormation, marching);
    result.crowded = share(standingInEachOther, standing);
    return result;
}

// Only for actors that have a bot, which Update has checked. Nothing called from here adds to
// services, so the reference to his entry stays good.
void BattleRecord::Watch(Fighter& actor)
{
    constexpr float step = 1; // metres that count as going somewhere
    Service& service = Get(actor);
    AiActorController& bot = *ActorManager::FindBot(actor);
    // Only the step into cover counts, not the time spent there, and it is the same for coming
    // under fire. That is why the old state is compared before it is overwritten below.
    deeds.covers += bot.inCover && !service.wasInCover;
    deeds.duckings += bot.IsTakingFire() && !service.wasTakingFire;
    service.wasInCover = bot.inCover;
    service.wasTakingFire = bot.IsTakingFire();
    WatchStride(bot, service);
    WatchThrows(actor, service);
    const Vector3 place = actor.Position();
    // Stores the new count and compares the old one with it. Done ahead of the condition, so that
    // it stays up to date for the dead and the seated too.
    const bool shoots = std::exchange(service.shotsBefore, service.shots) != service.shots;
    // The last place moves only when he is more than a metre away from it, so somebody who creeps
    // along is still seen to get on.
    if (actor.dead || actor.IsSeated() || shoots || Distance(place, service.lastPlace) > step)
    {
        service.lastPlace = place;
        service.activeAt = Time::now;
        return;
    }
    const auto idle = static_cast<float>(Time::now - service.activeAt);
    if (idle <= service.longestIdle)
        return;
    constexpr float awhile = 5; // seconds: what he sets out for in the end says nothing
    // Beyond five seconds the reason is written once in each stretch of five. Going from 4.9 to
    // 5.01 enters a new stretch and writes it; 5.2 after that keeps it; 10.01 writes it again.
    const bool isNoted = std::floor(idle / awhile) == std::floor(service.longestIdle / awhile);
    service.longestIdle = idle;
    if (idle > awhile && isNoted)
        return;
    service.reason = fmt::format("{} at {:.0f}, {:.0f}, {:.0f}", GetReason(actor), place.x, place.y, place.z);
}

// Only bots are watched for idling, so a player who stands still doesn't count. It is 0 before
// anybody was seen.
float BattleRecord::GetLongestIdle() const
{
    float longest = 0;
    for (const Service& service : services)
        longest = std::max(longest, service.longestIdle);
    return longest;
}

std::string BattleRecord::PrintReport() const
{
    // Indices are sorted instead of the entries, because the index also leads to the soldier's
    // name and team. Whoever has no bot is left out.
    std::vector<std::size_t> order;
    for (std::size_t i = 0; i < services.size(); ++i)
        if (ActorManager::instance->aiActorControllers.at(i))
            order.push_back(i);
    // The idlest come first; equals stay in the order of their indices, so the same battle gives
    // the same report.
    std::ranges::stable_sort(order, [this](std::size_t a, std::size_t b) {
        return services[a].longestIdle > services[b].longestIdle;
    });
    std::string report = " team  shots   hits  kills deaths   idle  who\n";
    for (const std::size_t i : order)
    {
        const Service& service = services[i];
        const Fighter& actor = *Ref<Fighter>(ActorManager::instance->actors.at(i));
        report += fmt::format("{:>5} {:>6} {:>6} {:>6} {:>6} {:>5.0f}s  {} {}\n",
                              actor.team == 0 ? "blue" : "red", service.shots, service.hits, service.kills,
                              service.deaths, service.longestIdle, actor.name, service.reason);
    }
    for (const auto& [place, times] : wallsRunAgainst)
        report += fmt::format("ran in place {} times at {}\n", times, place);
    return report;
}
