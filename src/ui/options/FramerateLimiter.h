#pragma once

#include "engine/scene/Behaviour.h"

/// As long as its scene is open, no more pictures are drawn than the display shows.
class FramerateLimiter : public Behaviour
{
public:
    static void Describe(Class<FramerateLimiter>&) {}

    void Start() override;
};
