#pragma once

#include "engine/scene/Behaviour.h"

class Dropdown;

/// How many pixels the window has.
class OptionResolution : public Behaviour
{
public:
    void Start() override;
    void Load();
    void Save();
    void Apply() const;
    static void ApplyStored(); // a window that nobody has chosen stays as it is

    std::vector<std::string> options; // "1920 x 1080"
    std::vector<std::pair<int, int>> resolutions;
    bool valueChanged = false;
    Ref<Dropdown> uiElement;

private:
    void Add(int width, int height);
};
