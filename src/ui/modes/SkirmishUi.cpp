/*
 * Copies the state of the SkirmishMode on the same object to the screen every frame: soldiers,
 * flags and reinforcement waves first, then the domination bar with its lock, arrows and rule. The
 * only thing it remembers itself is whether the game had started in the frame before, so that it
 * can act once on the start.
 */
#include "ui/modes/SkirmishUi.h"

#include "battle/ActorManager.h"
#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "modes/SkirmishMode.h"
#include "ui/map/MinimapUi.h"

#include <cmath>

namespace
{
void ShowMarks(const std::vector<Ref<GameObject>>& marks, int count)
{
    // The first count marks are on: 2 of 4 leaves 0 and 1. A count above the number of marks
    // lights them all.
    for (int i = 0; i < std::ssize(marks); ++i)
        marks[i]->SetActive(i < count);
}
} // namespace

void SkirmishUi::Describe(Class<SkirmishUi>& type)
{
    type.Field("blueInfantry", &SkirmishUi::blueInfantry);
    type.Field("redInfantry", &SkirmishUi::redInfantry);
    type.Field("blueFlags", &SkirmishUi::blueFlags);
    type.Field("redFlags", &SkirmishUi::redFlags);
    type.Field("info", &SkirmishUi::info);
    type.Field("padlock", &SkirmishUi::padlock);
    type.Field("rule", &SkirmishUi::rule);
    type.Field("blueArrow", &SkirmishUi::blueArrow);
    type.Field("redArrow", &SkirmishUi::redArrow);
    type.Field("arrowParent", &SkirmishUi::arrowParent);
    type.Field("blueBar", &SkirmishUi::blueBar);
    type.Field("blueReinforcements", &SkirmishUi::blueReinforcements);
    type.Field("redReinforcements", &SkirmishUi::redReinforcements);
}

void SkirmishUi::Awake()
{
    mode = GetComponent<SkirmishMode>();
}

void SkirmishUi::LateUpdate()
{
    ShowNumbers();
    ShowDomination();
    if (mode->gameStarted && !hasStarted)
        MinimapUi::SetPlayerCanSelectSpawnPoint(false); // from now on he comes back where the mode wants him
    // Must follow the check above, which looks for the one frame in which the two differ.
    hasStarted = mode->gameStarted;
}

void SkirmishUi::ShowNumbers() const
{
    blueInfantry->text = std::to_string(ActorManager::AliveActorsOnTeam(0).size());
    redInfantry->text = std::to_string(ActorManager::AliveActorsOnTeam(1).size());
    blueFlags->text = std::to_string(mode->ownedFlags[0]);
    redFlags->text = std::to_string(mode->ownedFlags[1]);
    ShowMarks(blueReinforcements, mode->reinforcementWavesRemaining[0]);
    ShowMarks(redReinforcements, mode->reinforcementWavesRemaining[1]);
}

void SkirmishUi::ShowDomination() const
{
    const bool isLocked = !mode->AllowDomination();
    // While the bar is locked neither arrow shows, and neither does if dominatingTeam is not 0 or
    // 1.
    blueArrow->SetActive(!isLocked && mode->dominatingTeam == 0);
    redArrow->SetActive(!isLocked && mode->dominatingTeam == 1);
    padlock->SetActive(isLocked);
    info->GetGameObject().SetActive(isLocked);
    // Before the start the lock's time is not shown and the text stays as it was.
    if (isLocked && mode->gameStarted)
        info->text = Texts::GetValue("解锁倒计时 ") +
                     std::to_string(static_cast<int>(std::ceil(mode->lockDominationAction.Remaining())));
    ShowRule();
    // The share of the width that is blue: 0.5 puts the border in the middle.
    blueBar->SetAnchors({0, 0}, {mode->domination, 1});
    const float sway = 0.02f * static_cast<float>(std::sin(5 * Time::now));
    // Both anchors move together, by up to 0.02 of the parent's width, so the arrows sway without
    // being stretched.
    arrowParent->SetAnchors({sway, 0}, {1 + sway, 1});
}

/// What the bar is for: when he sees it first, and when it begins to count.
void SkirmishUi::ShowRule() const
{
    constexpr float shown = 12; // seconds
    const TimedAction& lock = mode->lockDominationAction;
    const auto isNew = [](float age) { return age >= 0 && age < shown; };
    // Two windows of 12 seconds: after the lock begins and after it ends. A lock of 60 seconds
    // shows the rule from 0 to 12 and from 60 to 72. The second window relies on Remaining going
    // below zero once the time is over.
    rule->SetActive(mode->gameStarted && !mode->HasEnded() &&
                    (isNew(lock.Elapsed()) || isNew(-lock.Remaining())));
}
