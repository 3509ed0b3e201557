#pragma once

#include "engine/scene/Behaviour.h"

class RectTransform;
class SkirmishMode;
class Text;

/// Who is left of both sides, what they hold, and whose end of the bar is near.
class SkirmishUi : public Behaviour
{
public:
    static void Describe(Class<SkirmishUi>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<Text> blueInfantry, redInfantry, blueFlags, redFlags, info;
    Ref<GameObject> blueArrow, redArrow, padlock, rule;
    Ref<RectTransform> arrowParent, blueBar;
    std::vector<Ref<GameObject>> blueReinforcements, redReinforcements;

private:
    void ShowNumbers() const;
    void ShowDomination() const;
    void ShowRule() const;

    Ref<SkirmishMode> mode;
    bool hasStarted = false;
};
