#pragma once

#include "engine/math/Quaternion.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

/// A viewpoint of the command room: how the player sees it from there, and what he can touch.
class CommandRoomCamera : public Behaviour
{
public:
    static void Describe(Class<CommandRoomCamera>& type);

    void Awake() override;
    void Update() override;

    virtual void UpdateTransform() {} // while it is the player's
    virtual void OnActivated() {}

    float fieldOfView = 40; // degrees
    bool isActive = false;
    Ref<CommandRoomCamera> backTarget; // perhaps none
    std::vector<int> clickableGroups;

protected:
    Vector3 originLocalPosition;
    Quaternion originLocalRotation;
};

/// Glides over a plane when the pointer pushes against the edge of the screen.
class CommandRoomPanCamera : public CommandRoomCamera
{
public:
    static constexpr float EDGE_PAN_SIZE = 10; // pixels

    static void Describe(Class<CommandRoomPanCamera>& type);

    void Start() override;
    void UpdateTransform() override;
    void OnActivated() override;

    float maxPanHorizontal = 2, maxPanVertical = 2, panSpeed = 1; // metres, and metres per second
    Ref<Transform> panTransform;                                  // none: its own

private:
    Vector3 panOrigin;
    Vector2 panOffset;
};

/// Turns a little towards the pointer.
class CommandRoomSwivelCamera : public CommandRoomCamera
{
public:
    static void Describe(Class<CommandRoomSwivelCamera>& type);

    void UpdateTransform() override;

    float turnHorizontal = 40, turnVertical = 20; // degrees to either side
};
