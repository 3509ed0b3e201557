#include "support/BattleRecord.h"

#include "ai/AiActorController.h"
#include "ai/Order.h"
#include "ai/Squad.h"
#include "core/ActorManager.h"
#include "core/soldier/Actor.h"
#include "engine/scene/Register.h"
#include "modes/SpawnPoint.h"
#include "scripting/CalderscriptManager.h"
#include "vehicles/Vehicle.h"
#include "weapons/Projectile.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

BattleRecord& BattleRecord::Begin()
{
    Register<BattleRecord>();
    auto& record = GameObject::Create("Battle record").AddComponent<BattleRecord>();
    record.Listen();
    return record;
}

void BattleRecord::Listen()
{
    CalderscriptEvents& events = CalderscriptManager::events;
    events.onProjectileSpawned.AddListener(*this, [this](const Ref<Projectile>& projectile) {
        ++shots;
        if (const Ref<Actor> source = projectile->source)
        {
            ++Get(*source).shots;
            Get(*source).activeAt = Time::now;
        }
    });
    events.onActorDied.AddListener(*this,
                                   [this](const Ref<Actor>& actor, const Ref<Actor>& killer, bool isSilent) {
                                       Get(*actor).deaths += !isSilent;
                                       if (isSilent || !killer || killer->team == actor->team)
                                           return;
                                       ++Get(*killer).kills;
                                       ++kills.at(killer->team);
                                   });
    events.onCapturePointCaptured.AddListener(*this, [this](const auto&, int) { ++captures; });
    events.onActorCreated.AddListener(*this, [this](const Ref<Actor>& actor) { CountHitsOn(*actor); });
    ActorManager::instance->EachActor([this](Actor& actor) { CountHitsOn(actor); });
}

void BattleRecord::CountHitsOn(Actor& actor)
{
    actor.onTakeDamage.AddListener(*this, [this](const auto&, const Ref<Actor>& source, const auto&) {
        if (!source)
            return;
        ++hits;
        ++Get(*source).hits;
    });
}

BattleRecord::Service& BattleRecord::Get(const Actor& actor)
{
    const auto index = static_cast<std::size_t>(actor.actorIndex);
    if (index >= services.size())
        services.resize(index + 1);
    return services[index];
}

void BattleRecord::Update()
{
    ActorManager::instance->EachActor([this](Actor& actor) {
        if (ActorManager::FindBot(actor))
            Watch(actor);
    });
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
        if (vehicle->HasDriver())
            vehiclesUsed.insert(vehicle->GetId());
}

namespace
{
/// Why somebody who does nothing does nothing, as far as it can be seen from outside.
std::string GetReason(const Actor& actor)
{
    ActorController& controller = *actor.controller;
    if (actor.fallenOver)
        return "lies on the ground";
    if (const Ref<Actor> target = controller.GetTarget())
        return fmt::format("aims at {} over {:.0f} m{}", target->name,
                           Distance(actor.Position(), target->Position()),
                           ActorManager::ActorsCanSeeEachOther(actor, *target) ? "" : " without seeing him");
    if (const Ref<Squad> squad = controller.GetSquad();
        squad && squad->order && squad->order->type == OrderType::Defend)
        return "defends " + squad->order->target->shortName;
    if (controller.HasPath())
    {
        const Vector3 goal = controller.PathEndPoint();
        return fmt::format("is stuck on his way to {:.0f}, {:.0f}, {:.0f}", goal.x, goal.y, goal.z);
    }
    return controller.GetSquad() ? "has nowhere to go" : "has no squad";
}
} // namespace

void BattleRecord::Watch(Actor& actor)
{
    constexpr float step = 1; // metres that count as going somewhere
    Service& service = Get(actor);
    const Vector3 place = actor.Position();
    const bool shoots = std::exchange(service.shotsBefore, service.shots) != service.shots;
    if (actor.dead || actor.IsSeated() || shoots || Distance(place, service.lastPlace) > step)
    {
        service.lastPlace = place;
        service.activeAt = Time::now;
        return;
    }
    const auto idle = static_cast<float>(Time::now - service.activeAt);
    if (idle <= service.longestIdle)
        return;
    service.longestIdle = idle;
    service.reason = fmt::format("{} at {:.0f}, {:.0f}, {:.0f}", GetReason(actor), place.x, place.y, place.z);
}

float BattleRecord::GetLongestIdle() const
{
    float longest = 0;
    for (const Service& service : services)
        longest = std::max(longest, service.longestIdle);
    return longest;
}

std::string BattleRecord::PrintReport() const
{
    std::vector<std::size_t> order;
    for (std::size_t i = 0; i < services.size(); ++i)
        if (ActorManager::instance->aiActorControllers.at(i))
            order.push_back(i);
    std::ranges::stable_sort(order, [this](std::size_t a, std::size_t b) {
        return services[a].longestIdle > services[b].longestIdle;
    });
    std::string report = " team  shots   hits  kills deaths   idle  who\n";
    for (const std::size_t i : order)
    {
        const Service& service = services[i];
        const Actor& actor = *ActorManager::instance->actors.at(i);
        report += fmt::format("{:>5} {:>6} {:>6} {:>6} {:>6} {:>5.0f}s  {} {}\n",
                              actor.team == 0 ? "blue" : "red", service.shots, service.hits, service.kills,
                              service.deaths, service.longestIdle, actor.name, service.reason);
    }
    return report;
}
