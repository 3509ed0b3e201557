/*
 * Puts squads of team 0 next to a vehicle and checks who boards, who drives, when they get off and
 * when they give it up. A test loads a level first, as the squads are built from the spawn points
 * that ActorManager holds for it. Then it makes a Cart and hands it to CallSquad, whose squad gets
 * an attack order. After that the game runs by itself: the tests advance time with TestLevel::Run
 * or WaitFor and read the state of squad, seats and order. What they set by hand, such as a jam, a
 * fire or a new owner, is the event under test.
 */
#include "support/PlayedLevel.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "ai/squads/SquadCluster.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/scene/Register.h"
#include "level/WaterLevel.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <functional>

namespace
{
/// Drives as its driver steers, on flat ground.
class Cart : public Vehicle
{
public:
    static void Describe(Class<Cart>&) {}
    // Builds the cart in code, seats as child objects included. The caller has to make it before
    // the squad that is to use it.
    static Cart& Create(const Vector3& position, int seatCount)
    {
        Register<Cart>();
        GameObject& object = GameObject::Create("Cart");
        object.GetTransform().SetPosition(position);
        auto& cart = object.AddComponent<Cart>();
        for (int i = 0; i < seatCount; ++i)
        {
            auto& seat = GameObject::Create("Seat", &object.GetTransform()).AddComponent<Seat>();
            // Even seats are on the left, odd ones on the right, each a metre behind the one
            // before: seat 0 is at x -0.5, z 0, seat 1 at x 0.5, z -1. The exit is on the seat's
            // own side, so nobody gets out through the cart.
            seat.GetTransform().SetLocalPosition({i % 2 ? 0.5f : -0.5f, 0, static_cast<float>(-i)});
            seat.exitOffset = {i % 2 ? 1.5f : -1.5f, 0, 0};
            cart.seats.emplace_back(seat);
        }
        cart.aiType = AiType::Transport;
        cart.pathingRadius = 2;
        return cart;
    }

    // Moves the transform directly from the driver's input. The turn comes before the velocity,
    // because GetForward has to give the new heading.
    void FixedUpdate() override
    {
        // Without a driver the input is zero, so an abandoned cart rolls to a halt instead of
        // keeping its last speed.
        const Vector2 input = HasDriver() ? GetDriverController().CarInput() : Vector2();
        // Speed changes by 8 m/s each second towards at most 12, so a start from rest takes 1.5 s
        // to reach full speed. A jam stops the cart at once, whatever the driver does.
        speed = isJammed ? 0 : MoveTowards(speed, input.y * 12, 8 * Time::delta);
        Transform& body = GetTransform();
        // The turn grows with speed: full steering gives 144 degrees a second at 12 m/s and
        // nothing at rest. In reverse the sign flips.
        body.SetRotation(body.GetRotation() * Quaternion::Euler({0, input.x * speed * 12 * Time::delta, 0}));
        cachedLocalVelocity = {0, 0, speed};
        cachedVelocity = body.GetForward() * speed;
        body.SetPosition(body.GetPosition() + cachedVelocity * Time::delta);
    }

    float speed = 0;
    // Set by a test to hold the cart in place while its driver goes on steering.
    bool isJammed = false;
};

// Lines up the soldiers along x, 1.5 m apart, starting at place. The vehicle may be empty, which
// gives a squad on foot.
Squad& CallSquad(int size, const Vector3& place, const Ref<Vehicle>& vehicle)
{
    Squad::Members members;
    for (int i = 0; i < size; ++i)
        members.push_back(
            TestLevel::AddSoldier(0, place + Vector3(static_cast<float>(i) * 1.5f, 0, 0)).controller);
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    // The attack leads from spawn point 1 to spawn point 3, so these tests need a level with at
    // least four points.
    return *new Squad(members, points[1], OrderManager::Make(OrderType::Attack, points[1], points[3], true),
                      vehicle, 0);
}
// Looks once a second for up to 30 s and costs no time if the condition already holds. The
// condition is asked again at the end, so it must have no side effects. A timeout is recorded as a
// failure, but the test goes on.
void WaitFor(const std::function<bool()>& what)
{
    for (int seconds = 0; seconds < 30 && !what(); ++seconds)
        TestLevel::Run(1);
    EXPECT_TRUE(what());
}
} // namespace

