/*
 * Draws the display of the held call button and decides which order point the player aims at. The
 * static Show and Hide switch the canvas and start the timers; LateUpdate then places the icons
 * and the selector in each frame while the canvas is enabled. Hide(true) leaves the canvas on for
 * a short flash, during which the chosen point stays as it was, and LateUpdate closes it
 * afterwards. Without an instance, Show and Hide do nothing.
 */
#include "player/orders/SquadPointUi.h"

#include "ai/squads/SquadOrderPoint.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "player/FpsActorController.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"

#include <algorithm>
#include <cmath>

void SquadPointUi::Describe(Class<SquadPointUi>& type)
{
    type.Field("pointOrderContainer", &SquadPointUi::pointOrderContainer);
    type.Field("targetOrderContainer", &SquadPointUi::targetOrderContainer);
    type.Field("selector", &SquadPointUi::selector);
    type.Field("selectorLabel", &SquadPointUi::selectorLabel);
    type.Field("pointSelector", &SquadPointUi::pointSelector);
    type.Field("targetSelector", &SquadPointUi::targetSelector);
    type.Field("openUiSound", &SquadPointUi::openUiSound);
    type.Field("orderUiSound", &SquadPointUi::orderUiSound);
    type.Field("orderQuickUiSound", &SquadPointUi::orderQuickUiSound);
    type.Field("cancelOrderUiSound", &SquadPointUi::cancelOrderUiSound);
}

void SquadPointUi::Awake()
{
    instance = *this;
    canvas = GetComponent<Canvas>();
    // selectorLabel must already be assigned when this runs, since it is used at once.
    text = selectorLabel->FindInChildren<Text>(true);
    audio = GetComponent<AudioSource>();
    canvas->SetEnabled(false);
}

/// Their icons lie on the display from then on.
void SquadPointUi::TakeNewPoints()
{
    // Points that were destroyed leave empty references behind, which are dropped here.
    std::erase_if(points, [](const Ref<SquadOrderPoint>& point) { return !point; });
    EachActive<SquadOrderPoint>([this](SquadOrderPoint& point) {
        // Lying in the container marks an icon as already taken, so no point is listed twice
        // however often this runs.
        if (!point.image || point.image->GetTransform().GetParent() == &*pointOrderContainer)
            return;
        points.emplace_back(point);
        RectTransform& icon = RectOf(*point.image);
        icon.SetParent(&*pointOrderContainer, false);
        // Both anchors in one corner keep the container's size from stretching the icon.
        icon.SetAnchors({0, 0}, {0, 0});
        icon.SetLocalScale(Vector3::one);
        icon.SetLocalRotation({});
    });
}

void SquadPointUi::Show(SquadPointOrderBaseType type)
{
    if (!instance)
        return;
    SquadPointUi& ui = *instance;
    ui.type = type;
    ui.TakeNewPoints();
    const bool isPoint = type == SquadPointOrderBaseType::PointOrder;
    ui.pointOrderContainer->GetGameObject().SetActive(isPoint);
    ui.pointSelector->SetActive(isPoint);
    ui.targetOrderContainer->GetGameObject().SetActive(!isPoint);
    ui.targetSelector->SetActive(!isPoint);
    // SquadCall::Point calls Show in each frame of a hold; without this check the sound and the
    // opening would start over each time.
    if (!ui.canvas->IsEnabled())
    {
        ui.openAction.Start();
        PlayShowUi();
        for (const Ref<SquadOrderPoint>& point : ui.points)
            if (isPoint && point && point->image)
                point->image->SetEnabled(true);
    }
    // If the last order is still flashing, its pending close is called off and the display stays.
    ui.closeWhenFlashDone = false;
    ui.flashAction.Stop();
    ui.canvas->SetEnabled(true);
}

void SquadPointUi::Hide(bool flashLastPoint)
{
    if (!instance || !IsOpen())
        return;
    SquadPointUi& ui = *instance;
    if (!flashLastPoint)
        return ui.canvas->SetEnabled(false);
    // Only the chosen icon stays for the flash; if none was chosen, all of them go.
    if (ui.type == SquadPointOrderBaseType::PointOrder)
        for (const Ref<SquadOrderPoint>& point : ui.points)
            if (point && point->image)
                point->image->SetEnabled(point == ui.aimPoint);
    ui.flashAction.Start();
    ui.closeWhenFlashDone = true;
}

bool SquadPointUi::IsOpen()
{
    // Also true during the closing flash, when the canvas is still enabled.
    return instance && instance->canvas->IsEnabled();
}

