/*
 * Declares the panel for one battalion, whose owner sets its count and state and says when
 * flashing starts and stops.
 */
#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class Graphic;
class Text;

/// One battalion in the battle's display.
class BattleInfantryPanel : public Behaviour
{
public:
    static constexpr float INACTIVE_ALPHA = 0.25f, FLASHING_ALPHA = 0.5f, FLASHING_CROSSFADE_DURATION = 0.3f;

    static void Describe(Class<BattleInfantryPanel>& type);

    void SetTicketCount(int count);
    void SetActive(bool active);
    void CrossfadeAlpha(float targetAlpha, float duration); // in real time
    void Die();
    // Each call starts another Flash, so call StopFlashing before starting again.
    void StartFlashing();
    void StopFlashing();

    Ref<Graphic> icon;
    Ref<Text> label;
    Ref<GameObject> deadObject;

private:
    Routine Flash();
};