TEST(SquadVehicle, TheyDriveToTheFightGetOffAndAreFetchedAfterwards)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 4);
    Squad& squad = CallSquad(4, {-8, 0, -66}, cart);
    // Keeps the squad from asking for another order, because the test goes on watching the target
    // of this one.
    squad.allowRequestNewOrders = false;
    WaitFor([&] { return squad.EveryoneSeatedInSquadVehicle(); });
    EXPECT_EQ(cart.Driver(), squad.leader->actor);

    SpawnPoint& target = *squad.order->target;
    WaitFor([&] { return squad.outsideTransportVehicle; });
    // Gives those who got off time to spread out. The driver is expected to stay, which leaves 3
    // of the 4 seats empty.
    TestLevel::Run(8);
    EXPECT_TRUE(cart.HasDriver());
    EXPECT_EQ(cart.EmptySeats(), 3);
    for (const Ref<ActorController>& member : squad.members)
        EXPECT_LT(Distance(member->GetFighter().Position(), target.GetTransform().GetPosition()), 20);

    // With the place in their own team's hands the fight is over, and the cart has to pick up the
    // others.
    target.SetOwner(0, false);
    WaitFor([&] { return squad.EveryoneSeatedInSquadVehicle(); });
}

TEST(SquadVehicle, NobodyGetsOffWhereOthersHaveNearlyTakenThePlace)
{
    const TestLevel level("front");
    const Squad& squad = CallSquad(4, {-8, 0, -66}, Cart::Create({0, 0, -60}, 4));
    auto& target = dynamic_cast<CapturePoint&>(*squad.order->target);
    target.canCapture = false; // so that it stays as it is
    // Their own team is the one about to take it, at 0.9 of full control, so getting off would no
    // longer help.
    target.SetPendingOwner(0);
    target.control = 0.9f;
    WaitFor([&] { return target.IsInsideTransportDropRange(squad.leader->actor->Position()); });
    TestLevel::Run(3);
    EXPECT_TRUE(squad.EveryoneSeatedInSquadVehicle());
    // At 0.2 the place needs them after all. The threshold lies somewhere between the two values;
    // the test doesn't fix it.
    target.control = 0.2f;
    WaitFor([&] { return squad.outsideTransportVehicle; });
}

TEST(SquadVehicle, ThoseWhomItLetOffGoOnWhenItIsLost)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 4);
    Squad& squad = CallSquad(4, {-8, 0, -66}, cart);
    WaitFor([&] { return squad.outsideTransportVehicle; });
    TestLevel::Run(8);
    cart.Die({});
    TestLevel::Run(1);
    // Holds on to the order itself, so that the comparison below can tell a new one from it even
    // after the squad has dropped it.
    const Ref<Order> old = squad.order;
    ASSERT_TRUE(old);
    old->target->SetOwner(0, false);
    WaitFor([&] { return squad.order != old; });
}

TEST(SquadVehicle, WhoFindsNoSeatWalksInASquadOfHisOwn)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 4);
    const Squad& squad = CallSquad(7, {-8, 0, -66}, cart);
    TestLevel::Run(1);
    // Seven soldiers for four seats: four stay with the cart and three move to a second squad. The
    // sum below makes no assumption about which squad comes first in the list.
    EXPECT_EQ(squad.members.size(), 4u);
    const std::vector<Ref<Squad>>& squads = ActorManager::GetSquadsOnTeam(0);
    ASSERT_EQ(squads.size(), 2u);
    EXPECT_EQ(squads[0]->members.size() + squads[1]->members.size(), 7u);
}

