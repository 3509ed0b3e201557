/*
 * Lets scripts build, split and command squads and adjust single bots. Scripts name soldiers by
 * Actor while a Squad holds controllers, so helpers convert between the two on the way in and out.
 * Splitting and creating share PickControllers, which filters the list it is given, and SplitOff
 * only chooses who goes before it hands over to Split. The player is filtered out of both, since
 * he leads his own squad. Orders can be created incomplete and are checked when a squad receives
 * them.
 */
#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
// Keeps the order of squad.members, which SplitOff relies on to find those who joined last.
std::vector<Ref<Actor>> GetMembers(const Squad& squad)
{
    std::vector<Ref<Actor>> soldiers;
    for (const Ref<ActorController>& member : squad.members)
        soldiers.push_back(member->actor);
    return soldiers;
}

void AddMember(Squad& squad, Actor& soldier)
{
    // A soldier who is already in this squad is left as he is, so a repeated call does not make
    // him change squads again.
    if (soldier.controller->GetSquad() != Ref<Squad>(squad))
        soldier.controller->ChangeToSquad(squad);
}
/// The player always leads one, even if he is alone in it.
void RemoveMember(Squad& squad, Actor& soldier)
{
    // A member of another squad is ignored: a script cannot take him out of it by naming the wrong
    // squad.
    if (soldier.controller->GetSquad() != Ref<Squad>(squad))
        return;
    if (soldier.controller->IsPlayer())
        FpsActorController::instance->FormSquad();
    else
        squad.DropMember(*soldier.controller);
}

/// Each of them once, in their order.
template <class Choice>
Squad::Members PickControllers(const std::vector<Ref<Actor>>& soldiers, const Choice& isWanted)
{
    Squad::Members picked;
    // The null test must come first, because isWanted gets a dereferenced soldier. The search
    // through those already picked removes duplicates: A, null, B, A gives A, B. It compares each
    // candidate with the whole result, so the work grows with the square of the list.
    for (const Ref<Actor>& soldier : soldiers)
        if (soldier && isWanted(*soldier) && std::ranges::find(picked, soldier->controller) == picked.end())
            picked.push_back(soldier->controller);
    return picked;
}

/// The player stays: he leads a squad of his own.
Ref<Squad> Split(Squad& squad, const std::vector<Ref<Actor>>& leaving)
{
    CountSteps(Running::now, 100);
    // Only bots that belong to this squad are picked. The player, soldiers of other squads and
    // null entries in the script's list are passed over without an error.
    const Squad::Members members = PickControllers(
        leaving, [&](const Actor& soldier) { return soldier.aiControlled && squad.IsMember(soldier); });
    // If nobody is left to go, the script gets an empty reference and the squad stays untouched,
    // so SplitSquad is not called with an empty list.
    return members.empty() ? Ref<Squad>() : squad.SplitSquad(members);
}
/// The last to join are the first to leave.
Ref<Squad> SplitOff(Squad& squad, int count)
{
    std::vector<Ref<Actor>> soldiers = GetMembers(squad);
    // The player is removed before counting, so count means bots: from the player and four bots, a
    // count of 4 takes all four bots.
    std::erase_if(soldiers, [](const Ref<Actor>& soldier) { return !soldier->aiControlled; });
    // With 5 bots and a count of 2, staying is 3; the first three are erased from the list and the
    // last two leave. A count of 10 gives 0, so all five leave. A negative count is taken as 0,
    // the list ends up empty and Split returns an empty reference.
    const int staying = std::max(static_cast<int>(soldiers.size()) - std::max(count, 0), 0);
    soldiers.erase(soldiers.begin(), soldiers.begin() + staying);
    return Split(squad, soldiers);
}

/// Without the player: he leads a squad of his own.
Squad& CreateSquad(const std::vector<Ref<Actor>>& actors)
{
    CountSteps(Running::now, 100);
    const Squad::Members members = PickControllers(
        actors, [](const Actor& soldier) { return &soldier != ActorManager::instance->player.Find(); });
    // Tested before anyone is dropped from his former squad, so a refused call changes nothing.
    if (members.empty())
        throw ScriptError("a squad needs soldiers");
    // Everyone leaves his old squad before the new one is built; otherwise two squads would list
    // the same controller.
    for (const Ref<ActorController>& member : members)
        if (const Ref<Squad> former = member->GetSquad())
            former->DropMember(*member);
    return *new Squad(members, {}, {}, {}, 0);
}

