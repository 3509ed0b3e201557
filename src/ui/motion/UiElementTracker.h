#pragma once

#include "engine/scene/Behaviour.h"

/// Keeps a widget where something in the scene is seen. Its canvas has pixels for units.
class UiElementTracker : public Behaviour
{
public:
    static void Describe(Class<UiElementTracker>& type);

    void LateUpdate() override;

    Ref<Transform> target;
    Ref<GameObject> activateWhenInFrontOfCamera; // or none
};
