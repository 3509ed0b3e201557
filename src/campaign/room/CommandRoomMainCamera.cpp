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
    co_await EndOfFrame();
    if (defaultTarget)
        SetTarget(*defaultTarget);
}

void CommandRoomMainCamera::SetTarget(CommandRoomCamera& viewpoint)
{
    if (target)
        target->isActive = false;
    target = viewpoint;
    target->OnActivated();
    target->isActive = true;
    ClickableManager::instance->OnClickableGroupsChanged(target->clickableGroups);
}

void CommandRoomMainCamera::TransitionToTarget(CommandRoomCamera& viewpoint)
{
    SetTarget(viewpoint);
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
    if (!CampaignBase::instance->OnNothingRightClicked())
        GoBack();
}

bool CommandRoomMainCamera::CanInteractWithClickableGroup(int group) const
{
    return !target || std::ranges::count(target->clickableGroups, group) > 0;
}

Ref<CommandRoomClickable> CommandRoomMainCamera::FindUnderPointer()
{
    constexpr float reach = 9999;
    const auto hit = Physics::Raycast(camera->ScreenPointToRay(Input::mousePosition), reach,
                                      Layer::Clickable | Layer::Scenery); // figures hide what is behind them
    if (!hit || hit->collider->GetGameObject().GetLayer() != Layer::Clickable)
        return {};
    hoverRayPoint = hit->point;
    const Ref<CommandRoomClickable> found =
        hit->collider->GetGameObject().FindInParents<CommandRoomClickable>();
    return found && CanInteractWithClickableGroup(found->clickableGroup) ? found : nullptr;
}

void CommandRoomMainCamera::HoverOver(const Ref<CommandRoomClickable>& clickable)
{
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
    const bool isBusy =
        IsInCameraTransition() || StartBattleUi::IsOpen() || Pointers::FindAt(Input::mousePosition);
    HoverOver(isBusy || isLocked ? nullptr : FindUnderPointer());
    if (isBusy)
        return;
    const bool isRightClick = Input::GetMouseButtonDown(1);
    if (!hoverTarget)
        return isRightClick ? CancelOrGoBack() : void();
    if (Input::GetMouseButtonDown(0))
        hoverTarget->OnClick();
    else if (isRightClick)
        hoverTarget->OnRightClick();
}

float CommandRoomMainCamera::FitToScreen(float fieldOfView)
{
    constexpr float widest = 16.0f / 9, half = 0.5f / degreesPerRadian;
    const float missing = std::max(widest * Screen::size.y / Screen::size.x, 1.0f);
    return std::atan(std::tan(fieldOfView * half) * missing) / half;
}

void CommandRoomMainCamera::LateUpdate()
{
    if (!target)
        return;
    const Transform& viewpoint = target->GetTransform();
    const float share = SmoothStep(0, 1, IsInCameraTransition() ? transitionAction.Ratio() : 1);
    GetTransform().SetPositionAndRotation(Lerp(transitionOriginPosition, viewpoint.GetPosition(), share),
                                          Slerp(transitionOriginRotation, viewpoint.GetRotation(), share));
    camera->fieldOfView = Lerp(transitionOriginFov, FitToScreen(target->fieldOfView), share);
}
