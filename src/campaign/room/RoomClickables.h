/*
 * Gives clickables two reactions to a click, a change of viewpoint and a raised event, while
 * hovering and colliders are left to the base class.
 */
#pragma once

#include "campaign/room/CommandRoomClickable.h"
#include "engine/scene/Event.h"

class CommandRoomCamera;

/// Leads the eye to another viewpoint.
class CommandRoomClickableCameraTarget : public CommandRoomClickable
{
public:
    static void Describe(Class<CommandRoomClickableCameraTarget>& type);

    void OnClick() override;

    Ref<CommandRoomCamera> target;
};

/// Does whatever its template says.
class CommandRoomClickableEvent : public CommandRoomClickable
{
public:
    static void Describe(Class<CommandRoomClickableEvent>& type);

    // Listeners of the event decide what happens.
    void OnClick() override { OnClickEvent.Raise(); }

    Event<> OnClickEvent;
};
