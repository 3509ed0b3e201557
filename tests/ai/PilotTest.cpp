/*
 * Checks bots who fly helicopters and planes: reaching a goal, landing, coming home after an
 * attack, and leaving the aircraft when that serves the squad better. In most tests Board sets up
 * the aircraft with a single pilot, who then gets a goal directly or an order through his squad.
 * The level runs in short steps, and the tests read position, seats, health and orders between
 * them. Board turns off requests for new orders, so a test that needs them must turn them on again
 * or ask by itself.
 */
#include "support/TestLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/OrderManager.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/content/Content.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

namespace
{
/// With a bot at the controls, who leads a squad of his own.
AiActorController& Board(const std::string& name, Vehicle*& aircraft)
{
    const Vector3 place{0, 0.1f, -85};
    aircraft = &Instantiate(Content::Get<Vehicle>("vehicles/" + name), {.position = place});
    TestLevel::Run(2);
    const Ref<AiActorController> bot = ActorManager::FindBot(TestLevel::AddSoldier(0, {8, 0, -85}));
    Squad& squad = *new Squad({bot}, {}, {}, *aircraft, 0);
    squad.allowRequestNewOrders = false;
    EXPECT_TRUE(bot->GetFighter().EnterVehicle(*aircraft));
    return *bot;
}

Vector3 GetPlace(const Vehicle& aircraft)
{
    return aircraft.GetTransform().GetPosition();
}
} // namespace

TEST(Pilot, AHelicopterFliesToItsGoalAndLandsForPassengers)
{
    const TestLevel level;
    Vehicle* helicopter = nullptr;
    AiActorController& pilot = Board("transport-helicopter", helicopter);
    const Vector3 goal{150, 0, 180};
    pilot.Goto(goal);
    TestLevel::Run(45);
    // The distance is taken over the ground, since the goal lies at height 0 and the helicopter is
    // meant to be more than 30 m above it.
    EXPECT_LT(Length(ToGround(GetPlace(*helicopter) - goal)), 40);
    EXPECT_GT(GetPlace(*helicopter).y, 30);
    // Hovering at the goal isn't landing: he has only been told to go there.
    EXPECT_FALSE(pilot.IsReadyToPickUpPassengers());

    pilot.squad->LandAtPosition({40, 0, 40});
    for (int second = 0; second < 90 && !pilot.IsReadyToPickUpPassengers(); ++second)
        TestLevel::Run(1);
    // He may report ready while still settling, so place and height are measured a little later.
    TestLevel::Run(4);
    EXPECT_LT(Length(ToGround(GetPlace(*helicopter) - Vector3(40, 0, 40))), 8);
    EXPECT_LT(GetPlace(*helicopter).y, 4);
    // Full health shows that neither the flight nor the touchdown did any damage.
    EXPECT_EQ(helicopter->health, helicopter->maxHealth);
}

TEST(Pilot, HeHasLandedWhereverHeStandsBesideThePlace)
{
    const TestLevel level;
    Vehicle* helicopter = nullptr;
    AiActorController& pilot = Board("transport-helicopter", helicopter);
    pilot.Goto({150, 0, 180});
    TestLevel::Run(15);
    pilot.squad->LandAtPosition({40, -6, 40}); // the place itself lies in a hollow
    for (int second = 0; second < 60 && !pilot.IsReadyToPickUpPassengers(); ++second)
        TestLevel::Run(1);
    EXPECT_TRUE(pilot.IsReadyToPickUpPassengers());
    // He stands near height 0 although the place is at -6, so being ready can't depend on reaching
    // the height of the place.
    EXPECT_LT(GetPlace(*helicopter).y, 4);
}

