/*
 * Plays a complete battle through an abstract pair of hands, once with mouse and keys and once
 * with touch, and checks how a battle ends. The stages run in a fixed order on one level:
 * deployment gives the player a soldier, the middle stages try movement, fighting and orders, and
 * the victory comes last because it leads to the main menu. Stages act through the hands and read
 * the outcome from the game's global instances. Two further tests end a battle at once and watch
 * the camera and the screens.
 */
#include "support/Hands.h"
#include "support/PlayedLevel.h"

#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "modes/PointMatch.h"
#include "player/FpsActorController.h"
#include "player/cameras/KillCamera.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapUi.h"
#include "ui/map/StrategyUi.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

namespace
{
/// A whole battle on a course with a tower, a ladder and a pool, from the deployment to the last shot.
class Match
{
public:
    explicit Match(Hands& hands) : hands(hands) {}

    // An ASSERT in a stage leaves that stage alone, so the later ones still run and may fail as a
    // consequence. The first failure reported is the one to look at.
    void Play()
    {
        PlayedLevel::LetGo(); // whatever an earlier test still holds
        Deploy();
        WalkAbout();
        Climb();
        Swim();
        Parachute();
        Fight();
        Command();
        DieAndReturn();
        Win();
    }

private:
    // Looked up at each call, so it can't be used before the battle has set the player.
    Fighter& GetSoldier() const { return *ActorManager::instance->player; }

    void Deploy()
    {
        TestLevel::Run(1.5f);
        ASSERT_TRUE(LoadoutUi::IsOpen()) << "first the player chooses";
        hands.Choose("Start");
        TestLevel::Run(10);
        ASSERT_FALSE(LoadoutUi::IsOpen());
        ASSERT_FALSE(GetSoldier().dead);
        EXPECT_LT(GetSoldier().Position().z, -30) << "at his base";
    }

    void WalkAbout()
    {
        // Running is begun before the stick moves and ended before he crouches, so that no two of
        // these deeds are held at once.
        hands.Begin(Deed::Run);
        hands.Go({0, 1});
        TestLevel::Run(1);
        EXPECT_GT(Length(GetSoldier().Velocity()), 6);
        hands.End(Deed::Run);
        // Crouching and lying last as long as they are held; after both are released he has to
        // stand again by himself. Lying down gets twice the time of crouching.
        hands.Begin(Deed::Crouch);
        TestLevel::Run(0.6f);
        EXPECT_EQ(GetSoldier().stance, Stance::Crouch);
        hands.End(Deed::Crouch);
        hands.Begin(Deed::Prone);
        TestLevel::Run(1.2f);
        EXPECT_EQ(GetSoldier().stance, Stance::Prone);
        hands.End(Deed::Prone);
        hands.Go({});
        TestLevel::Run(1);
        EXPECT_EQ(GetSoldier().stance, Stance::Stand);
        // The height is read right after the short press, while he is still in the air. The second
        // that follows lets him land before the next stage.
        hands.Do(Deed::Jump, 0.15f);
        EXPECT_GT(GetSoldier().Position().y, 0.3f);
        TestLevel::Run(1);
    }

    void Climb()
    {
        ASSERT_TRUE(hands.WalkTo({20, 0, 4.5f}, 30));
        hands.LookAt({20, 1.5f, 6});
        hands.Do(Deed::Use, 0.1f);
        ASSERT_TRUE(GetSoldier().IsOnLadder());
        hands.Go({0, 1});
        // At most ten seconds. If he never gets off, the height check below fails and the test
        // doesn't hang.
        for (int i = 0; i < 100 && GetSoldier().IsOnLadder(); ++i)
            TestLevel::Run(0.1f);
        hands.Go({});
        TestLevel::Run(0.5f);
        EXPECT_GT(GetSoldier().Position().y, 4.5f) << "on top of the tower";
    }

    void Swim()
    {
        // He is put beside the pool, which spares the way down from the tower.
        GetSoldier().SpawnAt({36, 0, -8}, {});
        TestLevel::Run(1);
        ASSERT_TRUE(hands.WalkTo({36, 0, -3}, 20));
        hands.LookAt({36, 1, 30});
        hands.Go({0, 1});
        TestLevel::Run(2.5f);
        EXPECT_TRUE(GetSoldier().IsSwimming());
        EXPECT_TRUE(hands.WalkTo({36, 0, 20}, 20)) << "and out again";
        EXPECT_FALSE(GetSoldier().IsSwimming());
    }

