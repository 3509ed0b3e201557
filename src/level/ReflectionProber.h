#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class ReflectionProbe;

/// What glass reflects in a level, to the naked eye and through goggles. One of the two holds everywhere.
class ReflectionProber : public Behaviour
{
public:
    static void Describe(Class<ReflectionProber>& type);

    void Awake() override { instance = *this; }

    void SetupProbes(); // looks around before the frame ends
    void SwitchToNightVision() { Switch(true); }
    void Reset() { Switch(false); }

    static inline Ref<ReflectionProber> instance;

    Ref<ReflectionProbe> normalProbe, nightVisionProbe;
    Vector3 enabledBounds{9999999, 9999999, 9999999}, disabledBounds;

private:
    Routine RenderProbes();
    void Switch(bool hasGoggles);
};
