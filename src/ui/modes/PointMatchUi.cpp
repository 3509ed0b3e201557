/*
 * Copies scores, flag counts and elapsed time from the PointMatch on the same object to the screen
 * every frame. Both sides go through ShowScore, which remembers the last score of each team to
 * notice a change and start that team's pulse.
 */
#include "ui/modes/PointMatchUi.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "modes/PointMatch.h"

#include <utility>

void PointMatchUi::Describe(Class<PointMatchUi>& type)
{
    type.Field("blueScoreText", &PointMatchUi::blueScoreText);
    type.Field("redScoreText", &PointMatchUi::redScoreText);
    type.Field("blueFlagsText", &PointMatchUi::blueFlagsText);
    type.Field("redFlagsText", &PointMatchUi::redFlagsText);
    type.Field("blueBar", &PointMatchUi::blueBar);
    type.Field("redBar", &PointMatchUi::redBar);
    type.Field("intercept", &PointMatchUi::intercept);
    type.Field("gameTimeText", &PointMatchUi::gameTimeText);
}

void PointMatchUi::Awake()
{
    mode = GetComponent<PointMatch>();
}

void PointMatchUi::LateUpdate()
{
    ShowScore(0, *blueScoreText, *blueBar, mode->blueScore);
    ShowScore(1, *redScoreText, *redBar, mode->redScore);
    blueFlagsText->text = std::to_string(mode->blueFlags);
    redFlagsText->text = std::to_string(mode->redFlags);
    // The bars meet when the shares add up to the whole: 120 and 80 points of 200.
    intercept->GetGameObject().SetActive(mode->blueScore + mode->redScore >= mode->victoryPoints);
    const int passed = static_cast<int>(mode->ElapsedTime());
    gameTimeText->text = std::to_string(passed / 60) + " : " + std::to_string(passed % 60);
}

/// It swells when it grows.
void PointMatchUi::ShowScore(int team, Text& number, Image& bar, int score)
{
    TimedAction& pulse = pulses.at(team);
    // Stores the new score and compares the old one. Both start at 0, so an opening score of 0
    // gives no pulse.
    if (std::exchange(shown.at(team), score) != score)
        pulse.Start();
    // Jumps to 1.3 and shrinks evenly to 1; halfway it is 1.15.
    const float scale = pulse.TrueDone() ? 1 : 1 + 0.3f * (1 - pulse.Ratio());
    if (Transform& place = number.GetTransform(); place.GetLocalScale().x != scale)
        place.SetLocalScale({scale, scale, 1});
    number.text = std::to_string(score);
    // 50 points of 200 fill a quarter, so victoryPoints must not be 0.
    bar.fillAmount = static_cast<float>(score) / static_cast<float>(mode->victoryPoints);
}
