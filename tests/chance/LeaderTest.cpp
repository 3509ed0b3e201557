/*
 * Plays battles in which the player leads a squad at random, and checks that the squad obeys. Each
 * phase is a call of Lead: first a spell of weighted whims with orders, walking and fumbling, then
 * one order from tasks, after which he only waits. Meanwhile an Overseer, put among the gambler's
 * looks, measures after each picture whether each bot comes nearer to its goal. LookAtSquad and
 * LookForLies watch during the whims as well. Most helpers read the soldier and squad through
 * globals, so CanLead has to be asked first.
 */
#include "chance/Clicking.h"
#include "chance/Fumbling.h"
#include "chance/Lies.h"
#include "support/Hands.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "ai/squads/SquadOrderPoint.h"
#include "ai/ways/PathfindingManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Extensions.h"
#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "game/GameManager.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/map/StrategyUi.h"
#include "vehicles/Vehicle.h"

#include <fmt/format.h>

#include <map>

namespace
{
// Follows both pointers without a check, so there must be a player controller that has a squad.
Squad& GetSquad()
{
    return *FpsActorController::instance->playerSquad;
}

// Lives comes first, so that the soldier is only asked for while there is one.
bool CanLead()
{
    return PlaysOn::Lives() && !PlaysOn::GetSoldier().fallenOver;
}

// Takes a plain function pointer, so the lambdas passed in can't capture anything; they fetch the
// soldier or squad themselves. Distance counts height too.
template <class T>
std::vector<Ref<T>> FindNear(float range, bool (*isMeant)(const T&))
{
    std::vector<Ref<T>> near;
    EachActive<T>([&](T& one) {
        if (Distance(one.GetTransform().GetPosition(), PlaysOn::GetSoldier().Position()) < range &&
            isMeant(one))
            near.emplace_back(one);
    });
    return near;
}

/// He looks there and holds the call button for so long.
void Command(Gambler& he, const Vector3& place, float seconds)
{
    KeyHands keys;
    TouchHands fingers;
    const bool touches = he.Is(0.3f);
    if (touches)
        Thumb::ShowControls();
    // Both kinds of hands share one interface, so the order is given the same way by keys or by
    // touch. Callers hold for 0.05 s to call or send somebody, and for 0.5 s to call back or to
    // choose.
    Hands& hands = touches ? static_cast<Hands&>(fingers) : keys;
    hands.LookAt(place);
    hands.Do(Deed::Call, seconds);
}

/// Not every level has a map.
void UseMap(Gambler& he, void (*choose)(Gambler&))
{
    he.Tap(KeyCode::Menu, 0.2f); // after fingers, a key brings the mouse back
    he.Tap(KeyCode::B, 0.2f);
    if (StrategyUi::IsOpen())
        choose(he);
    he.Tap(KeyCode::Escape, 0.2f);
}

void CallSomebody(Gambler& he)
{
    auto others = FindNear<AiActorController>(50, [](const AiActorController& bot) {
        return !bot.actor->dead && bot.actor->team == PlaysOn::GetSoldier().team &&
               !GetSquad().IsMember(*bot.actor);
    });
    if (others.empty())
        return;
    he.Note("calls somebody");
    Command(he, he.AnyOf(others)->actor->CenterPosition(), 0.05f);
}

/// From a seat one doesn't see one's feet.
void CallBack(Gambler& he)
{
    const Fighter& soldier = PlaysOn::GetSoldier();
    he.Note("calls all back");
    // On foot, seven times in ten, he looks at the ground half a metre before his feet. Otherwise
    // the order goes through the map.
    if (!soldier.IsSeated() && he.Is(0.7f))
        return Command(he, soldier.Position() + soldier.GetTransform().GetForward() * 0.5f, 0.5f);
    UseMap(he, [](Gambler&) { KeyHands().Press("Strategy/Regroup"); });
}

/// Where he clicks, they go; or a menu asks what they shall do there.
void ChooseOnMap(Gambler& he)
{
    const Rect map = StrategyUi::instance->strategyPanel->GetBounds();
    // Stays within the middle of the panel: on one 1000 pixels wide, between 200 and 800 from its
    // edge.
    const Vector2 place{he.Between(0.2f, 0.8f) * map.width, he.Between(0.2f, 0.8f) * map.height};
    Input::Inject({.kind = InputEvent::Mouse, .position = map.GetMin() + place});
    // The pointer gets a picture to arrive before the button goes down.
    he.Run(0);
    he.Hold(he.Is(0.5f) ? KeyCode::Mouse0 : KeyCode::Mouse1, 0.05f);
    he.Run(0.2f);
    // Go is tried only if Attack couldn't be pressed.
    if (StrategyUi::instance->hasPoint)
        Clicking::Press(he, "Menu/Attack") || Clicking::Press(he, "Menu/Go");
}

void SendSomewhere(Gambler& he)
{
    he.Note("sends them away");
    if (he.Is(0.2f))
        return UseMap(he, ChooseOnMap);
    // The aim lies up to 50 m away along each ground axis, and from 7 m below to 3 m above his
    // position, so he looks down more often than up.
    Command(he, PlaysOn::GetSoldier().Position() + he.AnyWay({50, 5, 50}) - Vector3{0, 2, 0}, 0.05f);
}

/// To a place, a vehicle or a gun.
void Choose(Gambler& he)
{
    auto points = FindNear<SquadOrderPoint>(90, [](const SquadOrderPoint&) { return true; });
    if (points.empty())
        return;
    const SquadOrderPoint& point = *he.AnyOf(points);
    he.Note("chooses " + point.GetGameObject().GetPath());
    Command(he, point.GetTransform().GetPosition(), 0.5f);
}

void GetInSomewhere(Gambler& he)
{
    auto cars = FindNear<Vehicle>(60, [](const Vehicle& vehicle) {
        return !vehicle.dead && !vehicle.IsFull() && !vehicle.IsHeldByEnemyOf(PlaysOn::GetSoldier().team);
    });
    // Asked before a car is drawn, because AnyOf needs a list that isn't empty.
    if (cars.empty() || !Ref<Actor>(PlaysOn::GetSoldier())->CanEnterSeat())
        return;
    const Vehicle& car = *he.AnyOf(cars);
    he.Note("gets into " + car.GetGameObject().name);
    // Puts him straight into the seat from up to 60 m away, without a walk or a key.
    PlaysOn::GetSoldier().EnterSeat(car.GetEmptySeat(he.Is(0.7f)), true);
}

constexpr KeyCode ways[]{KeyCode::W, KeyCode::W, KeyCode::W, KeyCode::A, KeyCode::D, KeyCode::S},
    seats[]{KeyCode::F, KeyCode::F, KeyCode::F1, KeyCode::F2, KeyCode::F3};

// Repeated entries come more often: two in eight each for calling somebody, sending and choosing,
// one in eight for the others.
constexpr void (*commands[])(Gambler&){CallSomebody,  CallSomebody, CallBack, SendSomewhere,
                                       SendSomewhere, Choose,       Choose,   GetInSomewhere};

// The weights add up to 113, so an order is tried about 62 times in 100. If he can't lead just
// then, that whim does nothing. The long waits give the squad time to act between orders.
const std::vector<Gambler::Whim> whims{
    {70, [](Gambler& he) { return CanLead() ? he.AnyOf(commands)(he) : void(); }},
    {15, [](Gambler& he) { he.Hold(he.AnyOf(ways), he.Between(1, 8)); }},
    {8, [](Gambler& he) { he.Hold(he.AnyOf(seats), 0.05f); }},
    {15, [](Gambler& he) { he.Run(he.Between(1, 10)); }},
    {5, [](Gambler& he) { Fumbling::Fumble(he, 1); }},
};

/// There he would see him from inside.
bool StandsWithinHim(const Ref<AiActorController>& bot)
{
    // Height is judged apart from the distance on the ground, so a comrade one floor up, 3 m
    // higher, doesn't count.
    const Vector3 apart = bot->actor->Position() - PlaysOn::GetSoldier().Position();
    return !bot->isSeated && !PlaysOn::GetSoldier().IsSeated() && !bot->actor->fallenOver &&
           Length(ToGround(apart)) < 0.4f && std::abs(apart.y) < 1.5f;
}

void LookAtSquad(Gambler& he)
{
    // While he can't lead or the battle is paused, nothing is asked. ComplainAfter takes a gap of
    // more than 0.2 s as a fresh start, so such time doesn't add to a doubt.
    if (!CanLead() || CurrentBattle::IsPaused())
        return;
    he.ComplainAfter(1, "he doesn't lead his squad", !GetSquad().HasPlayerLeader());
    he.ComplainAfter(2, "a comrade stands within him",
                     std::ranges::any_of(GetSquad().aiMembers, StandsWithinHim));
}

// Whoever is busy has a reason not to obey at once; Judge starts his patience anew as long as this
// is so.
bool IsBusy(AiActorController& bot)
{
    const Actor& soldier = *bot.actor;
    return soldier.fallenOver || soldier.parachuteDeployed || soldier.IsOnLadder() || bot.HasTarget() ||
           bot.IsTakingFire() || bot.IsFleeing() || bot.IsInTemporaryCover();
}

/// Where somebody still has to go.
using Goal = std::optional<Vector3>;

// Empty once he is near enough. With a range of 40, a bot 45 m off still has a goal, and one 35 m
// off has none; height is left out.
Goal GetGoal(const AiActorController& bot, const Vector3& place, float range)
{
    return Length(ToGround(bot.actor->Position() - place)) > range ? Goal(place) : Goal();
}

/// After one of these he waits.
const struct Task
{
    void (*give)(Gambler&);
    const char* fault;
    Goal (*findGoal)(const AiActorController& bot);
} tasks[]{
    {CallBack, "somebody doesn't come back",
     [](const AiActorController& bot) {
         return GetGoal(bot, PlaysOn::GetSoldier().Position(), bot.isSeated ? 60 : 40); // the last of a wedge
     }},
    {SendSomewhere, "somebody doesn't go where he is sent",
     [](const AiActorController& bot) {
         // Whoever is getting into a vehicle is let off, since he is heading for that and not for
         // the place.
         return GetSquad().sentTo && !bot.IsEnteringVehicle()
                    ? GetGoal(bot, *GetSquad().sentTo, bot.isSeated ? 40 : 16)
                    : Goal();
     }},
    {Choose, "somebody doesn't get in",
     [](const AiActorController& bot) {
         // Once he is no longer on his way into a vehicle, the goal is gone and he isn't judged.
         return bot.IsEnteringVehicle() ? Goal(bot.targetVehicle->GetTransform().GetPosition()) : Goal();
     }},
};

/// Nobody climbs a cliff, few swim to an island, and boats stay in the water.
bool CanReach(const AiActorController& bot, const Vector3& place)
{
    constexpr float nearly = 8; // metres
    using enum PathfindingBoxType;
    const bool isAfloat = bot.isSeated && bot.actor->seat->vehicle->IsWatercraft();
    const NodeLimits limits{.graphs = PathfindingManager::GetGraphMask(isAfloat ? Boat : Infantry)};
    const NearestNode there = Navigation::GetWorld().FindNearest(place, limits),
                      here = Navigation::GetWorld().FindNearest(bot.actor->Position(), limits);
    // Equal areas mean that the two nodes are connected. The last test is needed because the
    // nearest node may lie far from a place that has none of its own, as on a cliff.
    return there.node && here.node && there.node.GetArea() == here.node.GetArea() &&
           Distance(there.point, place) < nearly;
}

/// Looks whether everybody does what he was told, or at least comes nearer to it.
class Overseer
{
public:
    // Keeps only a reference, so the task must outlive the Overseer; those in tasks last as long
    // as the program.
    explicit Overseer(const Task& task) : task(task) {}

