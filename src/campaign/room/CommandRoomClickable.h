#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

class Collider;

/// Something in the command room that the pointer can touch, as long as its group is live.
class CommandRoomClickable : public Behaviour
{
public:
    static void Describe(Class<CommandRoomClickable>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    virtual void OnStartHover();
    virtual void OnEndHover();
    virtual void OnHoverStay() {}
    virtual void OnClick() {}
    virtual void OnRightClick() {}

    const std::vector<Ref<Collider>>& GetColliders() const { return colliders; }
    void ActivateColliders() { SwitchColliders(true); }
    void DeactivateColliders() { SwitchColliders(false); }

    Ref<GameObject> hoverActivate; // seen while the pointer is over it
    int clickableGroup = 0;

private:
    void SwitchColliders(bool areOn);

    std::vector<Ref<Collider>> colliders;
    TimedAction hoverStayAction{0.6f};
    bool userIsHovering = false, hoverStayEventConsumed = false;
};
