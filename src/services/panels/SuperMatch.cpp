/*
 * Shows ten steps of match experience with a reward for each and hands the rewards out. Awake
 * fills in names, pictures and buttons; Update then reads the experience and the stored marks and
 * sets locks and buttons anew. OnClickGetReward stores a mark, which the next Update turns into
 * the look of a taken reward. The slots, the rewards and experienceNeeded share one index.
 */
#include "services/panels/SuperMatch.h"

#include "engine/files/Preferences.h"
#include "engine/math/Maths.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "services/RunForever.h"
#include "ui/loadout/WeaponPicture.h"
#include "weapons/WeaponManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>

namespace
{
// Must stay in rising order for the search in Update. The first step needs 1, so a player without
// experience has nothing to take yet.
constexpr int experienceNeeded[]{1, 150, 300, 450, 600, 750, 900, 1050, 1200, 1350}; // for each level

/// The places of a reward's and a level's parts among their children.
enum Part
{
    Picture = 0,
    TakenVeil = 1,
    TakenMark = 2,
    Name = 3,
    Take = 4,
    Closed = 5,
    // Has the same number as TakenVeil, but it counts among the children of a level and not of a
    // reward.
    LevelLock = 1
};

GameObject& PartOf(const GameObject& object, Part part)
{
    // Goes by position alone: moving a child in the scene makes this pick the wrong part, and at()
    // throws if there are too few.
    return object.GetTransform().GetChildren().at(part)->GetGameObject();
}

std::string GetMark(int index)
{
    // These keys are stored with the player, so another spelling would make taken rewards
    // available again.
    return "MatchLevleReward" + std::to_string(index);
}
} // namespace

void SuperMatch::Reward::Describe(Class<Reward>& type)
{
    type.Field("name", &Reward::name);
    type.Field("experience", &Reward::experience);
}

void SuperMatch::Describe(Class<SuperMatch>& type)
{
    type.Field("m_levels", &SuperMatch::m_levels);
    type.Field("m_rewards", &SuperMatch::m_rewards);
    type.Field("rewards", &SuperMatch::rewards);
    type.Field("m_jindutiao", &SuperMatch::m_jindutiao);
    type.Field("progress", &SuperMatch::progress);
}

void SuperMatch::Awake()
{
    for (int i = 0; i < static_cast<int>(m_rewards.size()); ++i)
    {
        const GameObject& slot = *m_rewards[i];
        // There must be a reward for each slot, or at() throws. The index [i] in the next line
        // relies on this check.
        PartOf(slot, Name).GetComponent<Text>().text = rewards.at(i).name;
        if (const Ref<WeaponEntry> weapon = WeaponManager::GetWeaponEntryByName(rewards[i].name))
            PartOf(slot, Picture).GetComponent<Image>().sprite = WeaponPicture::Find(*weapon);
        PartOf(slot, Take).GetComponent<Button>().onClick.AddListener(*this, [this, i] {
            OnClickGetReward(i);
        });
    }
}

void SuperMatch::Update()
{
    const int experience = RunForever::GetMatchExp();
    m_jindutiao->fillAmount =
        Clamp01(static_cast<float>(experience) / static_cast<float>(*std::rbegin(experienceNeeded)));
    // Finds the first step above the experience: 150 gives 150/300. From 1350 on there is none,
    // and next[-1] keeps the last step, as in 1400/1350.
    const int* const next = std::ranges::upper_bound(experienceNeeded, experience);
    progress->text = fmt::format("{}/{}", experience, next == std::end(experienceNeeded) ? next[-1] : *next);
    for (int i = 0; i < static_cast<int>(m_rewards.size()); ++i)
    {
        // A plain array without a check of its bounds, so m_rewards may hold ten slots at most.
        const bool isReached = experience >= experienceNeeded[i];
        PartOf(*m_levels.at(i), LevelLock).SetActive(!isReached);
        ShowReward(i, isReached);
    }
}

void SuperMatch::ShowReward(int index, bool isReached) const
{
    const GameObject& slot = *m_rewards[index];
    // The mark counts by being there; its value is not looked at.
    const bool isTaken = Preferences::Has(GetMark(index));
    PartOf(slot, TakenVeil).SetActive(isTaken);
    PartOf(slot, TakenMark).SetActive(isTaken);
    PartOf(slot, Take).SetActive(!isTaken && isReached);
    PartOf(slot, Closed).SetActive(!isTaken && !isReached);
}

void SuperMatch::OnClickGetReward(int index)
{
    // Asked again here, so a reward is given once even if a click arrives before Update has hidden
    // the button.
    if (Preferences::Has(GetMark(index)) || RunForever::GetMatchExp() < experienceNeeded[index])
        return;
    Preferences::SetText(GetMark(index), GetMark(index));
    const Reward& reward = rewards.at(index);
    // Any experience above 0 decides the kind of reward; the name is then just a caption. With 0
    // the name must be that of the weapon.
    if (reward.experience > 0)
        RunForever::SetExperience(reward.experience);
    else
        RunForever::SetMatchWeapon(reward.name);
}

void SuperMatch::Pay()
{
    RunForever::SetMatchExp(EXPERIENCE);
}
