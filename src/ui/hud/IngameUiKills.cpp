/*
 * Answers kills on the battle display with a list row, a streak picture, a counter and experience.
 * UpdateContinuousKill counts the kill through AddKillNumber, which saves the total and redraws
 * the level, and then shows the streak. Timed hiding goes by method name, and the pending call is
 * cancelled first so that a new kill restarts the wait.
 */
#include "battle/ActorManager.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "soldiers/Fighter.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/KillInfoItem.h"
#include "ui/motion/UIAnimation.h"

// The rows form a ring: with 4 of them, index 3 is followed by 0, so a new kill takes over the
// oldest row.
void IngameUi::ShowKillInfo(const Ref<Fighter>& killer, const Ref<Fighter>& dead)
{
    killInfoItems.at(killInfoIndex)->ShowInfo(*killer, *dead);
    killInfoIndex = (killInfoIndex + 1) % killInfoItems.size();
}

void IngameUi::UpdateContinuousKill(bool)
{
    AddKillNumber(1);
    CancelInvoke("ResetStreak");
    // The count is read before it rises, so the first kill gets icon 0. With 5 icons the fifth
    // kill gets icon 4, and later ones keep it. The list must not be empty.
    ShowStreak(lianShaList.at(std::min(killsInARow, lianShaList.size() - 1)));
    FixedKillImage->SetEnabled(true);
    Invoke("ResetStreak", 10);
    ++killsInARow;
}

void IngameUi::ResetStreak()
{
    killsInARow = 0;
    FixedKillImage->SetEnabled(false);
}

void IngameUi::ShowStreak(const KillIcon& icon)
{
    lianShaDialog->SetActive(true);
    lianShaText->text = Texts::GetValue(icon.name);
    lianShaImage->sprite = icon.sprite;
    lianShaUIAnimation->Show();
    CancelInvoke("HideStreak");
    Invoke("HideStreak", 1.75f);
}

void IngameUi::HideStreak()
{
    lianShaDialog->SetActive(false);
}

void IngameUi::HideKillImage()
{
    killImage->SetActive(false);
}

/// Kills make the player rise, from battle to battle.
void IngameUi::AddKillNumber(int count)
{
    killImage->SetActive(true);
    CancelInvoke("HideKillImage");
    Invoke("HideKillImage", 1);
    killText->text = Texts::GetValue("击败敌人") + std::to_string(++tempKillNumber);

    ActorManager& actors = *ActorManager::instance;
    Preferences::Add("killNumber", count, actors.levelExp);
    actors.killNumber = Preferences::GetInt("killNumber", actors.levelExp); // with those of another game
    // Whole division: with levelExp at 50, 120 kills make level 2. levelExp must not be zero.
    actors.playerLevel = actors.killNumber / actors.levelExp;
    Preferences::SetInt("playerLevel", actors.playerLevel);
    Preferences::Save();
    ShowExperience();
}

void IngameUi::ShowExperience()
{
    const ActorManager& actors = *ActorManager::instance;
    // Of those 120 kills, 20 count towards the next level: they show as 200 / 500, with the bar at
    // 0.4.
    const int kills = actors.killNumber % actors.levelExp;
    playerLevel->text = "Lv." + std::to_string(actors.killNumber / actors.levelExp);
    expNumber->text = std::to_string(kills * 10);
    levelExpText->text = "/ " + std::to_string(actors.levelExp * 10);
    expImage->fillAmount = static_cast<float>(kills) / static_cast<float>(actors.levelExp);
    // Level 1 takes sprite 0, and levels past the end keep the last sprite. Level 0 or an empty
    // list shows none, which also keeps the index below from dropping under zero.
    const bool hasRank = actors.playerLevel > 0 && !actors.militaryRankSprites.empty();
    playerLevelImage->SetEnabled(hasRank);
    if (hasRank)
        playerLevelImage->sprite =
            actors.militaryRankSprites[std::min(static_cast<std::size_t>(actors.playerLevel),
                                                actors.militaryRankSprites.size()) -
                                       1];
}
