/*
 * Checks the rules of the battle modes: how kills, tickets, flags and reinforcements are counted
 * and when a side has lost. Each test starts a level with rules from GetParameters, brings about a
 * situation by giving places away, killing soldiers or writing to the fields of the mode, and then
 * reads the mode and BattleResult::latest. The running mode is the static GameModeBase::instance,
 * which GetMode casts to the type a test needs. The last tests turn to what modes rely on: capture
 * zones, the markers that say who owns which place, and squads taking vehicles.
 */
#include "support/TestLevel.h"

#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/AirdropAnimation.h"
#include "battle/BattleResult.h"
#include "battle/GameModeParameters.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "modes/BattleMode.h"
#include "modes/DominationMode.h"
#include "modes/LevelLayout.h"
#include "modes/PointMatch.h"
#include "modes/SkirmishMode.h"
#include "places/CapturePoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "ui/hud/SpawnCountdownUi.h"
#include "ui/modes/SkirmishUi.h"
#include "vehicles/Vehicle.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
// Soldiers are split evenly by the balance of 0.5, so 20 means ten on each side. The length 0 is
// raised by the tests that need reinforcement waves.
GameModeParameters GetParameters(GameModeType mode, int soldiers)
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.gameModePrefab = GameManager::GetGameModePrefab(mode);
    parameters.actorCount = soldiers;
    parameters.balance = 0.5f;
    parameters.gameLength = 0;
    return parameters;
}

// Throws if another mode is running, so a test can't read the fields of the wrong one.
template <class Mode>
Mode& GetMode()
{
    return dynamic_cast<Mode&>(*GameModeBase::instance);
}

// A number beyond the places of the level throws, since at() checks it.
void Give(int team, std::initializer_list<int> points)
{
    for (const int point : points)
        ActorManager::instance->spawnPoints.at(point)->SetOwner(team, false);
}

void Kill(int team, std::size_t count)
{
    // A copy, because the list of the living shrinks with each death and the indices would skip
    // every second soldier. Asking for more than are alive throws.
    const ActorList alive = ActorManager::AliveActorsOnTeam(team);
    for (std::size_t i = 0; i < count; ++i)
        Ref<Fighter>(alive.at(i))->Die({}, {}, false);
}

/// What the dead player reads.
std::string ReadWayBack()
{
    // Gives the hint just when it can be read: the canvas has to be enabled and the text active,
    // otherwise the result is empty.
    const SpawnCountdownUi& display = *SpawnCountdownUi::instance;
    const Text& hint = *display.respawnHintText;
    return display.GetComponent<Canvas>().IsEnabled() && hint.IsActiveAndEnabled() ? hint.text : "";
}
} // namespace

TEST(PointMatch, KillsPayByThePlacesOneHolds)
{
    const TestLevel level("front", GetParameters(GameModeType::PointMatch, 0));
    auto& mode = GetMode<PointMatch>();
    Give(0, {2, 3});
    // Two of team 1 and one of team 0 die. Blue gets 4 for each of the two, red 1 for the other.
    for (const int team : {1, 1, 0})
        TestLevel::AddSoldier(team, {0, 0, 90}).Die({}, {}, false);
    // A silent death pays nothing, so blue stays at 8.
    TestLevel::AddSoldier(1, {0, 0, 90}).KillSilently();
    EXPECT_EQ(mode.blueScore, 2 * 4);
    EXPECT_EQ(mode.redScore, 1);

    // With red at 1 this makes 997, a lead of 996. The next kill pays 4 and brings the lead to
    // 1000, past the end.
    mode.blueScore = 999 + mode.redScore - 3;
    EXPECT_FALSE(GameModeBase::instance->HasEnded());
    TestLevel::AddSoldier(1, {0, 0, 90}).Die({}, {}, false);
    EXPECT_TRUE(GameModeBase::instance->HasEnded());
    EXPECT_EQ(BattleResult::latest->winningTeam, 0);
}