TEST(SquadVehicle, NobodyWaitsForEverForASeatToBeTaken)
{
    const TestLevel level("front");
    // This cart hangs 20 m up, where nobody on the ground can reach it.
    Cart& high = Cart::Create({0, 20, -60}, 4);
    const Squad& walkers = CallSquad(2, {-8, 0, -66}, high);
    Cart& cart = Cart::Create({20, 0, -60}, 4);
    const Squad& drivers = CallSquad(3, {14, 0, -66}, cart);
    // Kept here because he is expected to leave the squad, after which its list no longer leads to
    // him.
    const Ref<AiActorController> lost = drivers.aiMembers.back();
    // Without a path or his usual movement he stands still, so his seat stays empty and the others
    // have to decide to go without him.
    lost->CancelPath();
    lost->OverrideDefaultMovement();
    TestLevel::Run(28);
    EXPECT_FALSE(walkers.squadVehicle) << "out of reach";
    // They started at z -66, so they have given up the cart and gone on towards the target on
    // foot.
    EXPECT_GT(walkers.leader->GetFighter().Position().z, -55);
    EXPECT_EQ(drivers.members.size(), 2u) << "they drive without him";
    EXPECT_NE(lost->squad, Ref<Squad>(*drivers.leader->GetSquad()));
    EXPECT_GT(cart.GetTransform().GetPosition().z, -40);
}

namespace
{
TurretSpawner& AddNest(SpawnPoint& base)
{
    auto& spawner = GameObject::Create("Spawner").AddComponent<TurretSpawner>();
    spawner.GetTransform().SetPosition({20, 0, -50});
    spawner.SpawnTurrets();
    spawner.ActivateTurret(0);
    // Replaces whatever spawners the base had with this single one.
    base.turretSpawners = {spawner};
    return spawner;
}
} // namespace

TEST(SquadVehicle, ANestThatWasLostIsMannedAgain)
{
    const TestLevel level("front");
    SpawnPoint& base = *ActorManager::instance->spawnPoints[1];
    TurretSpawner& spawner = AddNest(base);
    const auto send = [&] {
        const Ref<Vehicle> nest = base.GetAvailableTurret();
        // An ASSERT inside a lambda leaves the lambda alone, so after a failure here the test
        // itself continues.
        ASSERT_TRUE(nest);
        const Ref<AiActorController> bot = ActorManager::FindBot(TestLevel::AddSoldier(0, {0, 0, -60}));
        bot->GotoAndEnterVehicle(*nest);
        // Asked before any time has passed: the nest must count as taken as soon as a bot is on
        // his way, not when he sits down.
        EXPECT_FALSE(base.GetAvailableTurret()) << "one is enough";
        TestLevel::Run(1);
    };
    send();
    // Takes the nest away from its gunner and brings it back a second later. The second send then
    // needs it to be free again.
    spawner.ActivateTurret(1);
    TestLevel::Run(1);
    spawner.ActivateTurret(0);
    send();
}

TEST(SquadVehicle, AGunnerStaysInHisNestWhenHeIsToldToDefendItAgain)
{
    const TestLevel level("front");
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->SetOwner(0, false); // so that there is nothing else to do
    SpawnPoint& base = *ActorManager::instance->spawnPoints[1];
    base.defenseStrategy = DefenseStrategy::AlwaysAutoDefend;
    AddNest(base).typeToSpawn = TurretSpawnType::AntiAir; // manned wherever the enemy is
    TestLevel::Run(3);
    const Fighter& gunner = TestLevel::AddSoldier(0, {0, 0, -50});
    // Starts without an order or a vehicle, so that the order to defend has to come from the game.
    const Squad& squad = *new Squad({gunner.controller}, base, {}, {}, 0);
    WaitFor([&] { return gunner.IsSeated(); });
    // Counts the seconds at whose end he isn't seated, over a minute in which his order may be
    // renewed.
    int away = 0;
    for (int second = 0; second < 60; ++second)
    {
        TestLevel::Run(1);
        away += !gunner.IsSeated();
    }
    EXPECT_EQ(away, 0);
    EXPECT_EQ(squad.order->target, Ref<SpawnPoint>(base));
}

