/*
 * Runs each validation rule and lists those that don't hold, with the action that leads to their
 * details. The check takes its widgets as arguments, so other windows can show it too.
 */
#include "editor/level/SanityCheckUI.h"

#include "editor/level/ValidationRule.h"
#include "editor/widgets/Lists.h"
#include "engine/scene/Class.h"
#include "engine/ui/Text.h"

void SanityCheckUI::Describe(Class<SanityCheckUI>& type)
{
    type.Field("textProblemCounter", &SanityCheckUI::textProblemCounter);
    type.Field("listViewProblems", &SanityCheckUI::listViewProblems);
}

void SanityCheckUI::OnShow()
{
    IsLevelValid(*textProblemCounter, *listViewProblems);
}

bool SanityCheckUI::IsLevelValid(Text& counter, ListView& problems)
{
    problems.Clear();
    for (const ValidationRule& rule : ValidationRule::FindAll())
        if (!rule.holds())
            problems.Add(rule.message, rule.openDetails);
    // The list itself is the tally, so it must have been cleared before the rules ran.
    const bool isValid = problems.Count() == 0;
    problems.GetGameObject().SetActive(!isValid);
    counter.text = isValid ? "No problems found!" : "Please fix the following problems:";
    return isValid;
}
