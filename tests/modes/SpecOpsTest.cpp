/*
 * Plays special operations missions from start to finish in a simulated level and checks where the
 * tasks stand, how the attackers get away and how patrols find their rounds. Each battle test
 * builds its parameters, loads a level, fetches the running mode through GetMode and then moves
 * time on with TestLevel::Run, so assertions depend on how many seconds have passed before them.
 * The objectives are mostly completed by hand, by killing the guards and calling
 * CompleteObjective, while one test leaves this to a simulated player. The last test needs no
 * level, as it calls the route functions directly.
 */
#include "support/Infiltrator.h"
#include "support/PlayedLevel.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/BattleResult.h"
#include "battle/GameModeParameters.h"
#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "modes/specops/DestroyScenario.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsPatrolGenerator.h"
#include "places/CapturePoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "soldiers/Seat.h"
#include "ui/loadout/LoadoutUi.h"
#include "vehicles/flying/Helicopter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <typeindex>
#include <unordered_set>

namespace
{
// Starts from the common test parameters and changes only what these missions need. The length
// decides how many kinds of task the first test expects at least.
GameModeParameters GetParameters(int length)
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.gameModePrefab = GameManager::GetGameModePrefab(GameModeType::SpecOps);
    parameters.gameLength = length;
    parameters.conquestBattalions = {3, 3};
    return parameters;
}

// Needs a loaded level whose mode is SpecOpsMode. The cast to a reference throws std::bad_cast for
// another mode, so a wrong setup ends the test at once.
SpecOpsMode& GetMode()
{
    return dynamic_cast<SpecOpsMode&>(*GameModeBase::instance);
}

void KillGuards(const SpecOpsScenario& scenario)
{
    for (const Ref<Fighter> actor : scenario.actors)
        actor->Die({}, {}, true);
}
} // namespace

TEST(SpecialOperations, TasksOfDifferentKindsStandAtPlacesOfTheirOwn)
{
    // The lengths 0, 1 and 3 have to give at least 1, 2 and 3 kinds of task, as min(length + 1, 3)
    // says further down.
    for (const int length : {0, 1, 3})
    {
        const TestLevel level("front", GetParameters(length));
        const SpecOpsMode& mode = GetMode();
        std::unordered_set<Ref<SpawnPoint>> places;
        std::set<std::type_index> kinds;
        for (const auto& scenario : mode.activeScenarios)
        {
            places.insert(scenario->spawn);
            // typeid looks through the reference at the object itself, so this stores the derived
            // scenario class and not the common base.
            kinds.insert(typeid(*scenario));
            EXPECT_GE(scenario->actors.size(), 4u);
            EXPECT_LE(scenario->actors.size(), 5u);
            EXPECT_FALSE(scenario->squad->isAlert);
            EXPECT_TRUE(scenario->IsShown());
        }
        // Sets drop duplicates. If two scenarios shared a place or a class, the set would be
        // smaller than the list.
        EXPECT_EQ(places.size(), mode.activeScenarios.size());
        EXPECT_EQ(kinds.size(), mode.activeScenarios.size());
        EXPECT_GE(std::ssize(kinds), std::min(length + 1, 3));
        for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        {
            EXPECT_EQ(point->owner, mode.defendingTeam);
            // Holds in both directions: a point with a task is no ghost spawn, and each point
            // without one is.
            EXPECT_EQ(point->isGhostSpawn, !places.contains(point));
        }
        TestLevel::Run(2);
        EXPECT_EQ(ActorManager::AliveActorsOnTeam(0).size(), 4u) << "the squad has arrived";
    }
}

TEST(SpecialOperations, WhoeverIsntSeenLeavesOnFoot)
{
    const TestLevel level("front", GetParameters(0));
    SpecOpsMode& mode = GetMode();
    TestLevel::Run(2);
    // One of the attackers is gone before the mission ends, and the mode still has to finish and
    // name a winner.
    Destroy(Ref<Fighter>(mode.attackerActors.at(1))->GetGameObject()); // as scripts may
    TestLevel::Run(0.1f);
    for (const auto& scenario : mode.activeScenarios)
    {
        KillGuards(*scenario);
        scenario->CompleteObjective();
    }
    // Completing the last objective doesn't end the battle in the same moment. The end is expected
    // within the next 12.5 seconds.
    EXPECT_FALSE(mode.HasEnded());
    TestLevel::Run(12.5f);
    EXPECT_TRUE(mode.HasEnded());
    EXPECT_EQ(BattleResult::latest->winningTeam, 0);
}

TEST(SpecialOperations, WhoeverHasRaisedTheAlarmIsFetchedByHelicopter)
{
    const TestLevel level("coastline", GetParameters(1));
    SpecOpsMode& mode = GetMode();
    TestLevel::Run(3);
    ASSERT_TRUE(mode.exfil);
    // Alerting a single patrol is enough to count as seen, so the way out is now the helicopter
    // instead of the walk in the test above.
    mode.activePatrols.at(0)->squad->SetAlert(true);
    // The alerted defenders may shoot during the long wait, and each attacker has to live to be
    // found in a seat at the end.
    for (const Ref<Fighter> actor : mode.attackerActors)
        actor->isInvulnerable = true;
    for (const auto& scenario : mode.activeScenarios)
    {
        KillGuards(*scenario);
        scenario->CompleteObjective();
    }
    ASSERT_TRUE(mode.exfil->helicopter);
    EXPECT_TRUE(mode.exfil->IsOpen());
    // Waits up to 300 simulated seconds in steps of one, and stops as soon as the mode has ended.
    for (int i = 0; i < 300 && !mode.HasEnded(); ++i)
        TestLevel::Run(1);
    EXPECT_TRUE(mode.exfil->hasLeft);
    for (const Ref<Fighter> actor : mode.attackerActors)
        EXPECT_EQ(actor->seat->vehicle, mode.exfil->helicopter);
    EXPECT_TRUE(mode.HasEnded());
    EXPECT_EQ(BattleResult::latest->winningTeam, 0);
}

