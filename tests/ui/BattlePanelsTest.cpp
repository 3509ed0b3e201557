/*
 * Plays one life from the first shot to the victory, once in Chinese and once in English, and
 * checks which panels of the display are shown at each step and what they say. The steps build on
 * each other: the kill fills the messages, the wounds show the damage signs, and death leads to
 * the countdown and a new life. Each language gets a level of its own.
 */
#include "support/PlayedLevel.h"

#include "battle/ActorManager.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/KillInfoItem.h"
#include "ui/hud/SpawnCountdownUi.h"
#include "ui/hud/VictoryUi.h"
#include "ui/menus/IngameMenuUi.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
// What the display should say in one language. The message and the waiting text are only
// beginnings, as a name or a number follows; the others are compared whole.
struct Words
{
    const char *language, *streak, *message, *waiting, *resume, *victory;
};

/// Starts the battle anew in a language, and gives the player, who has just stepped out.
Fighter& BeginIn(const std::string& language)
{
    // The language is set before the restart, so the new battle begins with it. The player is
    // fetched only afterwards, from the battle that is then running.
    GameManager::SetupLanguage(language);
    TestLevel::Restart();
    Fighter& soldier = *ActorManager::instance->player;
    TestLevel::Run(0.1f);
    FpsActorController::instance->CloseLoadout();
    soldier.SpawnAt({}, {});
    TestLevel::Run(1);
    return soldier;
}

std::string ReadLabel(const Component& display, const std::string& path)
{
    return display.GetTransform().FindChild(path)->GetComponent<Text>().GetWords();
}
} // namespace

/// One life in a battle, led by keys and mouse alone.
TEST(BattleDisplay, ShowsEachPanelWhenItsTimeHasCome)
{
    for (const Words& words :
         {Words{"cn", "一杀", "击败 ", "即将  复活  倒计时 ", "继续战斗", "获胜"},
          Words{"en", "First blood", "Killed ", "Will resurrect at the ", "Resume", "Victory"}})
    {
        SCOPED_TRACE(words.language);
        const PlayedLevel level;
        Fighter& soldier = BeginIn(words.language);
        const IngameUi& display = *IngameUi::instance;
        EXPECT_TRUE(display.canvas->IsEnabled());
        EXPECT_FALSE(display.hitmarker->IsEnabled());
        EXPECT_FALSE(display.killInfoItems.front()->GetGameObject().IsActive());

        Fighter& enemy = TestLevel::AddSoldier(1, {0, 0, 6});
        // With one point of health left, the first hit kills.
        enemy.health = 1;
        const int loaded = soldier.activeWeapon->ammo;
        bool hasMarkedAHit = false;
        Input::Press(KeyCode::Mouse0);
        // Single frames let the loop stop in the very frame of the death, and the hit marker is
        // read before more time passes. After 60 frames without a kill it gives up.
        for (int frames = 0; frames < 60 && !enemy.dead; ++frames)
            TestLevel::Run(1 / 60.0f);
        hasMarkedAHit = display.hitmarker->IsEnabled();
        Input::Release(KeyCode::Mouse0);
        TestLevel::Run(0.1f);
        ASSERT_TRUE(enemy.dead);
        EXPECT_TRUE(hasMarkedAHit);
        EXPECT_LT(std::stoi(display.currentAmmo->text), loaded);
        EXPECT_TRUE(display.killInfoItems.front()->GetGameObject().IsActive());
        EXPECT_EQ(display.lianShaText->text, words.streak);
        EXPECT_TRUE(ReadLabel(display, "Safe/Messages/Row 1/Mask/Plate/Text").starts_with(words.message));

        soldier.Damage({}, {.healthDamage = 30, .direction = {1, 0, 0}});
        TestLevel::Run(0.05f);
        EXPECT_TRUE(display.damageIndicator->IsEnabled());
        EXPECT_TRUE(display.damageVignette->IsEnabled());
        // Health is shown rounded up, so 69.2 would read 70 and a living soldier never reads 0.
        EXPECT_EQ(display.health->text, std::to_string(static_cast<int>(std::ceil(soldier.health))));

        PlayedLevel::Hold(KeyCode::Escape, 0);
        EXPECT_TRUE(IngameMenuUi::IsOpen());
        EXPECT_EQ(ReadLabel(*IngameMenuUi::instance, "Column/Resume/Label"), words.resume);
        PlayedLevel::Hold(KeyCode::Escape, 0);
        EXPECT_FALSE(IngameMenuUi::IsOpen());

        // Far more damage than he has health, to make sure that he dies.
        soldier.Damage({}, {.healthDamage = 1000, .isPiercing = true});
        TestLevel::Run(2);
        EXPECT_FALSE(display.canvas->IsEnabled());
        PlayedLevel::Hold(KeyCode::Mouse0, 0.1f);
        EXPECT_TRUE(SpawnCountdownUi::instance->respawnPanel->IsActive());
        EXPECT_TRUE(SpawnCountdownUi::instance->respawnTimeText->text.starts_with(words.waiting));
        // Each step is half a second, so he has ten seconds to come back, not twenty.
        for (int seconds = 0; seconds < 20 && soldier.dead; ++seconds)
            TestLevel::Run(0.5f);
        // The rest needs a living player, so the test stops here if he is still dead.
        ASSERT_FALSE(soldier.dead);
        EXPECT_TRUE(display.canvas->IsEnabled());
        EXPECT_EQ(display.damageVignette->color.a, 0) << "the last life's wounds are healed";

        GameModeBase::instance->Win(0);
        TestLevel::Run(0.1f);
        EXPECT_FALSE(display.canvas->IsEnabled());
        EXPECT_EQ(VictoryUi::instance->victoryText->text, words.victory);
    }
}
