#pragma once

#include "engine/scene/Behaviour.h"

/// Brings a body back whose place is no number any more, with all of its parts.
class RigidbodyFailsafe : public Behaviour
{
public:
    using Behaviour::Describe;

    void FixedUpdate() override;

private:
    void Rescue();
};
