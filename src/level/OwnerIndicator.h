#pragma once

#include "engine/scene/Behaviour.h"

class MeshRenderer;

/// Shows on a vehicle whose driver sits in it.
class OwnerIndicator : public Behaviour
{
public:
    static void Describe(Class<OwnerIndicator>& type);

    void Start() override;
    void SetOwner(int team); // -1: nobody

    Ref<MeshRenderer> renderer;
};