/// Without a place to go to its leader would stand still for ever.
void AssignOrder(Squad& squad, const Ref<Order>& order)
{
    using enum OrderType;
    // A null order skips both checks and is passed on to the squad as it is.
    if (order && !order->source &&
        (order->type == Roam || order->type == Repair || order->type == PatrolBase))
        throw ScriptError("this order needs a source");
    // Any one of the three is enough: a target point, a target squad or an override position. An
    // Attack order with none of them is refused.
    if (order && !order->target && !order->targetSquad && !order->hasOverrideTargetPosition &&
        (order->type == Attack || order->type == Move))
        throw ScriptError("this order needs a target");
    squad.AssignOrder(order);
}

// Does not check the points, so a script may create a Move order without a target and give it an
// override position before assigning it.
Order& CreateOrder(OrderType type, const Ref<SpawnPoint>& source, const Ref<SpawnPoint>& target)
{
    return Made(*new Order(type, source, target, true));
}
Order& CreateOrderTo(OrderType type, const Ref<SpawnPoint>& source, const Ref<SpawnPoint>& target,
                     const Vector3& position)
{
    Order& order = CreateOrder(type, source, target);
    order.SetOverrideTargetPosition(position);
    return order;
}
Order& CreateMoveOrder(const Vector3& position)
{
    // Both points are empty, so the position is the only destination this order has when
    // AssignOrder checks it.
    return CreateOrderTo(OrderType::Move, {}, {}, position);
}

void SetBasePriority(Order& order, int value)
{
    constexpr int most = 1'000'000'000; // squads add to it
    // Clamping to a billion either way leaves room in an int, which ends at 2,147,483,647 where it
    // has 32 bits: more than 1.1 billion can still be added before it overflows. A script that
    // sets 2,000,000,000 reads back 1,000,000,000.
    order.basePriority = std::clamp(value, -most, most);
}

using Modifier = AiActorController::Modifier;

/// What may be changed about one bot.
template <auto field>
Row Habit(const char* name)
{
    using Value = std::remove_cvref_t<decltype(std::declval<Modifier>().*field)>;
    // Getter and setter reach the same member of bot.modifier. The member pointer is a template
    // argument, so neither lambda has to capture anything, and Value follows the declared type of
    // the member.
    return {name, [](const AiActorController& bot) { return bot.modifier.*field; },
            [](AiActorController& bot, Value value) { bot.modifier.*field = value; }};
}
} // namespace

