#pragma once

#include "engine/scene/Behaviour.h"

/// Keeps its rectangle, which fills its parent, out of the notches at the screen's sides. Both sides give way
/// alike, so that the middle stays the middle.
class SafeArea : public Behaviour
{
public:
    void LateUpdate() override;
};