TEST(SquadVehicle, ACrewDefendsAPlaceFromItsSeats)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -50}, 3);
    cart.aiType = AiType::Capture;
    Squad& squad = CallSquad(3, {-5, 0, -50}, cart);
    const Ref<SpawnPoint>& base = ActorManager::instance->spawnPoints[1];
    // Replaces the attack order from CallSquad by one whose start and target are the same base, so
    // there is nowhere to drive to.
    squad.AssignOrder(OrderManager::Make(OrderType::Defend, base, base, true));
    squad.allowRequestNewOrders = false;
    WaitFor([&] { return squad.EveryoneSeatedInSquadVehicle(); });
    for (int times = 0; times < 300; ++times)
    {
        TestLevel::Run(0.1f);
        // 300 steps of 0.1 s watch them for 30 s. ASSERT stops at the first step in which somebody
        // stands up; step 57 is reported as 5 s.
        ASSERT_TRUE(squad.EveryoneSeatedInSquadVehicle()) << "after " << times / 10 << " s";
    }
}

TEST(SquadVehicle, SomebodyElseTakesTheWheel)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 3);
    const Squad& squad = CallSquad(3, {-8, 0, -66}, cart);
    WaitFor([&] { return squad.EveryoneSeatedInSquadVehicle(); });
    cart.GetDriverController().GetFighter().Die({}, {}, false);
    TestLevel::Run(1);
    EXPECT_TRUE(cart.HasDriver());
    // The leader is read again after the death, so a squad that had to choose a new one must also
    // have put him at the wheel.
    EXPECT_EQ(cart.Driver(), squad.leader->actor);
}

TEST(SquadVehicle, NobodyWalksFartherToItThanToHisGoalOrDives)
{
    GameModeParameters battle = TestLevel::GetParameters();
    battle.noVehicles = false;
    const TestLevel level("front", battle);
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    WaterLevel& sea = GameObject::Create("Sea").AddComponent<WaterLevel>();
    struct Case
    {
        float z, seaLevel; // metres
        bool isTaken;
    };
    // In the first row the goal is nearer than the vehicle, in the second the sea covers the way,
    // and the third has neither obstacle. The rows share one level, so the one that takes the
    // vehicle comes last.
    for (const Case& row : {Case{0, -9, false}, Case{-70, 9, false}, Case{-70, -9, true}})
    {
        sea.height = row.seaLevel;
        Squad& squad = *new Squad({TestLevel::AddSoldier(0, {0, 0, row.z}).controller}, points[0],
                                  OrderManager::Make(OrderType::Attack, points[0], points[3], true), {}, 0);
        squad.FindSquadVehicle(); // one waits at the base
        EXPECT_EQ(static_cast<bool>(squad.squadVehicle), row.isTaken);
    }
}

TEST(SquadVehicle, OnHisWayToItHeOnlyFightsThoseWhomHeWouldRunInto)
{
    for (const float aside : {15.0f, 4.0f}) // metres
    {
        const TestLevel level("front");
        // Stands beside the straight way from z -95 to the cart at z -50. Being invulnerable, he
        // remains a possible target throughout.
        Recruit::Add(1, {aside, 0, -60}, 270).actor->isInvulnerable = true;
        const Squad& squad = CallSquad(1, {0, 0, -95}, Cart::Create({0, 0, -50}, 2));
        TestLevel::Arm(*squad.leader->actor, "ak47");
        bool hasFired = false;
        for (int tenths = 0; tenths < 130; ++tenths)
        {
            TestLevel::Run(0.1f);
            // Asked every tenth of a second for 13 s and remembered, since a short burst would be
            // over by the end.
            hasFired |= squad.leader->Fire();
        }
        EXPECT_EQ(hasFired, aside < 10);
        // For the man 15 m away no shot is allowed, so the soldier must have reached his seat. For
        // the one at 4 m a shot is enough.
        EXPECT_TRUE(hasFired || squad.EveryoneSeatedInSquadVehicle());
    }
}

TEST(SquadVehicle, NobodyGetsIntoOneThatBurns)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 2);
    const Squad& squad = CallSquad(2, {-4, 0, -62}, cart);
    WaitFor([&] { return squad.EveryoneSeatedInSquadVehicle(); });
    // Walks over a copy, so the loop stays valid if leaving a seat changes the squad's own list.
    for (const Ref<ActorController>& member : Squad::Members(squad.members))
        member->GetFighter().LeaveSeat(false); // thrown out
    // Set before the fire starts and far longer than the 3 s watched below, so that the cart
    // doesn't burn out meanwhile.
    cart.burnTime = 60;
    cart.StartBurning({});
    for (int i = 0; i < 30; ++i)
    {
        TestLevel::Run(0.1f);
        EXPECT_TRUE(cart.IsEmpty());
    }
    EXPECT_FALSE(squad.squadVehicle);
    EXPECT_GT(Distance(squad.leader->GetFighter().Position(), cart.GetTransform().GetPosition()), 5)
        << "they don't wait beside it";
}