void ExposeSquads()
{
    Expose<OrderType>("OrderType");
    Expose<FormationType>("FormationType");

    // basePriority is written through SetBasePriority, so a script cannot get around its clamp,
    // while priority has only a getter. The two forms of Create differ in the extra position.
    Expose<Order>("Order") = {
        {"basePriority", [](const Order& order) { return order.basePriority; }, SetBasePriority},
        {"const type", &Order::type},
        {"const sourcePoint", &Order::source},
        {"const targetPoint", &Order::target},
        {"const isIssuedByPlayer", &Order::isIssuedByPlayer},
        {"const hasOverrideTargetPosition", &Order::hasOverrideTargetPosition},
        {"priority", &Order::GetPriority},
        {"GetOverrideTargetPosition()", [](const Order& order) { return order.overrideTargetPosition; }},
        {"SetOverrideTargetPosition(position)", &Order::SetOverrideTargetPosition},
        {"DropOverrideTargetPosition()", &Order::DropOverrideTargetPosition},
        {"Create(type, source, target)", CreateOrder},
        {"Create(type, source, target, overridePosition)", CreateOrderTo},
        {"CreateMoveOrder(targetPosition)", CreateMoveOrder},
        {"ToString()", &Order::ToString},
    };

    // The members list is built anew at each read, so editing it does not change the squad;
    // AddMember and RemoveMember do. SplitSquad accepts a number or a list of soldiers, and both
    // end in Split.
    Expose<Squad>("Squad") = {
        {"attackTarget", &Squad::attackTarget},
        {"const order", &Squad::order},
        {"const squadVehicle", &Squad::squadVehicle},
        {"members", GetMembers},
        {"leader", [](const Squad& squad) { return squad.leader->actor; }},
        {"hasPlayerLeader", &Squad::HasPlayerLeader},
        {"AddMember(newMember)", AddMember},
        {"RemoveMember(member)", RemoveMember},
        {"AssignOrder(order)", AssignOrder},
        {"SetFormation(formation)", &Squad::SetFormation},
        {"SetFormationSize(formationWidth, formationDepth)", &Squad::SetFormationSize},
        {"SetRandomFormation()", &Squad::SetRandomFormation},
        {"SetCustomFormation(formation)",
         [](Squad& squad, const std::vector<Vector2>& offsets) { squad.SetCustomFormation(offsets); }},
        {"SplitSquad(count)", SplitOff},
        {"SplitSquad(membersToDrop)", Split},
        {"Create(actors)", CreateSquad},
        {"ToString()", [](const Squad& squad) { return "Squad " + std::to_string(squad.number); }},
    };

    // Goto, GotoDirect, GotoAndEnterVehicle and CancelPath fix the last argument of the bot's
    // method at true, and scripts have no say in it. targetFlightAltitude writes the modifier but
    // reads through GetFlightHeight, so the two sides do not share one expression as they do in a
    // Habit row.
    Expose<AiActorController>("AiActorController") = {
        Habit<&Modifier::alwaysChargeTarget>("alwaysChargeTarget"),
        Habit<&Modifier::canJoinPlayerSquad>("canJoinPlayerSquad"),
        Habit<&Modifier::canSprint>("canSprint"),
        Habit<&Modifier::ignoreFovCheck>("ignoreFovCheck"),
        Habit<&Modifier::meleeChargeRange>("meleeChargeRange"),
        {"targetFlightAltitude", &AiActorController::GetFlightHeight,
         [](AiActorController& bot, float height) { bot.modifier.flightHeight = height; }},
        {"hasPath", &AiActorController::HasPath},
        {"hasTargetVehicle", [](const AiActorController& bot) { return !!bot.targetVehicle; }},
        {"const targetVehicle", &AiActorController::targetVehicle},
        {"isEnteringVehicle", &AiActorController::IsEnteringVehicle},
        {"isDefaultMovementOverridden", [](const AiActorController& bot) { return bot.IsBarred(false); }},
        {"lastGotoPoint", &AiActorController::PathEndPoint},
        {"lastWaypoint", &AiActorController::GetLastWaypoint},
        {"currentWaypoint",
         [](AiActorController& bot) {
             // The bot hands its waypoint out through the argument, and this turns it into an
             // ordinary return value for the script.
             Vector3 place;
             bot.CurrentWaypoint(place);
             return place;
         }},
        {"Goto(destination)",
         [](AiActorController& bot, const Vector3& destination) { bot.Goto(destination, true); }},
        {"GotoDirect(destination)",
         [](AiActorController& bot, const Vector3& destination) { bot.GotoDirect(destination, true); }},
        {"GotoAndEnterVehicle(vehicle)",
         [](AiActorController& bot, Vehicle& vehicle) { bot.GotoAndEnterVehicle(vehicle, true); }},
        {"CancelPath()", [](AiActorController& bot) { bot.CancelPath(true); }},
        {"LeaveVehicle()", [](AiActorController& bot) { bot.LeaveVehicle(); }},
        {"OverrideDefaultMovement()", &AiActorController::OverrideDefaultMovement},
        {"ReleaseDefaultMovementOverride()", &AiActorController::ReleaseDefaultMovementOverride},
        {"IsInFOV(targetActor)", &AiActorController::CanSeeActorFOV},
        {"IsInFOV(position)", &AiActorController::IsInFOV},
    };
}