    void operator()(Gambler& he)
    {
        // Forgets all progress, so that time without a leader or in a pause isn't held against
        // anybody.
        if (!CanLead() || CurrentBattle::IsPaused())
            return efforts.clear();
        for (const Ref<AiActorController>& bot : GetSquad().aiMembers)
            Judge(he, *bot, task.findGoal(*bot));
    }

private:
    struct Effort
    {
        float nearest = infinity; // metres
        double since = 0;         // when he last came nearer
    };

    void Judge(Gambler& he, AiActorController& bot, const Goal& goal)
    {
        // Only more than a metre gained counts as coming nearer. From a nearest 50 m, 49.5 changes
        // nothing, while 48.9 becomes the new nearest and starts the 30 s again. Walking away
        // leaves the nearest as it was.
        constexpr float step = 1, patience = 30; // metres, seconds
        Effort& effort = efforts[bot.GetId()];
        const float left = goal ? Distance(bot.actor->Position(), *goal) : 0;
        // A new effort starts at infinity, so the first distance is always taken. Without a goal
        // it goes back to infinity, and a later goal starts afresh.
        if (!goal || IsBusy(bot) || left < effort.nearest - step)
            effort = {goal ? left : infinity, Time::now};
        else if (Time::now - effort.since > patience && CanReach(bot, *goal))
        {
            he.Note(fmt::format("sees {} {:.0f} m away from there{}{}", bot.actor->name, left,
                                bot.isSeated ? ", in " + bot.actor->seat->vehicle->name : "",
                                bot.HasPath() ? ", on his way" : ""));
            he.Complain(task.fault);
            // Now minus infinity never exceeds the patience, so he is complained of once, until he
            // comes nearer, is busy or has no goal.
            effort.since = infinity;
        }
    }

