/*
 * Plays the haunted mode and what belongs to it: waves of skeletons, altars, a ghost and the track
 * of lights that leads to scrolls and a sword. Each level is started with rules from
 * GetHauntedRules, then the tests move the player about, let time pass and read the state of the
 * mode. A wave begins when the player steps on the current spawn point, so most tests first wait
 * eleven seconds until he is in the field and then read that place. Ref is used throughout to see
 * whether an object still exists, as it turns false once the object is destroyed.
 */
#include "support/TestLevel.h"
#include "support/TestWorld.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/render/Particles.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "modes/haunted/Ghost.h"
#include "modes/haunted/SkeletonAltar.h"
#include "modes/haunted/SpiritTrack.h"
#include "modes/haunted/SpookOpsMode.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "ui/hud/OverlayUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "ui/modes/SpookOpsUi.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
// Night and Halloween are switched together. The player is always put on team 0, which the helpers
// and the head counts below rely on.
GameModeParameters GetHauntedRules(GameModeType mode, bool isHaunted)
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.gameModePrefab = GameManager::GetGameModePrefab(mode);
    parameters.playerTeam = 0;
    parameters.nightMode = parameters.halloweenMode = isHaunted;
    return parameters;
}

// The cast to a reference throws if another mode runs, so a wrong setup fails at once.
SpookOpsMode& GetNight()
{
    return dynamic_cast<SpookOpsMode&>(*GameModeBase::instance);
}

Fighter& GetSurvivor()
{
    return *ActorManager::instance->player;
}

// The short run lets the mode notice the new place. Without it the checks right after a move would
// still see the old state.
void MoveSurvivor(const Vector3& place)
{
    FpsActorController::instance->SetPositionAndRotation(place, {});
    TestLevel::Run(0.1f);
}

void KillSkeletons()
{
    // Walks over a copy, because each death changes the list of the living.
    for (const Ref<Fighter> skeleton : ActorList(ActorManager::AliveActorsOnTeam(SpookOpsMode::SPOOKY_TEAM)))
        skeleton->Die({}, {}, false);
}
} // namespace

TEST(Haunted, WavesGrowWithTheDifficulty)
{
    struct Case
    {
        int wave, difficulty, skeletons, kills;
    };
    // Wave 2 stands here at two difficulties: 10 skeletons and 22 kills become 17 and 36. Waves
    // are counted from 0.
    for (const Case& row :
         {Case{0, 0, 5, 8}, {2, 0, 10, 22}, {2, 1, 17, 36}, {4, 1, 24, 64}, {6, 2, 50, 150}})
    {
        const SpookOpsMode::Strength strength = SpookOpsMode::GetStrength(row.wave, row.difficulty);
        EXPECT_EQ(strength.skeletons, row.skeletons) << row.wave << " at " << row.difficulty;
        EXPECT_EQ(strength.kills, row.kills) << row.wave << " at " << row.difficulty;
    }
}

