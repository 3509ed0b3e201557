/*
 * Declares a panel whose fade lives in from, to and fadeAction, which CrossfadeAlpha sets and
 * Update reads.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class CanvasGroup;
class Text;

/// One battalion in the battle's display.
class BattleInfantryPanel : public Behaviour
{
public:
    static void Describe(Class<BattleInfantryPanel>& type);

    void Awake() override;
    void Update() override;

    void SetTicketCount(int count);
    void CrossfadeAlpha(float alpha, float duration);
    void Die();
    Routine Flash(); // until it is stopped

    Ref<Text> text;
    Ref<GameObject> deadMark;

private:
    Ref<CanvasGroup> group;
    // Equal at first, so the panel stays opaque until a fade is started.
    float from = 1, to = 1;
    TimedAction fadeAction{0};
};
