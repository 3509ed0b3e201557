#pragma once

#include "engine/scene/Behaviour.h"

class Mesh;

/// Shows how far the capture point above it reaches: a low curtain around it that fades upwards.
class CaptureRange : public Behaviour
{
public:
    void Start() override;
    void OnDestroy() override;

private:
    Ref<Mesh> curtain;
};
