/*
 * Describes two kinds of clickables to the engine and carries out the click of the first, which
 * hands its viewpoint to the main camera.
 */
#include "campaign/room/RoomClickables.h"

#include "campaign/room/CommandRoomCamera.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "engine/scene/Class.h"

void CommandRoomClickableCameraTarget::Describe(Class<CommandRoomClickableCameraTarget>& type)
{
    type.Field("target", &CommandRoomClickableCameraTarget::target);
    type.Method("OnClick", &CommandRoomClickableCameraTarget::OnClick);
}

void CommandRoomClickableCameraTarget::OnClick()
{
    // A target must be set by now. The main camera activates it at once and then glides there.
    CommandRoomMainCamera::instance->TransitionToTarget(*target);
}

void CommandRoomClickableEvent::Describe(Class<CommandRoomClickableEvent>& type)
{
    type.Field("OnClickEvent", &CommandRoomClickableEvent::OnClickEvent);
    type.Method("OnClick", &CommandRoomClickableEvent::OnClick);
}
