#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/Graphic.h"

/// A mark on the small map that follows something.
class MinimapBlip : public Behaviour
{
public:
    static constexpr float CLAMP_PERCENTAGE = 0.03f; // how near to the map's edge it goes

    void Awake() override { image = GetComponent<Graphic>(); }
    void LateUpdate() override;

    virtual Vector3 GetWorldPosition() const { return {}; }
    virtual float GetYAngle() const { return 0; }
    virtual bool IsVisible() const { return false; }

    Ref<Graphic> image;
    bool updateTransformWhenInvisible = false;
};