    void Parachute()
    {
        // He starts 60 metres up, so there is time to fall for about two seconds, to open the
        // parachute and to steer for three more before he lands.
        GetSoldier().SpawnAt({60, 60, 0}, Quaternion::Euler({0, 0, 0}));
        TestLevel::Run(0.5f);
        hands.Begin(Deed::Run);
        hands.Go({0, 1});
        TestLevel::Run(1.6f);
        hands.End(Deed::Run);
        hands.Do(Deed::Jump, 0.3f);
        ASSERT_TRUE(GetSoldier().parachuteDeployed);
        const float start = GetSoldier().Position().z;
        TestLevel::Run(3);
        EXPECT_GT(GetSoldier().Position().z, start + 5) << "he steers ahead";
        hands.Go({});
        // Waits up to 30 seconds for the landing, which shows in the parachute being gone. The
        // check after it is that he lived through it.
        for (int i = 0; i < 60 && GetSoldier().parachuteDeployed; ++i)
            TestLevel::Run(0.5f);
        EXPECT_FALSE(GetSoldier().dead);
    }

    // Puts the player back at the same spot each time, so the offset is measured from a known
    // place along the world's axes. The second of waiting lets him settle before his position is
    // read.
    Fighter& AddEnemy(const Vector3& ahead)
    {
        GetSoldier().SpawnAt({0, 0, -20}, {});
        TestLevel::Run(1);
        Fighter& enemy = TestLevel::AddSoldier(1, GetSoldier().Position() + ahead);
        enemy.Freeze();
        enemy.isDeactivated = true; // once he is dead he doesn't come again
        return enemy;
    }

    // Aims afresh after each tenth of a second, because recoil and a falling target would spoil
    // the first aim. It gives up after about three seconds and leaves it to the caller to check
    // for the death.
    void Shoot(const Fighter& enemy)
    {
        hands.LookAt(enemy.CenterPosition());
        hands.Begin(Deed::Fire);
        for (int i = 0; i < 30 && !enemy.dead; ++i)
        {
            TestLevel::Run(0.1f);
            hands.LookAt(enemy.CenterPosition());
        }
        hands.End(Deed::Fire);
    }

    void Fight()
    {
        const Fighter& first = AddEnemy({2, 0, 14});
        // Taken after AddEnemy, which spawns him anew, so that it is the weapon he really holds
        // now.
        const Weapon& rifle = *GetSoldier().activeWeapon;
        const int loaded = rifle.ammo;
        hands.Begin(Deed::Aim);
        TestLevel::Run(0.4f);
        Shoot(first);
        hands.End(Deed::Aim);
        EXPECT_TRUE(first.dead);
        hands.Do(Deed::Reload, 0.1f);
        // The wait follows the weapon's own reload time, so changing that setting doesn't break
        // the check.
        TestLevel::Run(rifle.configuration.reloadTime + 0.5f);
        EXPECT_EQ(rifle.ammo, loaded);

        const Fighter& second = AddEnemy({0, 0, 1.4f});
        hands.LookAt(second.CenterPosition());
        const float health = second.health;
        hands.Do(Deed::Kick, 0.4f);
        EXPECT_LT(second.health, health);

        Fighter& third = AddEnemy({0, 0, 17});
        hands.TakeWeapon(2);
        // Aims a metre above the body, so the grenade flies in an arc and comes down near him. Six
        // seconds cover the throw and the fuse.
        hands.LookAt(third.CenterPosition() + Vector3{0, 1, 0});
        hands.Do(Deed::Fire, 0.3f);
        TestLevel::Run(6);
        EXPECT_LT(third.health, third.maxHealth) << "the grenade has hurt him";
        if (!third.dead)
            third.KillSilently(); // or he'd wait for the player's return

        // He is hurt first, and the health is read after that, so a rise can come only from
        // healing.
        GetSoldier().Damage({}, {.healthDamage = 150});
        const float hurt = GetSoldier().health;
        hands.TakeWeapon(4);
        hands.Do(Deed::Fire, 0.3f);
        TestLevel::Run(5);
        EXPECT_GT(GetSoldier().health, hurt) << "the medic's bag heals him";
    }

    // The same deed means three things by where he looks: at a comrade it takes him into the
    // squad, at distant ground it sends the squad there, and held while he looks at his own feet
    // it calls them back. The steps build on each other.
    void Command()
    {
        const Fighter& comrade = TestLevel::AddSoldier(0, GetSoldier().Position() + Vector3{3, 0, 8});
        TestLevel::Run(0.2f);
        hands.LookAt(comrade.CenterPosition());
        hands.Do(Deed::Call, 0.1f);
        const Ref<Squad> squad = FpsActorController::instance->playerSquad;
        EXPECT_TRUE(squad->IsMember(comrade));
        hands.LookAt(GetSoldier().Position() + Vector3{-6, 0, 10});
        hands.Do(Deed::Call, 0.1f);
        EXPECT_FALSE(squad->shouldFollow) << "he has been sent away";
        hands.LookAt(GetSoldier().Position() + Vector3{0, 0, 0.3f});
        hands.Do(Deed::Call, 0.5f);
        EXPECT_TRUE(squad->shouldFollow) << "and called back";
    }

