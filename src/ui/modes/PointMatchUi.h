#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

#include <array>

class Image;
class PointMatch;
class Text;

/// The points of both sides, and how far each is from winning.
class PointMatchUi : public Behaviour
{
public:
    static void Describe(Class<PointMatchUi>& type);

    void Awake() override;
    void LateUpdate() override;

    Ref<Text> blueScoreText, redScoreText, blueFlagsText, redFlagsText, gameTimeText;
    Ref<Image> blueBar, redBar, intercept; // the bars have met

private:
    void ShowScore(int team, Text& number, Image& bar, int score);

    Ref<PointMatch> mode;
    std::array<int, 2> shown{};
    std::array<TimedAction, 2> pulses{TimedAction(0.5f), TimedAction(0.5f)};
};
