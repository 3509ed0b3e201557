#pragma once

#include "engine/scene/Behaviour.h"

/// Rides with whichever camera the player looks through: it carries his ears.
class ParentToMainCamera : public Behaviour
{
public:
    void LateUpdate() override;
    void ForceDetach();
};