TEST(PointMatch, WhoeverTakesTheLastPlaceHasWon)
{
    const TestLevel level("front", GetParameters(GameModeType::PointMatch, 0));
    // Takes away a result that an earlier battle may have left, so that the one below belongs to
    // this battle.
    BattleResult::PopResult();
    // After two places blue still holds one, and the third ends the battle. The rest of the five
    // needn't be taken.
    Give(1, {0, 2});
    EXPECT_FALSE(GameModeBase::instance->HasEnded());
    Give(1, {1});
    EXPECT_TRUE(GameModeBase::instance->HasEnded());
    ASSERT_TRUE(BattleResult::HasResult());
    EXPECT_EQ(BattleResult::latest->winningTeam, 1);
}

TEST(PointMatch, ItsRulesHoldWhateverModsBringAlong)
{
    // Not const, because the log is emptied in each round.
    TestLevel level("front", GetParameters(GameModeType::PointMatch, 0));
    const Ref<GameModeBase> rules = GameModeBase::instance;
    for (const GameModeType other : {GameModeType::Skirmish, GameModeType::Haunted})
    {
        Instantiate(*GameManager::GetGameModePrefab(other)); // as a script might
        TestLevel::Run(1);
        EXPECT_EQ(GameModeBase::instance, rules);
        EXPECT_FALSE(rules->HasEnded());
        // Exactly one complaint for each intruder, and the first mode goes on. Clearing the log
        // below lets the next round expect one again.
        ASSERT_EQ(level.log.exceptions.size(), 1u);
        EXPECT_NE(level.log.exceptions[0].find("it can't replace the rules"), std::string::npos);
        level.log.exceptions.clear();
    }
}

TEST(Battle, EachDeathCostsATicketAndTheLastBattalionTheBattle)
{
    GameModeParameters parameters = GetParameters(GameModeType::Battalion, 20);
    parameters.useConquestRules = true;
    // Team 0 comes with two battalions, team 1 with three.
    parameters.conquestBattalions = {2, 3};
    const TestLevel level("front", parameters);
    auto& mode = GetMode<BattleMode>();
    EXPECT_EQ(mode.tickets[0], 60);
    EXPECT_EQ(mode.maxActiveSoldiersAllowed[0], 8) << "80 % of ten, since one battalion is gone";
    EXPECT_EQ(mode.maxActiveSoldiersAllowed[1], 10);

    // Gives the soldiers time to appear, since Kill needs three living ones.
    TestLevel::Run(9);
    // Read only now, as deaths in the first nine seconds have cost tickets too.
    const int before = mode.tickets[0];
    Kill(0, 3);
    EXPECT_EQ(mode.tickets[0], before - 3);
    // Uses up what is left of this battalion. At zero one battalion goes and the tickets start
    // again at 60.
    for (int i = 0; i < before - 3; ++i)
        mode.DrainTicket(0);
    EXPECT_EQ(mode.remainingBattalions[0], 1);
    EXPECT_EQ(mode.tickets[0], 60);
    // The last battalion: the same 60 tickets now end the battle.
    for (int i = 0; i < 60; ++i)
        mode.DrainTicket(0);
    EXPECT_TRUE(GameModeBase::instance->HasEnded());
    EXPECT_EQ(BattleResult::latest->winningTeam, 1);
    EXPECT_EQ(BattleResult::latest->remainingBattalions, (std::array{0, 3}));
    // The losses are written to the result and to the game's parameters as well.
    EXPECT_EQ(GameManager::GameParameters().conquestBattalions, (std::array{0, 3})) << "the campaign's";
}

