/*
 * Makes an object touchable through the colliders of its children and keeps track of the pointer
 * resting on it. OnStartHover and OnEndHover are called from outside; between them Update waits
 * for the timer and reports a stay once per hover.
 */
#include "campaign/room/CommandRoomClickable.h"

#include "campaign/room/ClickableManager.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Class.h"

void CommandRoomClickable::Describe(Class<CommandRoomClickable>& type)
{
    type.Field("hoverActivate", &CommandRoomClickable::hoverActivate);
    type.Field("clickableGroup", &CommandRoomClickable::clickableGroup);
}

void CommandRoomClickable::Awake()
{
    if (hoverActivate)
        hoverActivate->SetActive(false);
    colliders = GetGameObject().FindAllInChildren<Collider>(true);
    // The main camera's ray accepts only hits on this layer as clickables.
    for (const Ref<Collider>& collider : colliders)
        collider->GetGameObject().SetLayer(Layer::Clickable);
}

void CommandRoomClickable::Start()
{
    // This waits for Start because the manager sets its instance in Awake.
    ClickableManager::instance->RegisterClickable(*this);
}

void CommandRoomClickable::Update()
{
    if (!userIsHovering || hoverStayEventConsumed || !hoverStayAction.TrueDone())
        return;
    hoverStayEventConsumed = true;
    OnHoverStay();
}

void CommandRoomClickable::OnStartHover()
{
    if (hoverActivate)
        hoverActivate->SetActive(true);
    userIsHovering = true;
    // Each new hover can report a stay again, after a full run of the timer.
    hoverStayEventConsumed = false;
    hoverStayAction.Start();
}

void CommandRoomClickable::OnEndHover()
{
    if (hoverActivate)
        hoverActivate->SetActive(false);
    userIsHovering = false;
}

void CommandRoomClickable::SwitchColliders(bool areOn)
{
    for (const Ref<Collider>& collider : colliders)
        collider->SetEnabled(areOn);
}