TEST(SpecialOperations, TheHelicopterInWhichThePlayerSitsLeavesNobodyInAnotherVehicle)
{
    GameModeParameters parameters = GetParameters(1);
    parameters.playerTeam = 0;
    const TestLevel level("coastline", parameters);
    SpecOpsMode& mode = GetMode();
    TestLevel::Run(1.5f);
    FpsActorController::instance->CloseLoadout();
    mode.isArrivalShown = false;
    TestLevel::Run(1);
    Fighter& player = *ActorManager::instance->player;
    const Vehicle& jeep = Instantiate(Content::Get<Vehicle>("vehicles/jeep"),
                                      {.position = player.Position() + Vector3{5, 1, 0}});
    player.EnterSeat(jeep.seats.at(0));
    const Ref<Fighter> comrade = mode.attackerActors.at(1);
    comrade->EnterSeat(jeep.seats.at(1));
    TestLevel::Run(0.5f);
    // Once the squad is dissolved the comrade stays behind in the jeep when the player gets out.
    // Only then does the exfiltration begin, with the two of them apart.
    mode.attackerSquad->Ungroup(); // by an order
    player.LeaveSeat(false);
    mode.exfil->StartExfiltration(player.Position());
    player.EnterSeat(mode.exfil->helicopter->GetEmptySeat(false));
    TestLevel::Run(0.5f);
    // Half a second after the player has boarded, the comrade must have left the jeep and chosen
    // the helicopter as the vehicle to go to.
    EXPECT_FALSE(comrade->IsSeated());
    EXPECT_EQ(ActorManager::FindBot(*comrade)->targetVehicle, mode.exfil->helicopter);

    // With the player dead and the comrade alive the battle goes on, and holding Return must not
    // open the loadout for a new start.
    player.Die({}, {}, true);
    TestLevel::Run(3);
    PlayedLevel::Hold(KeyCode::Return, 0.1f);
    EXPECT_FALSE(mode.HasEnded());
    EXPECT_FALSE(LoadoutUi::IsOpen()) << "nobody comes back";
}

TEST(SpecialOperations, APlayerWithMouseAndKeysCarriesThemOut)
{
    GameModeParameters parameters = GetParameters(0);
    parameters.playerTeam = 0;
    Infiltrator::Pack();
    const TestLevel level("outpost", parameters);
    SpecOpsMode& mode = GetMode();
    Infiltrator leader;
    constexpr float frame = 1 / 60.0f, longest = 400; // seconds
    // Runs at most 400 simulated seconds, which are 24000 frames, so a player who gets stuck makes
    // the test fail rather than hang.
    for (float passed = 0; passed < longest && !mode.HasEnded(); passed += frame)
    {
        leader.Act();
        TestLevel::Run(frame);
        for (const Ref<Fighter> actor : mode.attackerActors)
            actor->isInvulnerable = true; // whether they are good enough is another question
    }
    EXPECT_TRUE(mode.HasEnded());
    EXPECT_EQ(BattleResult::latest->winningTeam, 0);
    // Preferences outlast the level, so the packed loadout is removed before other tests can find
    // it.
    for (const char* const packed : {"primary", "gear1", "gear2", "gear3"})
        Preferences::Delete(packed);
}

TEST(SpecialOperations, RoundsLeadThroughAllPointsThatAreLeft)
{
    // Four corners of a square with sides of 10, and two points one unit inside its edges.
    SpecOpsPatrolGenerator::Route points{{0, 0, 0},  {10, 0, 0}, {10, 0, 10},
                                         {0, 0, 10}, {5, 0, 1},  {9, 0, 5}};
    const auto loop = SpecOpsPatrolGenerator::ConstructWaypointPath(points);
    ASSERT_EQ(loop.size(), points.size());
    float length = 0;
    // The modulo adds the way from the last point back to the first. The best loop takes two
    // straight sides and two dented ones: 10 + 10 + 2 * 10.2 + 2 * 0, or about 40.4, while the
    // order as listed would take about 56.
    for (std::size_t i = 0; i < loop.size(); ++i)
        length += Length(loop[(i + 1) % loop.size()] - loop[i]);
    EXPECT_LT(length, 41) << "a fence with two dents";

    // Both calls shorten the list in place, so each gets a copy. Six points become four either
    // way, but the flag decides whether the inner point {5, 0, 1} may stay.
    SpecOpsPatrolGenerator::Route near = points, far = points;
    SpecOpsPatrolGenerator::DecimateWaypoints(near, false);
    SpecOpsPatrolGenerator::DecimateWaypoints(far, true);
    EXPECT_EQ(near.size(), 4u);
    EXPECT_EQ(far.size(), 4u);
    EXPECT_EQ(std::ranges::count(far, Vector3{5, 0, 1}), 0) << "vehicles keep to the rim";
    EXPECT_EQ(std::ranges::count(near, Vector3{5, 0, 1}), 1);
}