TEST(Haunted, WavesComeOneAfterTheOtherUpToTheVictory)
{
    const TestLevel level("front", GetHauntedRules(GameModeType::Haunted, false));
    SpookOpsMode& mode = GetNight();
    TestLevel::Run(5);
    EXPECT_LT(mode.GetComponent<SpookOpsUi>().blackout->color.a, 0.1f) << "he sees from afar what awaits him";
    // Makes eleven seconds together with the five before, the time the other tests wait in one go.
    TestLevel::Run(6);
    ASSERT_FALSE(GetSurvivor().dead);
    EXPECT_TRUE(OverlayUi::instance->overlayText->IsActiveAndEnabled()) << "and reads what to do";
    EXPECT_EQ(GetSurvivor().weapons[0]->weaponEntry, mode.playerLoadout.primary);
    FpsActorController::instance->OpenLoadout();
    const Button& rifle = *LoadoutUi::instance->primaryButton;
    EXPECT_EQ(rifle.GetGameObject().FindInChildren<Text>()->text, mode.playerLoadout.primary->name);
    EXPECT_FALSE(rifle.IsEnabled()) << "he can't have another one";
    FpsActorController::instance->CloseLoadout();
    // The player and three comrades.
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(0).size(), 4u);
    // The waves below take minutes, and his death would end the night before the victory.
    GetSurvivor().isInvulnerable = true;
    const Vector3 anomaly = mode.currentSpawnPoint->GetTransform().GetPosition();
    // For unit vectors this is the cosine of the angle between them, so 0.7 allows about 45
    // degrees to either side.
    EXPECT_GT(
        Dot(FpsActorController::instance->FacingDirection(), Normalize(anomaly - GetSurvivor().Position())),
        0.7f)
        << "one sees where to go";
    // The number that the mode should have reached by itself. It is checked before currentPhase is
    // overwritten, so the step from one wave to the next is tested although waves are skipped.
    int next = 0;
    for (const int wave : {0, SpookOpsMode::WAVES - 2, SpookOpsMode::WAVES - 1}) // the others are alike
    {
        EXPECT_TRUE(mode.awaitingNextPhase) << "nothing comes before the player does";
        EXPECT_EQ(mode.currentPhase, next);
        mode.currentPhase = wave;
        next = wave + 1;
        MoveSurvivor(anomaly + Vector3{0, 1, 0});
        EXPECT_TRUE(mode.IsPlayingPhase());
        // Lowered by hand after the wave has begun, to keep the test short.
        mode.targetKillCount = 10;
        if (wave == 0) // a script clears the field, also of those who lie in ambush
        {
            mode.SpawnAmbush(anomaly);
            for (const Ref<Fighter> skeleton : ActorManager::ActorsOnTeam(SpookOpsMode::SPOOKY_TEAM))
                Destroy(skeleton->GetGameObject());
            TestLevel::Run(0.1f);
            // The destroyed ones may still have entries in the list, so just those that exist are
            // counted. There have to be 50 again.
            EXPECT_EQ(std::ranges::count_if(ActorManager::ActorsOnTeam(SpookOpsMode::SPOOKY_TEAM),
                                            [](const Ref<Fighter>& skeleton) { return bool(skeleton); }),
                      50);
        }
        // One round a second for ten minutes at most. The limit keeps a wave that doesn't end from
        // hanging the test.
        for (int seconds = 0; seconds < 600 && mode.IsPlayingPhase(); ++seconds)
        {
            TestLevel::Run(1);
            KillSkeletons();
        }
        // He has to leave the place, or he would already stand on it when the next wave waits for
        // him.
        MoveSurvivor(anomaly + Vector3{50, 1, 0});
        TestLevel::Run(6);
    }
    EXPECT_TRUE(mode.gameWon);
    // Three waves were played here, yet seven count as cleared: the number follows the wave
    // reached and not the victories counted one by one.
    EXPECT_EQ(mode.GetWavesCleared(), 7);
}

TEST(Haunted, SkeletonsFindWhoeverHides)
{
    const TestLevel level("front", GetHauntedRules(GameModeType::Haunted, false));
    TestLevel::Run(11);
    // 28 from the anomaly towards the middle of the map: from z = 60 it would lie at 32, from z =
    // -60 at -32.
    const Vector3 anomaly = GetNight().currentSpawnPoint->GetTransform().GetPosition(),
                  hole = anomaly + Vector3{0, 0, anomaly.z > 0 ? -28.0f : 28.0f};
    // Four walls close a square around the hole. The one at x = 3 is 0.2 thick along x and 6 long
    // along z, and those at z = 3 and -3 are turned the other way.
    for (const Vector3& side : {Vector3{3, 0, 0}, {-3, 0, 0}, {0, 0, 3}, {0, 0, -3}})
        TestWorld::AddBox(hole + side, {side.x == 0 ? 6.0f : 0.2f, 6, side.z == 0 ? 6.0f : 0.2f});
    GetSurvivor().isInvulnerable = true;
    MoveSurvivor(hole + Vector3{0, 0.1f, 0});
    // With the comrades gone, he is the one left for the skeletons to look for.
    for (const Ref<Fighter> comrade : ActorList(ActorManager::AliveActorsOnTeam(0)))
        if (comrade != Ref(GetSurvivor()))
            comrade->KillSilently();
    const auto isFound = [] {
        return std::ranges::any_of(ActorManager::AliveActorsOnTeam(SpookOpsMode::SPOOKY_TEAM),
                                   [](const Ref<Fighter>& skeleton) {
                                       // The walls stand 3 from the middle, so a skeleton that has
                                       // come right up to them counts as well.
                                       return Distance(skeleton->Position(), GetSurvivor().Position()) < 4;
                                   });
    };
    for (int seconds = 0; seconds < 60 && !isFound(); ++seconds)
        TestLevel::Run(1);
    EXPECT_TRUE(isFound());
}

