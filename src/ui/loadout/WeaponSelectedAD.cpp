/*
 * Fills a weapon card from an entry. Show sets the card up for the new entry and ends with
 * ShowWhetherWon, which in turn uses SetUnlockLevel for the rank and the level text. The entry is
 * kept in weapon, so ShowWhetherWon can be called again by itself when the answer may have
 * changed.
 */
#include "ui/loadout/WeaponSelectedAD.h"

#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "ui/loadout/WeaponPicture.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>

void WeaponSelectedAD::Describe(Class<WeaponSelectedAD>& type)
{
    type.Field("weaponImage", &WeaponSelectedAD::weaponImage);
    type.Field("weaponRank", &WeaponSelectedAD::weaponRank);
    type.Field("levelImage", &WeaponSelectedAD::levelImage);
    type.Field("levelText", &WeaponSelectedAD::levelText);
    type.Field("weaponNameText", &WeaponSelectedAD::weaponNameText);
    type.Field("frame", &WeaponSelectedAD::frame);
    type.Field("values", &WeaponSelectedAD::values);
    type.Field("attackImage", &WeaponSelectedAD::attackImage);
    type.Field("shootSpeedImage", &WeaponSelectedAD::shootSpeedImage);
    type.Field("reloadTimeImage", &WeaponSelectedAD::reloadTimeImage);
    type.Field("spareAmmoImage", &WeaponSelectedAD::spareAmmoImage);
}

void WeaponSelectedAD::Show(const Ref<WeaponEntry>& entry)
{
    weapon = entry;
    // Switched on again for an entry, since the same card may have shown none before;
    // ShowWhetherWon may then hide levelImage once more.
    for (const Ref<Graphic>& detail :
         {Ref<Graphic>(weaponRank), Ref<Graphic>(levelImage), Ref<Graphic>(levelText)})
        detail->GetGameObject().SetActive(static_cast<bool>(entry));
    values->SetActive(static_cast<bool>(entry));
    weaponImage->sprite = entry ? WeaponPicture::Find(*entry) : Content::Get<Sprite>("icons/close");
    weaponNameText->text = entry ? entry->name : "未装备";
    SetChosen(false);
    // Without an entry there is nothing to grade, and the button's interactable stays as it was.
    if (!entry)
        return;
    constexpr int grades = 4; // from D, the first, to A
    // A weaponLevel of 0 gives 4 - 0 = 4, the A, and 3 gives 1, the D. A level of 5 would give -1
    // and is held at 1, so the sprite's name stays within grade1 to grade4.
    const int grade = std::clamp(grades - static_cast<int>(entry->weaponLevel), 1, grades);
    weaponRank->sprite = Content::Get<Sprite>("shapes/grade" + std::to_string(grade));
    // A value of 100 fills these bars, so 75 gives 0.75 here but 0.5 in WeaponInfo, where 150 is
    // full.
    constexpr float full = 100;
    attackImage->fillAmount = static_cast<float>(entry->attackValue) / full;
    shootSpeedImage->fillAmount = static_cast<float>(entry->shootSpeedValue) / full;
    reloadTimeImage->fillAmount = static_cast<float>(entry->reloadTimeValue) / full;
    spareAmmoImage->fillAmount = static_cast<float>(entry->spareAmmoValue) / full;
    ShowWhetherWon();
}

/// Who still has to win it sees where.
void WeaponSelectedAD::ShowWhetherWon()
{
    if (!weapon)
        return;
    const bool isWon = weapon->IsWon();
    GetComponent<Button>().interactable = isWon;
    levelImage->GetGameObject().SetActive(isWon);
    // Writes the level into levelText, so it has to come before the line that puts the way to win
    // the weapon in its place.
    SetUnlockLevel(weapon->unlockLevel);
    if (!isWon)
        levelText->text = weapon->prize == WeaponPrize::League ? "通行证" : "比赛奖励";
}

void WeaponSelectedAD::SetUnlockLevel(int level)
{
    const auto& ranks = ActorManager::instance->militaryRankSprites;
    unlockLevel = level;
    levelText->text = Texts::GetValue("等级") + "  " + std::to_string(level);
    // Levels count from 1 and sprites from 0: with ten sprites level 1 takes index 0, and level 15
    // takes 9 instead of going past the end.
    levelImage->sprite = ranks.at(std::clamp<int>(level - 1, 0, static_cast<int>(ranks.size()) - 1));
}

void WeaponSelectedAD::SetChosen(bool isChosen) const
{
    frame->SetActive(isChosen);
    FindColor(isChosen ? "ink" : "paper", weaponNameText->color);
}
