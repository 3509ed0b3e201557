#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

/// Leads to the next scene after some seconds, or at the first key.
class GotoMenu : public Behaviour
{
public:
    static void Describe(Class<GotoMenu>& type);

    void Start() override;
    void Update() override;

    static bool CanSkip() { return true; }

    float duration = 10; // seconds
    Ref<GameObject> loadingIndicator;

private:
    TimedAction nextSceneAction{10};
    bool isLeaving = false;
};
