#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class Material;
class Text;

/// Writes how far away is what it looks at.
class Rangefinder : public Behaviour
{
public:
    static void Describe(Class<Rangefinder>& type);

    void Awake() override;
    void Update() override;

    Ref<Text> rangeText;
    std::string noReadingText = "-";
    float maxDistance = 1000; // metres
    float samplesPerSecond = 2;

private:
    void Sample();

    TimedAction sampleAction{1};
};

/// A coloured mark that fades away after a moment.
class BinocsAlert : public Behaviour
{
public:
    static void Describe(Class<BinocsAlert>& type);

    void Start() override;
    void Update() override;

    Color color;

private:
    TimedAction lifetime{1.3f};
    Ref<Material> material;
};
