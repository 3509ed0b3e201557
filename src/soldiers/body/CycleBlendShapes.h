#pragma once

#include "engine/scene/Behaviour.h"

class BlendShapes;

/// Leads a model from one of its forms to the next, for ever.
class CycleBlendShapes : public Behaviour
{
public:
    static void Describe(Class<CycleBlendShapes>& type);

    void Awake() override;
    void Update() override;

    int nBlendShapes = 10;
    float frequency = 1; // forms a second

private:
    Ref<BlendShapes> shapes;
};