    void DieAndReturn()
    {
        // The enemy stands to the right and the blow pushes to the left, as a shot from there
        // would. He is given as the source so that the kill camera has a name to show.
        Fighter& enemy = AddEnemy({9, 0, 3});
        GetSoldier().Damage(enemy, {.healthDamage = 2000, .balanceDamage = 500, .direction = {-1, 0, 0}});
        TestLevel::Run(2.5f);
        ASSERT_TRUE(GetSoldier().dead);
        const KillCamera& picture = *KillCamera::instance;
        EXPECT_TRUE(picture.GetComponent<Canvas>().IsEnabled());
        EXPECT_NE(picture.killerText->text.find(enemy.name), std::string::npos) << picture.killerText->text;
        enemy.KillSilently(); // he would wait for him
        hands.Do(Deed::Fire, 0.1f);
        TestLevel::Run(12);
        EXPECT_FALSE(GetSoldier().dead);
        EXPECT_FALSE(picture.GetComponent<Canvas>().IsEnabled());
    }

    void Win()
    {
        // Leaves no comrade of the computer's who could score first, and no enemy who could
        // disturb the final shot.
        for (const Ref<Fighter> other : ActorManager::AliveActors())
            if (other->aiControlled)
                other->KillSilently(); // the last shot is the player's
        // The cast is unchecked, so the level has to be played in this mode.
        auto& rules = static_cast<PointMatch&>(*GameModeBase::instance);
        // Level scores and a victory at one point make the next kill decide the battle, whatever
        // the earlier stages have scored.
        rules.blueScore = rules.redScore;
        rules.victoryPoints = 1;
        const Fighter& last = AddEnemy({0, 0, 10});
        Shoot(last);
        ASSERT_TRUE(GameManager::gameOver);
        EXPECT_EQ(GameModeBase::instance->winner, 0);
        // A copy of the place, since the camera moves on during the eight seconds.
        const Vector3 start = FpsActorController::instance->tpCamera->GetTransform().GetPosition();
        TestLevel::Run(8);
        EXPECT_GT(Distance(start, FpsActorController::instance->tpCamera->GetTransform().GetPosition()), 20)
            << "the eye flies away over the field";
        TestLevel::Run(12);
        EXPECT_TRUE(GameManager::IsInMainMenu());
    }

    Hands& hands;
};
} // namespace

// One round leaves the loadout screen open, so the battle ends before the player has ever had a
// soldier; the other closes it first. In both the camera has to stay between 1 and 100 metres
// high, looked at once a second for ten seconds.
TEST(Match, EndsWithAViewOfTheFieldAlsoForWhoeverNeverCame)
{
    for (const bool hasChosen : {false, true})
    {
        const TestLevel level("course", PlayedLevel::GetPlayedParameters());
        TestLevel::Run(1.5f);
        if (hasChosen)
            FpsActorController::instance->CloseLoadout();
        GameModeBase::instance->Win(0);
        for (int seconds = 0; seconds < 10; ++seconds)
        {
            TestLevel::Run(1);
            const Vector3 eye = FpsActorController::instance->tpCamera->GetTransform().GetPosition();
            EXPECT_GT(eye.y, 1);
            EXPECT_LT(eye.y, 100);
        }
    }
}

// Presses the keys for screens after the victory and expects the strategy map and the loadout to
// stay shut and the minimap to stay small.
TEST(Match, OpensNothingOverTheViewOfTheField)
{
    const PlayedLevel level;
    GameModeBase::instance->Win(0);
    TestLevel::Run(1);
    for (const KeyCode key : {KeyCode::B, KeyCode::M, KeyCode::Return})
        PlayedLevel::Hold(key, 0.1f);
    EXPECT_FALSE(StrategyUi::IsOpen());
    EXPECT_FALSE(LoadoutUi::IsOpen());
    EXPECT_TRUE(MinimapUi::instance->isSmallMap);
}

TEST(Match, IsPlayedWithMouseAndKeys)
{
    // A bare TestLevel and not a PlayedLevel, because the match begins with the loadout screen
    // still open and deploys the player itself.
    const TestLevel level("course", PlayedLevel::GetPlayedParameters());
    KeyHands hands;
    Match(hands).Play();
}

TEST(Match, IsPlayedWithFingersAlone)
{
    const TestLevel level("course", PlayedLevel::GetPlayedParameters());
    TouchHands hands;
    Match(hands).Play();
}