TEST(Pilot, WhoeverIsHeldByTheBranchesOfATreeGoesOnOnFoot)
{
    const TestLevel level;
    Vehicle* helicopter = nullptr;
    AiActorController& pilot = Board("attack-helicopter", helicopter);
    GameObject& branches = GameObject::Create("Branches");
    // The slab is 1 thick, so its underside is 4.5 m above the ground, and it reaches 20 m to each
    // side of the aircraft. Rising therefore always ends against it.
    branches.GetTransform().SetPosition({0, 5, -85});
    branches.GetTransform().SetLocalScale({40, 1, 40});
    branches.AddComponent<BoxCollider>();
    pilot.Goto({0, 0, 40});
    TestLevel::Run(75);
    EXPECT_TRUE(helicopter->stuck);
    EXPECT_FALSE(pilot.GetFighter().IsSeated());
}

TEST(Pilot, APlaneTakesOffAndComesBackToItsGoal)
{
    for (const char* const name : {"attack-plane", "bomber"})
    {
        SCOPED_TRACE(name);
        const TestLevel level;
        Vehicle* plane = nullptr;
        AiActorController& pilot = Board(name, plane);
        const Vector3 goal{0, 0, 900};
        pilot.Goto(goal);
        float nearest = infinity, lowest = infinity;
        for (int second = 0; second < 90; ++second)
        {
            TestLevel::Run(1);
            // A plane can't stop above its goal, so its closest pass counts and not where it is in
            // the end.
            nearest = std::min(nearest, Length(ToGround(GetPlace(*plane) - goal)));
            // The run-up and the climb are left out. The first height that counts is the one after
            // 27 seconds.
            if (second > 25)
                lowest = std::min(lowest, GetPlace(*plane).y);
        }
        EXPECT_LT(nearest, 200);
        EXPECT_GT(lowest, 30);
        EXPECT_EQ(plane->health, plane->maxHealth);
    }
}

TEST(Pilot, APlaneComesHomeAfterAnAttackAndSetsOutAgain)
{
    const TestLevel level;
    Vehicle* plane = nullptr;
    AiActorController& pilot = Board("attack-plane", plane);
    const Ref<SpawnPoint> home = ActorManager::instance->spawnPoints.front();
    // Team 0, that of the pilot, has to own the place for it to be his home.
    home->owner = 0;
    Squad& squad = *pilot.squad;
    squad.AssignOrder(OrderManager::Make(OrderType::Roam, home, home, true));
    // He is coming home when his flight target is exactly the position of that spawn point. Having
    // no target counts as no.
    const auto isComingHome = [&] {
        const std::optional<Vector3> goal = pilot.GetFlightTarget();
        return goal && *goal == home->GetTransform().GetPosition();
    };
    TestLevel::Run(25);
    EXPECT_FALSE(isComingHome());
    squad.OnAirAttack();
    // Steps of a tenth, for at most 60 seconds, catch the turn for home soon after it happens, so
    // that the 22 seconds below start from there.
    for (int tenths = 0; tenths < 600 && !isComingHome(); ++tenths)
        TestLevel::Run(0.1f);
    EXPECT_TRUE(isComingHome());
    TestLevel::Run(22);
    EXPECT_FALSE(isComingHome());
}

TEST(Pilot, NobodyDefendsAPlaceByCirclingAboveItWithHisWholeSquad)
{
    const TestLevel level("front");
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        point->SetOwner(0, false); // so that there is nothing to attack
    Vehicle* helicopter = nullptr;
    const AiActorController& pilot = Board("transport-helicopter", helicopter);
    // Having no order to offer is fine here, as long as it isn't to defend. The request below then
    // has to end with some order all the same.
    const Ref<Order> order = OrderManager::GetHighestPriorityOrderForExistingSquad(*pilot.squad);
    EXPECT_TRUE(!order || order->type != OrderType::Defend);
    pilot.squad->RequestNewOrder();
    EXPECT_TRUE(pilot.squad->order) << "without one they'd drift away";
}