TEST(Domination, TheStrongerSideOfThreePlacesPushes)
{
    const TestLevel level("front", GetParameters(GameModeType::Domination, 0));
    auto& mode = GetMode<DominationMode>();
    // Each choice of three from five places is a set, and there are 5 * 4 * 3 / 6 = 10 of them.
    ASSERT_EQ(mode.allFlagSets.size(), 10u) << "three out of five";
    const auto give = [&](std::initializer_list<int> owners) {
        // An initializer_list has no index operator, hence begin()[i]. The owners go to the flags
        // of the active set in order.
        for (std::size_t i = 0; i < owners.size(); ++i)
            mode.activeFlagSet.flags.at(i)->SetOwner(owners.begin()[i], false);
    };
    // One second before the counting begins at 90.
    TestLevel::Run(89);
    give({0, 0, 1});
    EXPECT_EQ(mode.dominationRatio[0], 0) << "still counting down";
    // 150 seconds in all, 60 of them counted. Two flags fill the bar in 180 seconds and one flag
    // in 210, so the sides stand at 0.333 and 0.286.
    TestLevel::Run(61);
    EXPECT_NEAR(mode.dominationRatio[0], 60 / 180.0f, 0.01f);
    EXPECT_NEAR(mode.dominationRatio[1], 60 / 210.0f, 0.01f);

    // Together 1.2, more than the whole bar. One step has to bring the sum back to 1.
    mode.dominationRatio = {0.6f, 0.6f};
    TestLevel::Run(0.1f);
    EXPECT_NEAR(mode.dominationRatio[0] + mode.dominationRatio[1], 1, 0.0001f) << "they have met";
    // Just short of the end, so that the next step completes it: team 1 loses a battalion and the
    // bar starts from 0.
    mode.dominationRatio[0] = 0.9999f;
    TestLevel::Run(0.1f);
    EXPECT_EQ(mode.remainingBattalions, (std::array{3, 2}));
    EXPECT_EQ(mode.dominationRatio[0], 0) << "the next round";
}

TEST(Domination, IsntAboutPlacesThatThePlayerHasLeftOut)
{
    GameModeParameters parameters = GetParameters(GameModeType::Domination, 0);
    parameters.configFlags = true;
    const TestLevel level("front", parameters);
    auto& mode = GetMode<DominationMode>();
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints; // five
    // Five places without 1 and 2 leave 0, 3 and 4, from which a single set of three can be made.
    for (const int left : {1, 2})
        points.at(left)->GetGameObject().SetActive(false); // as the page does it
    // The places are switched off after the level has started, so the set is checked after this
    // call, when the choice is known.
    mode.PlayerAcceptedLoadoutFirstTime();
    for (const int taking : {0, 3, 4})
        EXPECT_TRUE(mode.activeFlagSet.Contains(dynamic_cast<CapturePoint&>(*points[taking])));
}

TEST(Skirmish, HalfOfTheDeadComeBackByParachute)
{
    GameModeParameters parameters = GetParameters(GameModeType::Skirmish, 40);
    // Longer than the length 0 of GetParameters. The test counts two waves for the side that
    // hasn't used any.
    parameters.gameLength = 1;
    const TestLevel level("front", parameters);
    auto& mode = GetMode<SkirmishMode>();
    TestLevel::Run(0.5f);
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(0).size(), 20u) << "everybody is there at once";
    for (const Ref<Squad>& squad : ActorManager::GetSquadsOnTeam(0))
        EXPECT_EQ(squad->order->type, OrderType::Attack) << "and nobody stays at home";

    // Eleven of twenty are 55 percent, which isn't enough. The twelfth makes 60 percent and calls
    // the reinforcements.
    Kill(0, 11);
    EXPECT_FALSE(mode.spawningReinforcements[0]);
    Kill(0, 1);
    EXPECT_TRUE(mode.spawningReinforcements[0]) << "with three of five dead";
    // Just past the ten seconds that they need. Team 0 has used one wave, team 1 none.
    TestLevel::Run(10.1f);
    EXPECT_EQ(mode.reinforcementWavesRemaining, (std::array{1, 2}));
    int inTheAir = 0;
    // Whoever is higher than 50 is still on the parachute. Nobody on the ground of this level gets
    // that high.
    for (const Ref<Fighter> actor : ActorManager::AliveActorsOnTeam(0))
        inTheAir += actor->Position().y > 50;
    EXPECT_EQ(inTheAir, 10);

    // With no waves left, a side without living soldiers has lost. Before that the reinforcements
    // would have saved it.
    mode.reinforcementWavesRemaining = {};
    Kill(1, ActorManager::AliveActorsOnTeam(1).size());
    EXPECT_TRUE(GameModeBase::instance->HasEnded());
    EXPECT_EQ(BattleResult::latest->winningTeam, 0);
}

