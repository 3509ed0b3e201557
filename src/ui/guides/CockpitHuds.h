#pragma once

#include "engine/scene/Behaviour.h"

class Helicopter;
class Plane;
class Text;

/// What a pilot reads: speed, height, and lamps for what is out, on or ready.
class PlaneHud : public Behaviour
{
public:
    /// Shows one of two pictures.
    struct Indicator
    {
        static void Describe(Class<Indicator>& type);
        void Show(bool isReady) const;

        Ref<GameObject> ready, waiting;
    };

    static void Describe(Class<PlaneHud>& type);

    void Update() override;

    Ref<Plane> plane;
    Indicator gearIndicator, airbrakeIndicator, countermeasureIndicator;
    Ref<Text> speedLabel, altitudeLabel;
};

/// The same for helicopters, which also climb and hover.
class HelicopterHud : public Behaviour
{
public:
    static void Describe(Class<HelicopterHud>& type);

    void Update() override;

    Ref<Helicopter> helicopter;
    PlaneHud::Indicator autoHover, countermeasureIndicator;
    Ref<Text> horizontalSpeedText, verticalSpeedText, altitudeText;
};
