/*
 * Guides the player's eye between viewpoints and turns pointer input into hovers and clicks.
 * SetTarget makes a viewpoint current and hands its groups to the ClickableManager;
 * TransitionToTarget also records the eye's pose, from which LateUpdate glides to the viewpoint.
 * Update finds the clickable under the pointer with a ray and passes clicks on to it, or goes back
 * on a right click on nothing. GetKeyPlaces uses the same ray to offer only places where a
 * clickable can really be touched.
 */
#include "campaign/room/CommandRoomMainCamera.h"

#include "campaign/CampaignBase.h"
#include "campaign/room/ClickableManager.h"
#include "campaign/room/CommandRoomCamera.h"
#include "campaign/room/CommandRoomClickable.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Screen.h"

#include <algorithm>
#include <cmath>

void CommandRoomMainCamera::Describe(Class<CommandRoomMainCamera>& type)
{
    type.Field("defaultTarget", &CommandRoomMainCamera::defaultTarget);
    type.Method("GoBack", &CommandRoomMainCamera::GoBack);
}

void CommandRoomMainCamera::Awake()
{
    instance = *this;
    camera = FindComponent<Camera>();
}

void CommandRoomMainCamera::Start()
{
    StartRoutine(BeginAtDefaultTarget());
}

Routine CommandRoomMainCamera::BeginAtDefaultTarget()
{
    // Other objects get to run their Start first. A pan camera sets its panTransform there, and
    // its OnActivated needs it.
    co_await EndOfFrame();
    if (defaultTarget)
        SetTarget(*defaultTarget);
}

void CommandRoomMainCamera::SetTarget(CommandRoomCamera& viewpoint)
{
    if (target)
        target->isActive = false;
    target = viewpoint;
    // The hover target is still the thing that was just clicked, and a pan camera reads it here to
    // centre on that point.
    target->OnActivated();
    target->isActive = true;
    ClickableManager::instance->OnClickableGroupsChanged(target->clickableGroups);
}

void CommandRoomMainCamera::TransitionToTarget(CommandRoomCamera& viewpoint)
{
    SetTarget(viewpoint);
    // SetTarget doesn't move the eye, so this is where it is at present, even halfway through an
    // earlier transition.
    transitionOriginPosition = GetTransform().GetPosition();
    transitionOriginRotation = GetTransform().GetRotation();
    transitionOriginFov = camera->fieldOfView;
    transitionAction.Start();
}

void CommandRoomMainCamera::GoBack()
{
    if (target && target->backTarget)
        TransitionToTarget(*target->backTarget);
}

void CommandRoomMainCamera::CancelOrGoBack()
{
    // The campaign gets the right click first, and only if it reports no use for it does the eye
    // go back.
    if (!CampaignBase::instance->OnNothingRightClicked())
        GoBack();
}

bool CommandRoomMainCamera::CanInteractWithClickableGroup(int group) const
{
    // Before the first viewpoint is set, every group counts as reachable.
    return !target || std::ranges::count(target->clickableGroups, group) > 0;
}

/// Also says where exactly.
Ref<CommandRoomClickable> CommandRoomMainCamera::FindAt(const Vector2& pixel, Vector3* point) const
{
    constexpr float reach = 9999;
    const auto hit = Physics::Raycast(camera->ScreenPointToRay(pixel), reach,
                                      Layer::Clickable | Layer::Scenery); // figures hide what is behind them
    if (!hit || hit->collider->GetGameObject().GetLayer() != Layer::Clickable)
        return {};
    // This is written before the group is checked, so the point can change although nothing is
    // returned. When the ray hits no clickable, it keeps its old value.
    if (point)
        *point = hit->point;
    const Ref<CommandRoomClickable> found =
        hit->collider->GetGameObject().FindInParents<CommandRoomClickable>();
    return found && CanInteractWithClickableGroup(found->clickableGroup) ? found : nullptr;
}

bool CommandRoomMainCamera::IsBusy() const
{
    return IsInCameraTransition() || StartBattleUi::IsOpen();
}

