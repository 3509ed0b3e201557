#pragma once

#include "core/TimedAction.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Behaviour.h"
#include "ui/KeyPlaces.h"

#include <optional>

class Camera;
class CommandRoomCamera;
class CommandRoomClickable;

/// The player's eye in the command room. It glides from one viewpoint to the next, and brings what the
/// pointer does to the things that can be touched from there.
class CommandRoomMainCamera : public Behaviour, public KeyPlaces
{
public:
    static void Describe(Class<CommandRoomMainCamera>& type);

    void Awake() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;

    void TransitionToTarget(CommandRoomCamera& viewpoint);
    void GoBack();
    void CancelOrGoBack(); // what a click on nothing with the right button means
    bool CanInteractWithClickableGroup(int group) const;
    bool IsInCameraTransition() const { return !transitionAction.TrueDone(); }
    const Ref<CommandRoomClickable>& GetHoverTarget() const { return hoverTarget; }
    const Vector3& GetHoverRayPoint() const { return hoverRayPoint; }

    std::vector<Rect> GetKeyPlaces() const override;

    static float FitToScreen(float fieldOfView); // narrow screens see as far to both sides as wide ones

    static inline Ref<CommandRoomMainCamera> instance;

    Ref<CommandRoomCamera> defaultTarget;
    Ref<Camera> camera;
    bool isLocked = false; // while something covers the room

private:
    void SetTarget(CommandRoomCamera& viewpoint);
    Routine BeginAtDefaultTarget();
    bool IsBusy() const;
    Ref<CommandRoomClickable> FindAt(const Vector2& pixel, Vector3* point = nullptr) const;
    std::optional<Rect> FindPlace(const CommandRoomClickable& clickable) const;
    void HoverOver(const Ref<CommandRoomClickable>& clickable);

    Ref<CommandRoomClickable> hoverTarget;
    Ref<CommandRoomCamera> target;
    Vector3 hoverRayPoint, transitionOriginPosition;
    Quaternion transitionOriginRotation;
    float transitionOriginFov = 40;
    TimedAction transitionAction{0.5f};
};
