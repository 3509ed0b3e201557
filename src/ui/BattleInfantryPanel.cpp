/*
 * Shows a battalion's tickets and fades its panel. CrossfadeAlpha only notes both ends and starts
 * a timer; Update moves the alpha between them.
 */
#include "ui/BattleInfantryPanel.h"

#include "engine/scene/Class.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

void BattleInfantryPanel::Describe(Class<BattleInfantryPanel>& type)
{
    type.Field("text", &BattleInfantryPanel::text);
    type.Field("deadMark", &BattleInfantryPanel::deadMark);
}

void BattleInfantryPanel::Awake()
{
    group = GetGameObject().GetComponent<CanvasGroup>();
}

void BattleInfantryPanel::Update()
{
    group->alpha = Lerp(from, to, fadeAction.Ratio());
}

void BattleInfantryPanel::SetTicketCount(int count)
{
    text->text = std::to_string(count);
}

void BattleInfantryPanel::CrossfadeAlpha(float alpha, float duration)
{
    // Begins with the alpha shown now, so a fade that interrupts another doesn't jump.
    from = group->alpha;
    to = alpha;
    fadeAction.StartLifetime(duration);
}

void BattleInfantryPanel::Die()
{
    // Flash has to end first, or its next turn would replace this fade.
    StopRoutines();
    CrossfadeAlpha(0.5f, 0.5f);
    text->GetGameObject().SetActive(false);
    deadMark->SetActive(true);
}

Routine BattleInfantryPanel::Flash()
{
    for (bool isFaint = true;; isFaint = !isFaint)
    {
        CrossfadeAlpha(isFaint ? 0.5f : 1, 0.4f);
        co_await Seconds(0.4f);
    }
}