TEST(Skirmish, TheBarIsExplainedWhenItIsNewAndWhenItBeginsToCount)
{
    const TestLevel level("front", GetParameters(GameModeType::Skirmish, 10));
    auto& mode = GetMode<SkirmishMode>();
    // Nobody may die, or reinforcements and the end of the battle would get in the way of the
    // timing.
    ActorManager::instance->EachActor([](Fighter& actor) { actor.isInvulnerable = true; });
    // The bar is locked for 20 seconds from here. The looks come after 6, 19, 25 and 38 seconds:
    // the first explanation has come and gone before the lock ends, and the second follows its
    // end.
    mode.lockDominationAction.StartLifetime(20);
    for (const bool isExplained : {true, false, true, false})
    {
        TestLevel::Run(isExplained ? 6 : 13);
        EXPECT_EQ(mode.GetComponent<SkirmishUi>().rule->IsActive(), isExplained);
    }
}

TEST(Skirmish, TheDeadPlayerSeesFromAboveWhomHeTakesOver)
{
    GameModeParameters parameters = GetParameters(GameModeType::Skirmish, 10);
    parameters.playerTeam = 0;
    const TestLevel level("front", parameters);
    // He is asked for his loadout first. It is closed so that the battle goes on with him.
    TestLevel::Run(1.1f); // until he is asked
    FpsActorController::instance->CloseLoadout();
    ActorManager::instance->EachActor([](Fighter& actor) { actor.isInvulnerable = true; });
    TestLevel::Run(0.5f);
    Fighter& player = *ActorManager::instance->player;
    // Puts him alive at a known place, and the death below starts the wait from there.
    player.SpawnAt({0, 0, -60}, {});
    player.Die({}, {}, false);
    TestLevel::Run(5.8f);
    EXPECT_EQ(ReadWayBack(), "复活时接替一名战友，武器不变");
    const Transform& eye = FpsActorController::instance->tpCamera->GetTransform();
    // The camera is high up, and a forward y near -1 looks straight down.
    EXPECT_GT(eye.GetPosition().y, 30);
    EXPECT_LT(eye.GetForward().y, -0.9f);
    // 9.8 seconds after his death he is back.
    TestLevel::Run(4);
    EXPECT_FALSE(player.dead);
    EXPECT_EQ(ReadWayBack(), "");
    // Five on each side, and his death left four. He takes the place of one of them, so there are
    // still four and not five.
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(0).size(), 4u) << "the player has become one of his comrades";
}

TEST(Skirmish, TheDeadPlayerJumpsWithTheReinforcements)
{
    GameModeParameters parameters = GetParameters(GameModeType::Skirmish, 30);
    parameters.playerTeam = 0;
    // Needed for the reinforcement waves he is going to jump with.
    parameters.gameLength = 1;
    const TestLevel level("front", parameters);
    TestLevel::Run(1.1f); // until he is asked
    FpsActorController::instance->CloseLoadout();
    TestLevel::Run(0.5f);
    Fighter& player = *ActorManager::instance->player;
    player.SpawnAt({0, 0, -60}, {});
    player.Die({}, {}, false);
    TestLevel::Run(7); // he already looks at a comrade
    // The comrade the camera follows wears the hero armor while he is watched, which is how he is
    // told from the others.
    Ref<Fighter> watched;
    for (const Ref<Fighter> comrade : ActorList(ActorManager::AliveActorsOnTeam(0)))
        comrade->hasHeroArmor ? void(watched = comrade) : comrade->Die({}, {}, false);
    ASSERT_TRUE(watched);
    watched->isInvulnerable = true; // or the battle would be lost with him
    TestLevel::Run(3);
    EXPECT_FALSE(watched->hasHeroArmor) << "he is one of many again";
    const FpsActorController& controller = *FpsActorController::instance;
    // The first airdrop is that of team 0, the player's.
    const Ref<Camera> transport = GetMode<SkirmishMode>().airdrops[0]->camera;
    EXPECT_EQ(controller.GetActiveCamera(), transport) << "it shows him the place";
    EXPECT_EQ(ReadWayBack(), "复活时随增援部队空降");
    // With the three seconds before, 10.2 have passed since the reinforcements were called, so
    // they have just jumped.
    TestLevel::Run(7.2f);
    EXPECT_FALSE(player.dead);
    EXPECT_GT(player.Position().y, 50);
    EXPECT_NE(controller.GetActiveCamera(), transport);
}