TEST(Haunted, WhoeverLeavesTheFieldLosesHealthAndHisDeathEndsTheNight)
{
    const TestLevel level("front", GetHauntedRules(GameModeType::Haunted, false));
    SpookOpsMode& mode = GetNight();
    TestLevel::Run(11);
    const Vector3 anomaly = mode.currentSpawnPoint->GetTransform().GetPosition();
    MoveSurvivor(anomaly + Vector3{0, 1, 0});
    // The first move begins the wave, the second leaves the field while it runs.
    MoveSurvivor(anomaly + Vector3{40, 1, 0});
    // He is given time outside before the measuring starts. The health is then compared over three
    // more seconds, so he must still be losing it.
    TestLevel::Run(14);
    const float before = GetSurvivor().health;
    TestLevel::Run(3);
    EXPECT_LT(GetSurvivor().health, before);
    GetSurvivor().Die({}, {}, false);
    EXPECT_TRUE(mode.gameOver);
    EXPECT_FALSE(mode.gameWon);
    EXPECT_EQ(mode.winner, SpookOpsMode::SPOOKY_TEAM);
    FpsActorController::instance->OpenLoadout();
    TestLevel::Run(0.1f);
    EXPECT_FALSE(LoadoutUi::IsOpen()) << "there is nothing left to choose";

    TestLevel::Run(6);
    // Turns false when the mode is destroyed, which is how the test sees that a new night has
    // begun.
    const Ref<SpookOpsMode> night(mode);
    // The key is held for a moment and let go, and then there is a second for the restart to
    // happen. Without the release the second call would be no new press.
    const auto pressReturn = [] {
        Input::Press(KeyCode::Return);
        TestLevel::Run(0.1f);
        Input::Release(KeyCode::Return);
        TestLevel::Run(1);
    };
    IngameMenuUi::Show();
    pressReturn();
    EXPECT_TRUE(night) << "the key was for the menu";
    IngameMenuUi::Hide();
    pressReturn();
    EXPECT_FALSE(night) << "a new one begins";
}

TEST(Haunted, AnAltarAnswersOnceAndKindlyToTheFavored)
{
    const TestLevel level("front", GetHauntedRules(GameModeType::Haunted, false));
    SpookOpsMode& mode = GetNight();
    TestLevel::Run(11);
    // As many favors as altars: each altar that answers uses one up, so that 8 go down to 0 and no
    // ambush follows.
    mode.favors = 8;
    const Vector3 place = GetSurvivor().Position();
    // All of them stand where he stands, so he needn't walk to any.
    for (int i = 0; i < 8; ++i)
        Instantiate(*mode.altarPrefab, {.position = place});
    TestLevel::Run(0.2f);
    EXPECT_EQ(SkeletonAltar::used, 8);
    EXPECT_EQ(mode.favors, 0);
    TestLevel::Run(5);
    EXPECT_TRUE(ActorManager::AliveActorsOnTeam(SpookOpsMode::SPOOKY_TEAM).empty()) << "no ambush";
    GetSurvivor().isInvulnerable = true;
    // Called directly, the ambush does come, whatever the altars did.
    mode.SpawnAmbush(place);
    TestLevel::Run(5);
    // Some may have been shot within the five seconds, so the living and the killed are added up
    // to eight.
    EXPECT_EQ(ActorManager::AliveActorsOnTeam(SpookOpsMode::SPOOKY_TEAM).size() + mode.skeletonKills, 8u);
}

