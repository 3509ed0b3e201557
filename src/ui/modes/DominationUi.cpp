/*
 * Copies the state of the DominationMode on the same object to the screen after each frame's
 * updates. The row of flags and the marks on the minimap are rebuilt only when the mode's active
 * set differs from the copy kept here. Battalions, bars, arrows and countdown are written anew
 * every frame, and Move then animates what the other steps have set up.
 */
#include "ui/modes/DominationUi.h"

#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "modes/DominationMode.h"
#include "places/CapturePoint.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"
#include "ui/modes/DominationFlagEntry.h"

#include <cmath>

void DominationUi::Describe(Class<DominationUi>& type)
{
    type.Field("flagUIEntry", &DominationUi::flagUIEntry);
    type.Field("flagUIContainer", &DominationUi::flagUIContainer);
    type.Field("dominationBar", &DominationUi::dominationBar);
    type.Field("arrow", &DominationUi::arrow);
    type.Field("battalionIndicatorsBlue", &DominationUi::battalionIndicatorsBlue);
    type.Field("battalionIndicatorsRed", &DominationUi::battalionIndicatorsRed);
    type.Field("infoText", &DominationUi::infoText);
    type.Field("minimapIndicatorBlipTexture", &DominationUi::minimapIndicatorBlipTexture);
    type.Field("blipColor", &DominationUi::blipColor);
}

void DominationUi::Awake()
{
    mode = GetComponent<DominationMode>();
}

void DominationUi::LateUpdate()
{
    if (shownFlags != mode->activeFlagSet.flags)
        ShowFlags();
    ShowBattalions();
    ShowBars();
    ShowCountdown();
    Move();
}

void DominationUi::ShowFlags()
{
    // The copy comes first, as the entries and the minimap marks are both made from it, and it
    // keeps LateUpdate from rebuilding the row in the next frame.
    shownFlags = mode->activeFlagSet.flags;
    for (Transform* const entry : flagUIContainer->GetChildren())
        Destroy(entry->GetGameObject());
    for (const Ref<CapturePoint>& flag : shownFlags)
        Instantiate(*flagUIEntry, {.parent = &*flagUIContainer})
            .GetComponent<DominationFlagEntry>()
            .Initialize(*flag);
    MarkOnMinimap();
    animateFlagContainerAction.Start();
}

/// Levels without a map have none.
void DominationUi::MarkOnMinimap()
{
    if (!MinimapUi::instance || !MinimapCamera::instance)
        return;
    // Marks are kept between rounds and moved, so going from three places to five adds only two.
    while (indicatorBlips.size() < shownFlags.size())
    {
        Image& blip = MinimapUi::AddGenericBlip(minimapIndicatorBlipTexture, {}, {32, 32});
        blip.color = blipColor;
        indicatorBlips.emplace_back(blip);
    }
    for (std::size_t i = 0; i < shownFlags.size(); ++i)
    {
        const Vector3 point =
            MinimapCamera::WorldToNormalizedPosition(shownFlags[i]->GetTransform().GetPosition());
        // With both anchors on one point the mark keeps its own size and follows the map when that
        // is resized.
        RectOf(*indicatorBlips[i]).SetAnchors({point.x, point.y}, {point.x, point.y});
    }
}

void DominationUi::ShowBattalions()
{
    const auto [blue, red] = mode->remainingBattalions;
    // The blue list sets the count for both sides. The red one needs at least as many entries, or
    // at() throws. With 2 battalions left, marks 0 and 1 stay on.
    for (int i = 0; i < std::ssize(battalionIndicatorsBlue); ++i)
    {
        battalionIndicatorsBlue[i]->SetActive(i < blue);
        battalionIndicatorsRed.at(i)->SetActive(i < red);
    }
}

void DominationUi::ShowBars()
{
    const auto [blue, red] = mode->dominationRatio;
    // Blue grows from the left edge and red from the right. Ratios of 0.3 and 0.4 fill 0 to 0.3
    // and 0.6 to 1, which leaves a gap between them.
    dominationBar.at(0)->SetAnchors({0, 0}, {blue, 1});
    dominationBar.at(1)->SetAnchors({1 - red, 0}, {1, 1});
    for (const int team : {0, 1})
        arrow.at(team)->SetActive(mode->advances.at(team));
}

void DominationUi::ShowCountdown()
{
    const TimedAction& start = mode->startDominationAction;
    infoText->GetGameObject().SetActive(!start.TrueDone());
    // Rounded up, so 2.1 seconds read as 3 and the text does not reach 0 before the time is over.
    if (!start.TrueDone())
        infoText->text =
            Texts::GetValue("统治开始于 ") + std::to_string(static_cast<int>(std::ceil(start.Remaining())));
}

/// Arrows sway, marks turn, and the places of a new round come from the sides.
void DominationUi::Move()
{
    const float sway = 2 * static_cast<float>(std::sin(5 * Time::now));
    for (const Ref<GameObject>& sign : arrow)
    {
        auto& place = static_cast<RectTransform&>(sign->GetTransform());
        place.SetAnchoredPosition({sway, place.GetAnchoredPosition().y});
    }
    // Ten degrees a second, a full turn in 36 seconds. The remainder keeps the angle small however
    // long the game runs.
    for (const Ref<Image>& blip : indicatorBlips)
        blip->GetTransform().SetLocalRotation(
            Quaternion::Euler({0, 0, static_cast<float>(std::fmod(10 * Time::now, 360))}));
    if (animateFlagContainerAction.Done())
        return;
    // The margin shrinks from 0.2 to 0, so the row widens from 0.2–0.8 of its parent to its full
    // width. Only the horizontal anchors change.
    const float margin = SmoothStep(0.2f, 0, animateFlagContainerAction.Ratio());
    flagUIContainer->SetAnchors({margin, flagUIContainer->GetAnchors().min.y},
                                {1 - margin, flagUIContainer->GetAnchors().max.y});
}
