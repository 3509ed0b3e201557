#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"
#include "level/MaterialTarget.h"

/// Shifts the texture of a material: tracks, conveyors, flowing water.
class UvOffset : public Behaviour
{
public:
    static void Describe(Class<UvOffset>& type);

    void Awake() override;
    void IncrementOffset(const Vector2& increment);
    void SetOffset(const Vector2& offset);

    MaterialTarget targetMaterial;
    Ref<Material> material;
};

/// Shifts it all the time.
class UvAutoScroll : public UvOffset
{
public:
    static void Describe(Class<UvAutoScroll>& type);

    void Update() override;

    Vector2 speed; // textures per second
};
