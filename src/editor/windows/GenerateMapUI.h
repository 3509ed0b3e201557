#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"

class Button;
class DropdownWithText;
class Toggle;

/// Makes a new map, as large as one likes and in one of several landscapes.
class GenerateMapUI : public Behaviour
{
public:
    static void Describe(Class<GenerateMapUI>& type);

    void Start() override;

    Event<> onCancel;
    Ref<DropdownWithText> dropdownBiomes;
    Ref<Toggle> toggleSmall, toggleMedium, toggleLarge;
    Ref<Button> buttonOK, buttonCancel;

private:
    int GetSize() const; // metres a side
    Routine Generate();

    bool isBusy = false;
};
