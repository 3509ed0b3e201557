/*
 * Builds the league's ladder and the list of tasks in Awake, then redraws the ladder from stored
 * numbers. The experience in Preferences is the one source: the level, the bars and the stage of
 * each entry are worked out from it in Update. A click on an entry goes to OnLeagueClick, which
 * marks the reward as taken, hands it over and shows a tip. The static methods work on Preferences
 * alone and need no screen.
 */
#include "services/panels/SuperLeague.h"

#include "core/PlayerMoments.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "menus/MainMenu.h"
#include "services/RunForever.h"
#include "services/TaskSystem.h"
#include "services/panels/ShortTip.h"
#include "services/panels/SuperLeagueEntry.h"
#include "services/panels/TaskItem.h"
#include "ui/loadout/WeaponPicture.h"
#include "ui/motion/UIAnimation.h"
#include "weapons/WeaponManager.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace
{
constexpr float betweenShows = 0.1f; // seconds from one entry to the next

// The mark belongs to the level and not to the reward, so two levels with the same reward are
// taken separately.
std::string GetEntryKey(int unlockLevel)
{
    return "leagueEntry" + std::to_string(unlockLevel);
}

/// An entry of a list, made from the sleeping pattern beside it.
template <class Entry>
Entry& AddEntry(const Entry& pattern, std::size_t place)
{
    Entry& entry = Instantiate(pattern, {.parent = pattern.GetTransform().GetParent()});
    // Set while the copy still sleeps, so that the delay is there when it wakes. Places 0, 1 and 2
    // wait 0, 0.1 and 0.2 seconds.
    entry.template GetComponent<UIAnimation>().delay = betweenShows * static_cast<float>(place);
    entry.GetGameObject().SetActive(true);
    return entry;
}
} // namespace

void SuperLeague::LeagueEntry::Describe(Class<LeagueEntry>& type)
{
    type.Field("name", &LeagueEntry::name);
    type.Field("sprite", &LeagueEntry::sprite);
}

bool SuperLeague::LeagueEntry::IsCoins() const
{
    return name.find("金币") != std::string::npos;
}

void SuperLeague::Describe(Class<SuperLeague>& type)
{
#define FIELD(name) type.Field(#name, &SuperLeague::name)
    FIELD(expPopup);
    FIELD(rewardTip);
    FIELD(rewardImage);
    FIELD(rewardText);
    FIELD(rewardNumText);
    FIELD(expText);
    FIELD(expFill);
    FIELD(stars);
    FIELD(duanWeiSprites);
    FIELD(duanWeiStrings);
    FIELD(entryPrefab);
    FIELD(coinPrefab);
    FIELD(taskPrefab);
    FIELD(leagueList);
#undef FIELD
}

void SuperLeague::Awake()
{
    // Starting from the stored value keeps the popup away for experience that was earned before
    // this screen woke.
    shownExp = GetExp();
    SetUpLeagueGroup();
    SetUpTaskGroup();
}

/// He may have chosen another language since.
void SuperLeague::OnEnable()
{
    // Level 7 has i = 6, so its title is 6 / 5 = 1 and its number 6 % 5 + 1 = 2. SetUpLeagueGroup
    // leaves this text to OnEnable.
    for (std::size_t i = 0; i < superLeagueEntries.size(); ++i)
        superLeagueEntries[i]->duanWeiText->text = Texts::GetValue(duanWeiStrings.at(i / LEVELS_PER_TITLE)) +
                                                   std::to_string(i % LEVELS_PER_TITLE + 1);
}

void SuperLeague::SetUpLeagueGroup()
{
    // Places count from 0 and levels from 1. A ladder longer than the titles or the stars allow
    // makes at() throw: 12 rewards need three title sprites, and a full title needs five stars.
    for (std::size_t i = 0; i < leagueList.size(); ++i)
    {
        const LeagueEntry& reward = leagueList[i];
        const std::size_t title = i / LEVELS_PER_TITLE, grade = i % LEVELS_PER_TITLE;
        SuperLeagueEntry& entry = AddEntry(reward.IsCoins() ? *coinPrefab : *entryPrefab, i);
        entry.reward = reward.name;
        entry.unlockLevel = static_cast<int>(i) + 1;
        entry.levelText->text = std::to_string(entry.unlockLevel);
        entry.levelImage->sprite = duanWeiSprites.at(title);
        entry.rewardText->text = reward.name;
        entry.rewardImage->sprite = FindPicture(entry.unlockLevel);
        Instantiate(*stars.at(grade), {.parent = &*entry.starParent}).GetTransform().SetLocalPosition({});
        entry.GetComponent<Button>().onClick.AddListener(*this, [this, &entry] { OnLeagueClick(entry); });
        superLeagueEntries.emplace_back(entry);
    }
    // The bar leads to the next level, which the last one lacks. leagueList needs at least one
    // reward, because back() has no meaning for an empty vector.
    superLeagueEntries.back()->GetTransform().FindChild("ProgBar")->GetGameObject().SetActive(false);
}

