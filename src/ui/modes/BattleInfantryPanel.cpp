/*
 * Shows one battalion's icon and ticket count, and dims, flashes or replaces them as its state
 * changes. All fading goes through CrossfadeAlpha, so icon and label stay in step.
 */
#include "ui/modes/BattleInfantryPanel.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"

void BattleInfantryPanel::Describe(Class<BattleInfantryPanel>& type)
{
    type.Field("icon", &BattleInfantryPanel::icon);
    type.Field("label", &BattleInfantryPanel::label);
    type.Field("deadObject", &BattleInfantryPanel::deadObject);
}

void BattleInfantryPanel::SetTicketCount(int count)
{
    label->text = std::to_string(count);
}

void BattleInfantryPanel::SetActive(bool active)
{
    // Lights up over half a second but dims at once.
    active ? CrossfadeAlpha(1, 0.5f) : CrossfadeAlpha(INACTIVE_ALPHA, 0);
}

void BattleInfantryPanel::CrossfadeAlpha(float targetAlpha, float duration)
{
    icon->CrossFadeAlpha(targetAlpha, duration, true);
    label->CrossFadeAlpha(targetAlpha, duration, true);
}

void BattleInfantryPanel::Die()
{
    icon->SetEnabled(false);
    label->SetEnabled(false);
    deadObject->SetActive(true);
    StopFlashing();
}

void BattleInfantryPanel::StartFlashing()
{
    StartRoutine(Flash());
}

void BattleInfantryPanel::StopFlashing()
{
    // Flash never ends by itself and may be stopped while faint, hence the fade back to full.
    StopRoutines();
    CrossfadeAlpha(1, 0.3f);
}

Routine BattleInfantryPanel::Flash()
{
    // The faint wait equals the crossfade, so brightening starts when the low point is reached; a
    // cycle takes 1.6 seconds.
    constexpr float faint = 0.3f, bright = 1.3f; // seconds
    for (;;)
    {
        CrossfadeAlpha(FLASHING_ALPHA, FLASHING_CROSSFADE_DURATION);
        co_await RealSeconds(faint);
        CrossfadeAlpha(1, FLASHING_CROSSFADE_DURATION);
        co_await RealSeconds(bright);
    }
}