TEST(CapturePoint, SoldiersAreSentWhereTheyCount)
{
    const TestLevel level("front");
    SpawnPoint& point = *ActorManager::instance->spawnPoints.at(2);
    GameObject& hill = GameObject::Create("Hill");
    // Centred at 3 and 6 high, so the top is at 6, where the point is placed.
    hill.GetTransform().SetPosition({0, 3, 0});
    hill.GetTransform().SetLocalScale({16, 6, 16});
    hill.AddComponent<BoxCollider>();
    point.GetTransform().SetPosition({0, 6, 0});
    // The places are random, so one alone would prove little. More than 5 leaves a little room
    // below the top.
    for (int i = 0; i < 50; ++i)
        EXPECT_GT(point.RandomPositionInCaptureZone().y, 5) << "below the hill nobody takes it";
}

TEST(Layout, TellsEachModeWhoOwnsWhat)
{
    const TestLevel level("front", GetParameters(GameModeType::PointMatch, 0));
    const std::vector<Ref<SpawnPoint>>& points = ActorManager::instance->spawnPoints;
    // The marker stands 2 aside in x and z, so the place has to be found by being near and not by
    // an equal position.
    const auto mark = [&](int point, GameModeType mode, LayoutRole role) {
        GameObject& marker = GameObject::Create("Marker");
        marker.GetTransform().SetPosition(points.at(point)->GetTransform().GetPosition() + Vector3(2, 0, 2));
        auto& layout = marker.AddComponent<LayoutMarker>();
        layout.gameMode = mode;
        layout.role = role;
    };
    mark(2, GameModeType::PointMatch, LayoutRole::Blue);
    mark(1, GameModeType::PointMatch, LayoutRole::OthersNeutral);
    mark(3, GameModeType::PointMatch, LayoutRole::Ghost);
    // The markers of Domination and Test lie on the same places and must not disturb the layout of
    // PointMatch.
    mark(0, GameModeType::Domination, LayoutRole::Red);
    mark(3, GameModeType::Test, LayoutRole::AttackerBase);
    mark(0, GameModeType::Test, LayoutRole::DefenderMainBase);
    mark(1, GameModeType::Test, LayoutRole::DefenderBase2);
    TestLevel::Run(0.1f);

    const auto owners = [&] {
        std::vector<int> owners;
        for (const Ref<SpawnPoint>& point : points)
            owners.push_back(point->owner);
        return owners;
    };
    GameModeBase::instance->SetupDefaultLevelLayout();
    // Place 2 is blue's. OthersNeutral takes the owner from all that aren't marked for a side, and
    // the ghost place has none either.
    EXPECT_EQ(owners(), (std::vector{-1, -1, 0, -1, -1}));
    EXPECT_TRUE(points[3]->isGhostSpawn);
    // Attackers are team 1, defenders team 0 with one base: 3 goes to the attackers and 0 to the
    // defenders, while 1, the second base, stays neutral.
    GameModeBase::SetupOwnersAttackDefend(1, 0, 1);
    EXPECT_EQ(owners(), (std::vector{0, -1, -1, 1, -1}));
    // Now the sides are swapped and the defenders have two bases, so that place 1 belongs to them
    // too.
    GameModeBase::SetupOwnersAttackDefend(0, 1, 2);
    EXPECT_EQ(owners(), (std::vector{1, 1, -1, 0, -1}));
}

TEST(Wave, SquadsTakeTheVehicleThatWaitsForThem)
{
    GameModeParameters parameters = GetParameters(GameModeType::PointMatch, 12);
    // The vehicles have to be allowed here, or no squad could find one.
    parameters.noVehicles = false;
    const TestLevel level("front", parameters);
    TestLevel::Run(0.2f);
    // Brings everybody in at once, so that the squads are formed without waiting for the next
    // wave.
    GameModeBase::instance->ForceSpawnDeadActors();
    const std::vector<Ref<Squad>>& squads = ActorManager::GetSquadsOnTeam(0);
    const auto riders =
        std::ranges::find_if(squads, [](const Ref<Squad>& squad) { return bool(squad->squadVehicle); });
    ASSERT_NE(riders, squads.end());
    // The squad has as many members as the vehicle has seats: nobody is left behind and no seat
    // stays empty.
    EXPECT_EQ((*riders)->members.size(), (*riders)->squadVehicle->seats.size());
}
