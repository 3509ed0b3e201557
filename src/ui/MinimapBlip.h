/*
 * Shows or hides a mark's image in every LateUpdate by asking the virtual IsVisible. The defaults
 * keep it hidden, so a subclass must override that to be seen.
 */
#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/RawImage.h"

/// A mark on the small map that follows something.
class MinimapBlip : public Behaviour
{
public:
    void Awake() override { image = GetComponent<RawImage>(); }
    void LateUpdate() override { image->SetEnabled(IsVisible()); }

    virtual Vector3 GetWorldPosition() const { return {}; }
    virtual float GetYAngle() const { return 0; }
    virtual bool IsVisible() const { return false; }

    Ref<RawImage> image;
    bool updateTransformWhenInvisible = false;
};
