#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class ActorIk;

/// Poses the soldier beside it: where his hands are, and what he looks at.
class ForceIk : public Behaviour
{
public:
    static void Describe(Class<ForceIk>& type);

    void Start() override;
    void Update() override;

    Ref<Transform> ikTargetL, ikTargetR, lookTarget;

private:
    Ref<ActorIk> ik;
};