TEST(SquadVehicle, GoesOnWhenThePlayerWhoLedItDies)
{
    const PlayedLevel level("front", {0, 0, -66});
    Cart& cart = Cart::Create({0, 0, -60}, 3);
    Squad& squad = CallSquad(2, {-8, 0, -66}, {});
    // A copy, because the bots are about to leave this squad for the player's.
    const Squad::Members crew = squad.members;
    for (const Ref<ActorController>& bot : crew)
        bot->ChangeToSquad(*level.soldier->controller->GetSquad());
    // The second bot gets the wheel and the first another seat, so a change of places after the
    // player's death would show in the last check.
    crew[1]->GetFighter().EnterSeat(cart.seats[0]);
    crew[0]->GetFighter().EnterSeat(cart.seats[1]);
    level.soldier->EnterSeat(cart.seats[2]);
    TestLevel::Run(1);
    level.soldier->Die({}, {}, false);
    // Measured after the death, so only what they drive without him counts towards the 10 m.
    const Vector3 place = cart.GetTransform().GetPosition();
    TestLevel::Run(8);
    EXPECT_GT(Distance(cart.GetTransform().GetPosition(), place), 10);
    EXPECT_EQ(cart.Driver(), crew[1]->actor) << "nobody changes places on the way";
}

TEST(SquadVehicle, AJammedOneIsGivenUp)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 2);
    const Squad& squad = CallSquad(2, {-4, 0, -62}, cart);
    // Jammed before any time passes, so the cart never moves although they get in and try.
    cart.isJammed = true;
    TestLevel::Run(35);
    EXPECT_TRUE(cart.stuck);
    EXPECT_TRUE(cart.IsEmpty());
    EXPECT_FALSE(squad.squadVehicle);
    EXPECT_FALSE(cart.AiShouldEnter());
    EXPECT_GT(squad.leader->GetFighter().Position().z, -55) << "they go on on foot";
}

TEST(SquadVehicle, AFloodedOneIsLeftForGood)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 3);
    // Holds the cart at its place until the water comes.
    cart.isJammed = true;
    Squad& squad = CallSquad(3, {-5, 0, -60}, cart);
    WaitFor([&] { return squad.EveryoneSeatedInSquadVehicle(); });
    GameObject& sea = GameObject::Create("Sea");
    // Moved before the WaterLevel is added, so the surface is at 4 m, well above the cart, from
    // the start.
    sea.GetTransform().SetPosition({0, 4, 0});
    sea.AddComponent<WaterLevel>();
    TestLevel::Run(1);
    // After one second to get out, any seat taken in the next 5 s counts, even if it is left again
    // at once.
    bool isEntered = false;
    for (int times = 0; times < 50; ++times)
    {
        TestLevel::Run(0.1f);
        isEntered |= cart.AnySeatsTaken();
    }
    EXPECT_FALSE(isEntered);
    EXPECT_FALSE(squad.squadVehicle);
}

TEST(SquadVehicle, CarsNearTheEnemyKeepThePaceOfThoseAroundThem)
{
    const TestLevel level("front");
    Cart& cart = Cart::Create({0, 0, -60}, 2);
    Squad& drivers = CallSquad(2, {-4, 0, -62}, cart);
    TestLevel::Run(8);
    ASSERT_TRUE(drivers.hostCluster);
    // Placed from where the cart is now, after 8 s of driving, so that both squads are close
    // enough to share a cluster.
    const Squad& walkers = CallSquad(2, cart.GetTransform().GetPosition() + Vector3(6, 0, 4), {});
    TestLevel::Run(2);
    EXPECT_EQ(walkers.parentCluster, drivers.hostCluster);
    // Walking pace, less than half of the 12 m/s that the cart could reach.
    EXPECT_LE(drivers.GetSpeedRestriction(), 5.5f);
}
