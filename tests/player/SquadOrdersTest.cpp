/*
 * Gives orders to a squad led by the player and checks, after letting the level run, where its
 * members stand or sit. Most tests build a LedSquad, park vehicles, give one order or several in a
 * row, and then measure distances or count seats. The time between two orders is part of each
 * case: a long run lets the first be carried out, a short one makes the second arrive while the
 * squad is still busy with it. Where driving itself isn't the subject, a car is simply moved by
 * its transform.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "player/FpsActorController.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>

namespace
{
/// The player among comrades who have joined him.
struct LedSquad : PlayedLevel
{
    // The base class sets up the level first, then the members below are initialized, and only
    // then does this body run, so Call can already use the player and the list. With a count of 4
    // the comrades stand at x = 0, 2, 4 and 6, five units from the player.
    explicit LedSquad(int count) : PlayedLevel("flat", {0, 0, -20})
    {
        for (int i = 0; i < count; ++i)
            Call({static_cast<float>(i) * 2, 0, -25});
    }

    // Also used in the middle of tests for somebody who joins late. He goes into the list, so
    // later distance checks and seat counts include him.
    void Call(const Vector3& place)
    {
        comrades.emplace_back(AddSoldier(0, place));
        comrades.back()->controller->ChangeToSquad(*player.playerSquad);
    }

    static Vehicle& Park(const std::string& kind, const Vector3& place)
    {
        return Instantiate(Content::Get<Vehicle>("vehicles/" + kind), {.position = place});
    }

    // The radius of 20 leaves room for formations and parked cars. Tests must therefore keep start
    // and goal further apart than that, or a squad that never moved would pass.
    void ExpectNear(const Vector3& place, const std::string& when) const
    {
        for (const Ref<Fighter>& comrade : comrades)
            EXPECT_LT(Distance(comrade->Position(), place), 20) << when;
    }

    // Compares addresses, so another vehicle of the same kind doesn't count. The seat is read only
    // once the comrade is known to have one, and the player is never counted, as he isn't in the
    // list.
    auto CountIn(const Vehicle& vehicle) const
    {
        return std::ranges::count_if(comrades, [&](const Ref<Fighter>& comrade) {
            return comrade->IsSeated() && &*comrade->seat->vehicle == &vehicle;
        });
    }

    // Needs the level to exist, which the base class guarantees. It is a reference, so even a
    // const LedSquad can be given orders through it.
    FpsActorController& player = *FpsActorController::instance;
    std::vector<Ref<Fighter>> comrades;
};
} // namespace

TEST(SquadOrders, SendTheSquadAwayInTwoCars)
{
    const LedSquad squad(4);
    Vehicle &tank = LedSquad::Park("tank", {-10, 0.5f, -10}), &jeep = LedSquad::Park("jeep", {10, 0.5f, -10});
    for (Vehicle* const car : {&tank, &jeep})
    {
        // The first car must be boarded before the second order comes: three stay in the tank, and
        // only the fourth is left for the jeep. The single order afterwards has to move both cars.
        squad.player.SquadOrderEnterVehicle(*car);
        TestLevel::Run(12);
    }
    squad.player.SquadOrderGoto({40, 0, 20});
    TestLevel::Run(15);
    squad.ExpectNear({40, 0, 20}, "sent");
    EXPECT_EQ(squad.CountIn(tank), 3);
    EXPECT_EQ(squad.CountIn(jeep), 1);
}

/// At a gun, and in a car that the player has left.
TEST(SquadOrders, ReachThoseWhoSitWhereNobodyDrives)
{
    for (const std::string kind : {"machinegun-nest", "gun-jeep"})
        for (const bool isCalledBack : {true, false})
        {
            const LedSquad squad(1);
            Vehicle& vehicle = LedSquad::Park(kind, {10, 0.5f, -10});
            if (kind == "gun-jeep")
                squad.soldier->EnterSeat(vehicle.seats.at(0)); // and his comrade with him
            else
                squad.player.SquadOrderEnterVehicle(vehicle);
            TestLevel::Run(10);
            // Without this the distances below would prove nothing about somebody who sits.
            ASSERT_EQ(squad.CountIn(vehicle), 1);
            // Only the gun-jeep case gets here with the player seated. Once he is out, nobody is
            // left at the wheel to drive the comrade anywhere.
            if (squad.soldier->IsSeated())
                squad.soldier->LeaveSeat(true);
            // The vehicle stands about 58 from this place and about 42 from the other goal, so a
            // comrade who just stays seated fails either way.
            squad.player.SetPositionAndRotation({-40, 0, 20}, {});

            isCalledBack ? squad.player.SquadOrderRegroup() : squad.player.SquadOrderGoto({40, 0, 20});
            TestLevel::Run(16);
            squad.ExpectNear({isCalledBack ? -40.0f : 40.0f, 0, 20}, kind);
        }
}

TEST(SquadOrders, ReachWhoeverIsOnHisWayToAGun)
{
    constexpr Vector3 goal{-30, 0, -10};
    for (const bool isCalledBack : {true, false})
    {
        const LedSquad squad(1);
        squad.player.SquadOrderEnterVehicle(LedSquad::Park("machinegun-nest", {30, 0.5f, -10}));
        // Long enough for him to set out, but meant to be too short for reaching the gun 30 away.
        // The new order has to replace one that is still being carried out.
        TestLevel::Run(2);
        isCalledBack ? squad.player.SquadOrderRegroup() : squad.player.SquadOrderGoto(goal);
        TestLevel::Run(14);
        squad.ExpectNear(isCalledBack ? squad.soldier->Position() : goal, isCalledBack ? "back" : "away");
    }
}

TEST(SquadOrders, OfferASeatToWhoeverIsCalledToACar)
{
    LedSquad squad(1);
    // The squad's last order points away from the jeep, and the newcomer must be offered a seat
    // all the same.
    squad.player.SquadOrderGoto({-20, 0, -20});
    Vehicle& jeep = LedSquad::Park("jeep", {0, 0.5f, -15});
    squad.soldier->EnterSeat(jeep.seats.at(0));
    TestLevel::Run(10);
    // Added without Call, so he belongs to no squad of the player's yet; looking at him and
    // pressing the key has to bring him in.
    Fighter& called = TestLevel::AddSoldier(0, {0, 0, -5});
    KeyHands().LookAt(called.CenterPosition());
    PlayedLevel::Hold(KeyCode::G, 0.1f);
    TestLevel::Run(10);
    EXPECT_TRUE(called.IsSeated());
}

TEST(SquadOrders, BringWhoeverIsCalledWhereThePlayerHasDrivenTheSquad)
{
    LedSquad squad(1);
    squad.player.SquadOrderGoto({0, 0, -10});
    Vehicle& jeep = LedSquad::Park("jeep", {-8, 0.5f, -15});
    squad.soldier->EnterSeat(jeep.seats.at(0));
    TestLevel::Run(10);
    // Stands in for a drive. The squad's old goal is now about 64 away, so a newcomer who was sent
    // there instead of to the player would fail.
    jeep.GetTransform().SetPosition({40, 0.5f, 40});
    PlayedLevel::Hold(KeyCode::F, 0.1f);
    squad.Call({0, 0, 20});
    TestLevel::Run(15);
    squad.ExpectNear(squad.soldier->Position(), "called");
}

TEST(SquadOrders, BringThoseWhomThePlayerHasLeftInACarToHisNextOne)
{
    const LedSquad squad(2);
    Vehicle &jeep = LedSquad::Park("jeep", {0, 0.5f, -15}), &tank = LedSquad::Park("tank", {15, 0.5f, -15});
    squad.soldier->EnterSeat(jeep.seats.at(0));
    TestLevel::Run(10);
    squad.soldier->LeaveSeat(true);
    // The player's leaving alone must not empty the jeep; his comrades move only when he takes a
    // seat in the tank.
    EXPECT_EQ(squad.CountIn(jeep), 2);
    squad.soldier->EnterSeat(tank.seats.at(0));
    TestLevel::Run(10);
    EXPECT_EQ(squad.CountIn(tank), 2);
    EXPECT_FALSE(jeep.claimedBySquad) << "others may have it";
}

TEST(SquadOrders, LeaveACarToOthersOnceNobodyUsesIt)
{
    const LedSquad squad(1);
    squad.player.SquadOrderGoto({0, 0, -30});
    // Keeps the comrade busy at a gun, so that the player is the only one to use the jeep and its
    // claim depends on him alone.
    squad.player.SquadOrderEnterVehicle(LedSquad::Park("machinegun-nest", {0, 0.5f, -35}));
    TestLevel::Run(8);
    Vehicle& jeep = LedSquad::Park("jeep", {0, 0.5f, -15});
    squad.soldier->EnterSeat(jeep.seats.at(0));
    TestLevel::Run(1);
    EXPECT_TRUE(jeep.claimedBySquad);
    PlayedLevel::Hold(KeyCode::F, 0.1f);
    ASSERT_FALSE(squad.soldier->IsSeated());
    EXPECT_FALSE(jeep.claimedBySquad);
}

TEST(SquadOrders, AreNotForEnemiesWhoseCarThePlayerSteals)
{
    const LedSquad squad(1);
    Vehicle& jeep = LedSquad::Park("jeep", {0, 0.5f, -15});
    // The enemy's own squad is given the jeep while he is still 75 away from it. No time runs
    // between the theft and the checks, so taking the seat must itself call him off without making
    // him a member.
    Fighter& enemy = TestLevel::AddSoldier(1, {0, 0, 60});
    (new Squad({enemy.controller}, {}, {}, {}, 0))->ReceiveSquadVehicle(jeep);
    squad.soldier->EnterSeat(jeep.seats.at(0));
    EXPECT_FALSE(squad.player.playerSquad->IsMember(enemy));
    EXPECT_FALSE(ActorManager::FindBot(enemy)->IsEnteringVehicle());
}

TEST(SquadOrders, ReachWhoeverIsHeldUpOrJoinsLater)
{
    constexpr Vector3 goal{0, 0, 20};
    LedSquad squad(2);
    squad.player.SquadOrderGoto(goal);
    TestLevel::Run(2);
    // Takes away the path but not the order, so they must find a new way by themselves. The one
    // called next wasn't there when the order was given and has to learn of it on joining.
    for (const Ref<Fighter>& comrade : squad.comrades)
        ActorManager::FindBot(*comrade)->CancelPath(); // as fights do
    squad.Call({10, 0, -20});
    TestLevel::Run(18);
    squad.ExpectNear(goal, "sent");
}

/// Also the second time, at the same place.
TEST(SquadOrders, ReachThoseWhoAreStillGettingIn)
{
    constexpr Vector3 start{-10, 0.5f, -10}, goal{40, 0, 40};
    LedSquad squad(1);
    Vehicle& jeep = LedSquad::Park("jeep", start);
    squad.player.SquadOrderEnterVehicle(jeep);
    TestLevel::Run(20);
    // The newcomers start about 18 and 50 from the jeep, so one of them is still far off when the
    // squad is told to drive.
    squad.Call({0, 0, -25});
    squad.Call({30, 0, -40});
    for (int i = 0; i < 2; ++i) // one of them sits in it already, or nobody
    {
        squad.player.SquadOrderEnterVehicle(jeep);
        TestLevel::Run(0.5f);
        squad.player.SquadOrderGoto(goal);
        // Waits up to 20 for the car to get 10 away from its start, and counts at that moment: it
        // must have waited for all three. Should it never leave, the distance check further down
        // fails.
        for (int i = 0; i < 40 && Distance(jeep.GetTransform().GetPosition(), start) < 10; ++i)
            TestLevel::Run(0.5f);
        EXPECT_EQ(squad.CountIn(jeep), 3) << "nobody runs after it";
        TestLevel::Run(15);
        squad.ExpectNear(goal, "sent");
        // Sets up the second round: everybody gets out and returns to the player, and the jeep
        // goes back to where it was, this time with nobody in it.
        squad.player.SquadOrderExitVehicle(jeep);
        squad.player.SquadOrderRegroup();
        jeep.GetTransform().SetPosition(start);
        TestLevel::Run(20);
    }
}

TEST(SquadOrders, AreForgottenByWhomeverThePlayerHasDrivenElsewhere)
{
    constexpr Vector3 goal{40, 0.5f, 40};
    const LedSquad squad(2);
    squad.player.SquadOrderGoto({0, 0, -10});
    TestLevel::Run(8);
    Vehicle& jeep = LedSquad::Park("jeep", {-8, 0.5f, -15});
    squad.soldier->EnterSeat(jeep.seats.at(0));
    TestLevel::Run(10);
    ASSERT_EQ(squad.CountIn(jeep), 2);
    // From here the earlier goal is about 64 away. Whoever still obeyed it would walk off after
    // getting out and be too far from this place.
    jeep.GetTransform().SetPosition(goal);
    squad.soldier->LeaveSeat(true);
    squad.player.SquadOrderExitVehicle(jeep);
    TestLevel::Run(10);
    squad.ExpectNear(goal, "where they got out");
}

TEST(SquadOrders, EndWithThePlayersLife)
{
    const LedSquad led(3);
    // Holds the squad by a reference of its own, since it is asked for its new leader after the
    // player has died.
    const Ref<Squad> squad = led.player.playerSquad;
    led.player.SquadOrderGoto({0, 0, -30});
    TestLevel::Run(5);
    led.soldier->KillSilently();
    TestLevel::Run(12);
    led.ExpectNear(squad->leader->actor->Position(), "behind the new leader");
}

TEST(SquadOrders, SendNoCarOverThePlayer)
{
    // The car comes along x = 0, so these offsets put him in the middle of its way and a little to
    // either side.
    for (const float x : {-1.4f, -0.7f, 0.0f, 0.7f, 1.4f})
    {
        const LedSquad squad(1);
        squad.player.SquadOrderEnterVehicle(LedSquad::Park("assault-car", {0, 0.5f, -50}));
        TestLevel::Run(12);
        // He is moved only after the comrade has had time to board, and stands 30 ahead of the car
        // when it is sent past him.
        squad.player.SetPositionAndRotation({x, 0, -20}, {});
        TestLevel::Run(0.3f);
        squad.player.SquadOrderGoto({0, 0, 20});
        // Looks every 0.3 and stops at the first fall, because he might be on his feet again by
        // the end of the drive.
        for (int i = 0; i < 40 && !squad.soldier->fallenOver; ++i)
            TestLevel::Run(0.3f);
        EXPECT_FALSE(squad.soldier->fallenOver) << x;
    }
}

/// On this ledge there is no room at his side.
TEST(SquadOrders, LeaveThePlayerRoomToStand)
{
    constexpr Vector3 ledge{-298.5f, 33.2f, -76.9f};
    const PlayedLevel level("coastline", ledge);
    level.soldier->SpawnAt(ledge, Quaternion::Euler({0, 135, 0}));
    TestLevel::Run(1);
    // LedSquad always loads the flat level, so this test gathers its comrades itself. They start
    // about 9 below the ledge and 26 to the side, and have to come up to him.
    std::vector<Ref<Fighter>> comrades;
    for (int i = 0; i < 4; ++i)
    {
        comrades.emplace_back(TestLevel::AddSoldier(0, {-300.0f + static_cast<float>(i), 24, -103}));
        comrades.back()->controller->ChangeToSquad(*FpsActorController::instance->playerSquad);
    }
    TestLevel::Run(20);
    for (const Ref<Fighter>& comrade : comrades)
        EXPECT_GT(Distance(comrade->Position(), level.soldier->Position()), 1);
}

TEST(SquadOrders, LetAScriptTakeAwayWhoeverIsLookingForAWay)
{
    const PlayedLevel level("outpost");
    Squad& squad = *FpsActorController::instance->playerSquad;
    Fighter& soldier = TestLevel::AddSoldier(0, level.soldier->Position() + Vector3{6, 0.5f, 8});
    soldier.controller->ChangeToSquad(squad);
    AiActorController& comrade = *ActorManager::FindBot(soldier);
    // The search for a path may last only a moment, so the steps are tiny: up to 600 of 0.01, or 6
    // in all. Coarser ones could skip over it.
    for (int i = 0; i < 600 && !comrade.IsCalculatingPath(); ++i)
        TestLevel::Run(0.01f);
    ASSERT_TRUE(comrade.IsCalculatingPath());
    // Dropped in the middle of the search, he must not be left waiting for its result.
    squad.DropMember(comrade);
    TestLevel::Run(0.5f);
    EXPECT_FALSE(comrade.IsCalculatingPath());
}
