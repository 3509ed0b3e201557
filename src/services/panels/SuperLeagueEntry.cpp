/*
 * Draws one step of the league's ladder from the player's total experience. Show fills the bar and
 * works out the stage from the level and the stored mark, and ChangeStage switches the parts to
 * match. Nothing is remembered between calls, so Show may be called as often as wanted.
 */
#include "services/panels/SuperLeagueEntry.h"

#include "engine/math/Maths.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/panels/ChangePic.h"
#include "services/panels/SuperLeague.h"

void SuperLeagueEntry::Describe(Class<SuperLeagueEntry>& type)
{
#define FIELD(name) type.Field(#name, &SuperLeagueEntry::name)
    FIELD(starParent);
    FIELD(levelImage);
    FIELD(rewardImage);
    FIELD(activeImage);
    FIELD(progImage);
    FIELD(duanWeiText);
    FIELD(levelText);
    FIELD(rewardText);
    FIELD(gotMask);
    FIELD(getButton);
    FIELD(bgs);
#undef FIELD
}

void SuperLeagueEntry::Show(int experience)
{
    const int level = experience / SuperLeague::MAX_EXP + 1;
    // At 400 experience the entry of level 3 shows (400 - 300) / 150, two thirds. Lower levels
    // would pass 1 and higher ones fall below 0, hence the clamp.
    progImage->fillAmount = Clamp01(
        static_cast<float>(experience - (unlockLevel - 1) * SuperLeague::MAX_EXP) / SuperLeague::MAX_EXP);
    // The level is asked first, so a level out of reach stays locked even if its reward is marked
    // as taken.
    ChangeStage(level < unlockLevel                     ? Locked
                : SuperLeague::IsGotReward(unlockLevel) ? Taken
                                                        : Unlocked,
                level + 1 == unlockLevel);
}

void SuperLeagueEntry::ChangeStage(Stage stage, bool isNext) const
{
    const std::size_t background = stage != Locked ? 2 : isNext ? 1 : 0;
    for (std::size_t i = 0; i < bgs.size(); ++i)
        bgs[i]->SetActive(i == background);
    FindColor(stage == Unlocked ? "ink" : "paper", rewardText->color);
    activeImage->SetEnabled(stage != Locked);
    rewardImage->GetComponent<ChangePic>().SetEnabled(stage == Locked);
    gotMask->SetActive(stage == Taken);
    getButton->SetActive(stage == Unlocked);
}