Ref<Sprite> SuperLeague::FindPicture(int level) const
{
    // Levels start at 1, and at() throws for one beyond the ladder. A sprite set in the list goes
    // before the weapon's own picture; a name that is no weapon gets the list's sprite, which may
    // be none.
    const LeagueEntry& reward = leagueList.at(level - 1);
    const Ref<WeaponEntry> weapon = WeaponManager::GetWeaponEntryByName(reward.name);
    return weapon && !reward.sprite ? Ref<Sprite>(WeaponPicture::Find(*weapon)) : reward.sprite;
}

void PassPicture::OnEnable()
{
    const auto& league = MainMenu::instance->passPanel->GetComponent<SuperLeague>();
    // The level goes on rising past the end of the ladder, so it is capped here: with 10 rewards,
    // 3000 experience means level 21 and shows the picture of level 10.
    const int last = static_cast<int>(league.leagueList.size());
    GetComponent<Image>().sprite = league.FindPicture(std::min(SuperLeague::GetLevel(), last));
}

void SuperLeague::SetUpTaskGroup()
{
    constexpr float distance = 51; // units
    // TaskSystem::ins must exist with its tasks by now, because rows are made here and not added
    // later.
    const int count = static_cast<int>(TaskSystem::ins->tasks.size());
    for (int i = 0; i < count; ++i)
    {
        TaskItem& row = AddEntry(*taskPrefab, i);
        RectOf(row).SetAnchoredPosition({0, -distance * static_cast<float>(i)});
        row.Init(i);
    }
    // The parent grows with its rows: four tasks stand at 0, -51, -102 and -153 and need 204
    // units.
    static_cast<RectTransform*>(taskPrefab->GetTransform().GetParent())
        ->SetSize(1, distance * static_cast<float>(count));
}

void SuperLeague::Update()
{
    // With 400 experience the level has 400 % 150 = 100, so the text reads 100/150 and the bar is
    // two thirds full.
    const int experience = GetExp(), inLevel = experience % MAX_EXP;
    for (const Ref<SuperLeagueEntry>& entry : superLeagueEntries)
        entry->Show(experience);
    expText->text = "<color=#F1A232>" + std::to_string(inLevel) + "</color>/" + std::to_string(MAX_EXP);
    expFill->fillAmount = static_cast<float>(inLevel) / MAX_EXP;
    // The exchange stores the new value either way, so a gain pops up once and a drop, as after
    // wiping the preferences, passes silently.
    if (experience > std::exchange(shownExp, experience))
        expPopup->Show();
}

int SuperLeague::GetExp()
{
    return Preferences::GetInt("leagueExp");
}

void SuperLeague::AddExp(int more)
{
    Preferences::Add("leagueExp", more);
    Preferences::Save();
}

void SuperLeague::UnlockWeapon(const std::string& goodsName)
{
    Preferences::SetInt("SuperLeague" + goodsName, 1);
    Preferences::Save();
}

bool SuperLeague::IsGotReward(int unlockLevel)
{
    return Preferences::GetInt(GetEntryKey(unlockLevel)) == 1;
}

void SuperLeague::OnLeagueClick(const SuperLeagueEntry& entry)
{
    if (IsGotReward(entry.unlockLevel) || GetLevel() < entry.unlockLevel)
        return Log("已领取或者解锁");
    Log("解锁" + entry.reward);
    // Not saved on the spot: UnlockWeapon saves further down, and this mark goes with it.
    Preferences::SetInt(GetEntryKey(entry.unlockLevel), 1);
    rewardNumText->text = "X1";
    // The entry keeps just the reward's name, so a passing LeagueEntry is made to ask whether it
    // means coins.
    if (LeagueEntry{entry.reward, {}}.IsCoins()) // buys a promotion
    {
        // The amount is read from the digits at the start of the name, so "500金币" gives 500. A
        // name that starts with anything else gives 0.
        const int experience = std::atoi(entry.reward.c_str());
        RunForever::SetExperience(experience);
        rewardNumText->text = "+" + std::to_string(experience) + " " + Texts::GetValue("战斗经验");
    }
    UnlockWeapon(entry.reward);
    playerMoments.onLeagueReward.Raise();
    rewardImage->sprite = entry.rewardImage->sprite;
    rewardText->text = entry.reward;
    rewardTip->Show();
}