TEST(Ghost, CanOnlyBeHurtWhileItSwells)
{
    const TestLevel level("front", GetHauntedRules(GameModeType::PointMatch, false));
    // 15 away from where the ghost appears, and invulnerable, so that the fight lasts as long as
    // the test needs.
    GetSurvivor().SpawnAt({0, 0, 90}, {});
    GetSurvivor().isInvulnerable = true;
    const Ref<Ghost> ghost =
        Instantiate(Content::Get<Ghost>("haunted/ghost"), {.position = Vector3{0, 0, 105}});
    TestLevel::Run(6);
    EXPECT_TRUE(ghost->isInCombat);
    EXPECT_FALSE(ghost->hitbox->IsActive());
    for (int lives = 3; lives > 0; --lives)
    {
        ASSERT_TRUE(ghost);
        EXPECT_EQ(ghost->health, lives);
        // 2400 frames, or 40 seconds, for the ghost to charge. It goes frame by frame so that the
        // blows below fall at the start of the charge.
        for (int frames = 0; frames < 60 * 40 && !ghost->IsCharging(); ++frames)
            TestLevel::Run(1 / 60.0f);
        TestLevel::Run(0.05f);
        EXPECT_TRUE(ghost->hitbox->IsActive());
        // Fifteen blows in the same moment cost one life: the next round expects the health to be
        // lower by exactly one.
        for (int i = 0; i < 15; ++i)
            ghost->Damage({}, {});
        TestLevel::Run(0.1f);
    }
    // The third life was the last, and the ghost has been removed from the world.
    EXPECT_FALSE(ghost);
}

namespace
{
/// Until something waits at the end.
Ref<GameObject> FollowLights()
{
    // The track is looked up once for each call, so after NextTrack the function has to be called
    // again.
    const SpiritTrack::Track* const track = SpiritTrack::instance->FindTrack();
    constexpr int longest = 4000; // seconds
    // The player is set onto each next point, and the time in between lets the lights go on. The
    // result is empty if the limit is reached first, which the callers check.
    for (int seconds = 0; seconds < longest && !track->GetEncounter(); ++seconds)
        MoveSurvivor(track->GetNextPoint() + Vector3::up), TestLevel::Run(0.4f);
    return track->GetEncounter();
}

// Returns nothing because ASSERT_TRUE requires it. A failure leaves this function, not the test
// that called it.
void BeginHunt()
{
    GetSurvivor().SpawnAt({0, 50, 0}, {});
    GetSurvivor().isInvulnerable = true;
    TestLevel::Run(1);
    ASSERT_TRUE(SpiritTrack::instance->FindTrack());
}
} // namespace

TEST(SpiritTrack, LeadsToEachScrollAndAtLastToTheSword)
{
    // Found scrolls are kept in the preferences beyond the level, so those of earlier runs have to
    // go first. They are numbered from 1.
    for (int number = 1; number <= SpiritTrack::SCROLLS; ++number)
        Preferences::Delete("scroll_" + std::to_string(number));
    // A new level for each scroll. What carries the progress from one to the next is the
    // preferences.
    for (int found = 0; found < SpiritTrack::SCROLLS; ++found)
    {
        const TestLevel level("outpost", GetHauntedRules(GameModeType::Test, true)); // nobody wins it
        BeginHunt();
        const Ref<GameObject> scroll = FollowLights();
        ASSERT_TRUE(scroll);
        MoveSurvivor(scroll->GetTransform().GetPosition() + Vector3::up);
        // Touching it is enough: the scroll is gone after the move.
        EXPECT_FALSE(scroll);
        // Reads the preferences again, so that the count shows what was stored and not just what
        // is in memory.
        Preferences::Reload();
        EXPECT_EQ(std::ranges::count(SpiritTrack::GetScrolls(), true), found + 1);
    }
    const TestLevel level("highland", GetHauntedRules(GameModeType::Test, true));
    BeginHunt();
    // With all scrolls found, two ghosts stand between the player and the sword.
    for (int ghosts = 0; ghosts < 2; ++ghosts)
    {
        const Ref<GameObject> ghost = FollowLights();
        ASSERT_TRUE(ghost && ghost->FindComponent<Ghost>());
        Destroy(*ghost);
        // The ghost was destroyed here without a fight, so nobody else moves the track on.
        SpiritTrack::instance->NextTrack(); // as it does when it is beaten
    }
    const Ref<GameObject> sword = FollowLights();
    ASSERT_TRUE(sword);
    EXPECT_LT(Distance(sword->GetTransform().GetPosition(), SpiritTrack::ARTIFACT_LOCATION), 10);
}
