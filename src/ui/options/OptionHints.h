#pragma once

#include "engine/scene/Behaviour.h"

class Dropdown;
class Graphic;
class Slider;
class Text;

/// Writes beside a slider what it stands at.
class SliderLabel : public Behaviour
{
public:
    static void Describe(Class<SliderLabel>& type);

    void Update() override;
    std::string GetLabel(float value) const;

    Ref<Slider> slider;
    Ref<Text> text;
    std::string prefix;
    int decimalMultiplier = 1; // 10: one place after the point
};

/// A text below a list, seen while one of its entries is chosen.
class DropdownExplanation : public Behaviour
{
public:
    static void Describe(Class<DropdownExplanation>& type);

    void Awake() override;

    int item = 0;

private:
    Ref<Dropdown> dropdown;
};

/// The same for a graphic anywhere.
class VisibleOnDropdownValue : public Behaviour
{
public:
    static void Describe(Class<VisibleOnDropdownValue>& type);

    void Awake() override;
    void Update() override;

    Ref<Dropdown> dropdown;
    int value = 0;

private:
    Ref<Graphic> graphic;
};

/// How many pictures a second the display shows.
class RefreshRateText : public Behaviour
{
public:
    static void Describe(Class<RefreshRateText>&) {}

    void Awake() override;
};

/// Where the player's own names for soldiers lie.
class BotNamesText : public Behaviour
{
public:
    static void Describe(Class<BotNamesText>&) {}

    void Awake() override;
};