    const Task& task;
    std::map<std::uint64_t, Effort> efforts;
};

/// He leads as long as he can, then waits and sees.
void Lead(Gambler& gambler)
{
    gambler.Follow(whims, gambler.Between(5, 40));
    if (!Fumbling::CalmDown(gambler) || !CanLead())
        return;
    const Task& task = gambler.AnyOf(tasks);
    task.give(gambler);
    // Added after the order is given, so nobody is judged by it before. The 50 s below leave room
    // for the 30 s of patience.
    gambler.looks.push_back(Overseer(task));
    gambler.Run(50);
    // Takes away the Overseer, which is still the last, so the next phase doesn't judge by an old
    // order.
    gambler.looks.pop_back();
}
} // namespace

TEST(Chance, Leader)
{
    PlayRounds(60, [](Gambler& gambler) {
        GameModeParameters parameters = PlayedLevel::GetPlayedParameters();
        // Mode and level are drawn in separate statements, which fixes their order and so what a
        // seed leads to.
        parameters.gameModePrefab = GameManager::GetGameModePrefab(Fumbling::ChooseMode(gambler));
        parameters.noVehicles = parameters.noTurrets = false;
        parameters.actorCount = 24;
        parameters.balance = 0.2f;
        // Declared inside the round, so the level is gone before the Gambler is.
        const TestLevel battle(Fumbling::ChooseLevel(gambler), parameters);
        gambler.looks = {LookForLies, LookAtSquad};
        PlaysOn::GoOn();
        // A phase may end early, when he can't lead after calming down; it still counts as one of
        // the four.
        for (int phase = 0; phase < 4 && !PlaysOn::IsOver(); ++phase)
            Lead(gambler);
    });
}