TEST(Pilot, WhoHasLostAllWhomHeLetOffGoesOnOnFoot)
{
    for (const bool isTaken : {false, true}) // by others, meanwhile
    {
        const TestLevel level("front");
        const Vector3 place{0, 0.1f, -60};
        Vehicle& helicopter =
            Instantiate(Content::Get<Vehicle>("vehicles/transport-helicopter"), {.position = place});
        TestLevel::AddSoldier(0, {40, 0, -60}); // or they would jump off
        Squad::Members crew;
        for (const float x : {6.0f, 8.0f, 10.0f})
            crew.push_back(TestLevel::AddSoldier(0, place + Vector3{x, 0, 0}).controller);
        const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
        Squad& squad =
            *new Squad(crew, points[1], OrderManager::Make(OrderType::Attack, points[1], points[3], true),
                       helicopter, 0);
        // All crew members get in by hand, so the test begins with a full squad on board and
        // doesn't depend on how they'd walk to their seats.
        TestLevel::Run(1);
        for (const Ref<ActorController>& member : crew)
            ASSERT_TRUE(member->GetFighter().EnterVehicle(helicopter));
        // Asks before each second and once more at the end, so a condition that comes true in the
        // last second still counts.
        const auto wait = [](int seconds, const std::function<bool()>& what) {
            for (; seconds > 0 && !what(); --seconds)
                TestLevel::Run(1);
            return what();
        };
        // The transport has let its men off once the squad is marked as outside and seats are
        // free.
        ASSERT_TRUE(wait(120, [&] { return squad.outsideTransportVehicle && helicopter.EmptySeats() > 0; }));
        // Kept now, while he still sits at the controls. Later he is expected to leave, and then
        // the seat wouldn't lead to him.
        Fighter& pilot = helicopter.GetDriverController().GetFighter();
        TestLevel::Run(10);
        for (const Ref<ActorController>& member : crew)
            if (&member->GetFighter() != &pilot)
                member->GetFighter().KillSilently();
        TestLevel::Run(3);
        // This is the target of the attack, so in this turn there is nothing left to conquer when
        // he decides what to do.
        if (isTaken)
            points[3]->SetOwner(0, false);
        EXPECT_TRUE(wait(90, [&] { return !pilot.IsSeated(); })) << "he circles above the place";
        EXPECT_FALSE(pilot.dead);
        // Not stuck means that he left by his own decision and not because the helicopter was
        // given up.
        EXPECT_FALSE(helicopter.stuck) << "he stands there until he loses patience";
    }
}

TEST(Pilot, TheLastOfATeamJumpsOffToTakeAPlace)
{
    for (const char* const name : {"attack-helicopter", "transport-helicopter", "attack-plane"})
    {
        SCOPED_TRACE(name);
        const TestLevel level;
        const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
        const auto giveAllTo = [&](int team) {
            for (const Ref<SpawnPoint>& point : points)
                point->SetOwner(team, false);
        };
        // His team owns everything during the climb, so he has no lost place to deal with until he
        // is well in the air.
        giveAllTo(0);
        Vehicle* aircraft = nullptr;
        AiActorController& pilot = Board(name, aircraft);
        pilot.Goto({0, 0, 300});
        TestLevel::Run(20);
        EXPECT_GT(GetPlace(*aircraft).y, 20);
        // From here on his team owns nothing, so a place of team 0 found later must have been
        // taken since.
        giveAllTo(1);
        Squad& squad = *pilot.squad;
        // Board had turned this off. Here the squad must be free to choose anew on the way.
        squad.allowRequestNewOrders = true;
        squad.AssignOrder(OrderManager::Make(OrderType::Attack, points.front(), points.back(), true));
        const auto hasTakenAPlace = [&] {
            return std::ranges::any_of(points,
                                       [](const Ref<SpawnPoint>& point) { return point->owner == 0; });
        };
        // Up to four minutes, since he has to fly there, get down and hold the place long enough.
        for (int second = 0; second < 240 && !hasTakenAPlace(); ++second)
            TestLevel::Run(1);
        EXPECT_TRUE(hasTakenAPlace());
        EXPECT_FALSE(pilot.GetFighter().dead);
    }
}