void SquadPointUi::SetDefaultText(const std::string& text)
{
    if (instance)
        instance->defaultText = text;
}

Ref<SquadOrderPoint> SquadPointUi::GetAimingAtPoint()
{
    return IsOpen() && instance->type == SquadPointOrderBaseType::PointOrder ? instance->aimPoint
                                                                             : Ref<SquadOrderPoint>();
}

Ref<Actor> SquadPointUi::GetAttackTarget()
{
    // Searches afresh instead of returning aimActor, so a tap that never opened the display finds
    // its target too.
    return FindTarget(*FpsActorController::instance->GetActiveCamera());
}

// The pointer to member lets one method serve all four sounds; one that isn't assigned stays
// silent.
void SquadPointUi::Play(Ref<AudioClip> SquadPointUi::*sound)
{
    if (instance && (*instance).*sound)
        instance->audio->PlayOneShot((*instance).*sound);
}

void SquadPointUi::LateUpdate()
{
    if (!canvas->IsEnabled())
        return;
    if (!IsFlashing() && closeWhenFlashDone)
        return canvas->SetEnabled(false);
    // A flash starts at half size and is full after a sixth of its time, as 1/6 * 3 + 0.5 = 1.
    // Opening grows from the action's ratio up to 1.
    const float scale = IsFlashing()            ? Clamp01(flashAction.Ratio() * 3 + 0.5f)
                        : openAction.TrueDone() ? 1
                                                : openAction.Ratio();
    const Camera& eye = *FpsActorController::instance->GetActiveCamera();
    TakeNewPoints();
    if (type == SquadPointOrderBaseType::PointOrder)
        ShowPoints(eye, scale);
    else
        FrameTarget(eye, scale);
}

void SquadPointUi::ShowPoints(const Camera& eye, float scale)
{
    // The choice is made anew in each frame, but must survive the flash, which shows what was
    // ordered.
    if (!IsFlashing())
        aimPoint = {};
    // Starting at the limit means that a point outside the aiming cone is never chosen, even if it
    // is the only one.
    float best = AIM_AT_DOT;
    for (const Ref<SquadOrderPoint>& point : points)
        if (point && point->image && (!IsFlashing() || point == aimPoint))
            ShowPoint(*point, eye, scale, best);
    FramePoint(scale);
}

void SquadPointUi::ShowPoint(SquadOrderPoint& point, const Camera& eye, float scale, float& best)
{
    const Vector3 place = point.GetTransform().GetPosition(), way = place - eye.GetTransform().GetPosition();
    const float distance = Length(way), middle = Dot(Normalize(way), eye.GetTransform().GetForward());
    // A point behind the camera would still be projected onto the screen, so middle must be
    // positive.
    const bool isSeen = point.IsActiveAndEnabled() && distance < point.maxIssueDistance && middle > 0;
    point.image->SetEnabled(isSeen);
    if (!isSeen)
        return;
    const Vector3 pixel = eye.WorldToScreenPoint(place);
    Transform& icon = point.image->GetTransform();
    icon.SetPosition({pixel.x, pixel.y, 0});
    // Full size up to 5 m, 0.6 from 35 m on; at 20 m it is halfway, 0.8.
    icon.SetLocalScale(Vector3::one * (Lerp(1, 0.6f, Clamp01((distance - 5) / 30)) * scale));
    if (IsFlashing() || middle <= best)
        return;
    // best is shared by all calls of one frame, so the point closest to the middle of the view
    // wins.
    best = middle;
    aimPoint = point;
}

void SquadPointUi::FramePoint(float scale)
{
    constexpr float height = 50;
    pointSelector->SetActive(static_cast<bool>(aimPoint));
    // FrameTarget stretches this same selector by its anchors, so the fixed anchors and size have
    // to be restored.
    selector->SetAnchors({0, 0}, {0, 0});
    selector->SetSizeDelta({height, height});
    selectorLabel->SetActive(true);
    if (aimPoint)
    {
        // ShowPoint has to run before this, as the frame copies the place and the scale it gave
        // the icon.
        const Transform& icon = aimPoint->image->GetTransform();
        selector->SetPosition(icon.GetPosition());
        selector->SetLocalScale(icon.GetLocalScale());
        if (!IsFlashing())
            text->text = aimPoint->ToString();
        return;
    }
    // With no point aimed at, the default text stands in the middle of the screen and tells what
    // letting go will do.
    selector->SetPosition({Screen::size.x / 2, Screen::size.y / 2, 0});
    selector->SetLocalScale(Vector3::one * scale);
    text->text = Texts::GetValue(defaultText);
}