std::vector<Rect> CommandRoomMainCamera::GetKeyPlaces() const
{
    std::vector<Rect> places;
    if (isLocked || IsBusy())
        return places;
    for (const Ref<CommandRoomClickable>& clickable : World::FindAll<CommandRoomClickable>())
        if (const auto place = FindPlace(*clickable))
            places.push_back(*place);
    return places;
}

/// Around a point at which it can be touched: its middle may be hidden behind a figure or a card.
std::optional<Rect> CommandRoomMainCamera::FindPlace(const CommandRoomClickable& clickable) const
{
    // These are shares of the half extents of the collider's bounds, tried on their top face. The
    // middle comes first, then points further out, up to 25 for each collider.
    constexpr float aside[]{0, -0.5f, 0.5f, -0.8f, 0.8f};
    // A screen 1080 pixels high gives squares of 60 pixels.
    const float size = Screen::size.y / 18;
    for (const Ref<Collider>& collider : clickable.GetColliders())
        for (const float z : aside)
            for (const float x : aside)
            {
                const Bounds bounds = collider->GetBounds();
                const Vector3 pixel =
                    camera->WorldToScreenPoint(bounds.center + bounds.extents * Vector3{x, 1, z});
                const Vector2 middle{pixel.x, pixel.y};
                // The point must lie in front of the camera and on the screen, with no interface
                // element over it, and the ray must find this very clickable there.
                if (pixel.z > 0 && Rect{0, 0, Screen::size.x, Screen::size.y}.Contains(middle) &&
                    !Pointers::FindAt(middle) && FindAt(middle).Find() == &clickable)
                    return Rect{middle.x - size / 2, middle.y - size / 2, size, size};
            }
    return {};
}

void CommandRoomMainCamera::HoverOver(const Ref<CommandRoomClickable>& clickable)
{
    // Calling OnStartHover again each frame would restart the stay timer, and the stay would never
    // be reported.
    if (clickable == hoverTarget)
        return;
    if (hoverTarget)
        hoverTarget->OnEndHover();
    hoverTarget = clickable;
    if (hoverTarget)
        hoverTarget->OnStartHover();
}

void CommandRoomMainCamera::Update()
{
    const bool isBusy = IsBusy() || Pointers::FindAt(Input::mousePosition);
    // Busy or locked, the hover target becomes none, so the old one still gets its OnEndHover. A
    // lock alone doesn't return early below, so a right click can still lead back.
    HoverOver(isBusy || isLocked ? nullptr : FindAt(Input::mousePosition, &hoverRayPoint));
    if (isBusy)
        return;
    const bool isRightClick = Input::GetMouseButtonDown(1);
    if (!hoverTarget)
        return isRightClick ? CancelOrGoBack() : void();
    // If both buttons go down in one frame, the left one wins.
    if (Input::GetMouseButtonDown(0))
        hoverTarget->OnClick();
    else if (isRightClick)
        hoverTarget->OnRightClick();
}

float CommandRoomMainCamera::FitToScreen(float fieldOfView)
{
    constexpr float widest = 16.0f / 9, half = 0.5f / degreesPerRadian;
    // The vertical angle grows on screens narrower than 16:9. At 1024 by 768 the factor is 4/3,
    // which turns 40 degrees into about 51.8; at 16:9 or wider the factor is 1 and the angle
    // stays.
    const float missing = std::max(widest * Screen::size.y / Screen::size.x, 1.0f);
    return std::atan(std::tan(fieldOfView * half) * missing) / half;
}

void CommandRoomMainCamera::LateUpdate()
{
    if (!target)
        return;
    const Transform& viewpoint = target->GetTransform();
    // Outside a transition the share is 1, so the eye follows the viewpoint exactly, with its
    // panning and turning. During one, the goal is read anew each frame and may move.
    const float share = SmoothStep(0, 1, IsInCameraTransition() ? transitionAction.Ratio() : 1);
    GetTransform().SetPositionAndRotation(Lerp(transitionOriginPosition, viewpoint.GetPosition(), share),
                                          Slerp(transitionOriginRotation, viewpoint.GetRotation(), share));
    camera->fieldOfView = Lerp(transitionOriginFov, FitToScreen(target->fieldOfView), share);
}
