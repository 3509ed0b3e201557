#pragma once

#include "engine/scene/Behaviour.h"

class Button;
class GenerateMapUI;
class LoadMapUI;

/// The first window of the map editor: what shall be edited?
class GenerateOrLoadUI : public Behaviour
{
public:
    static void Describe(Class<GenerateOrLoadUI>& type);

    void Awake() override;

    Ref<GenerateMapUI> generateDialog;
    Ref<LoadMapUI> loadDialog;
    Ref<Button> buttonLoad, buttonGenerate, buttonExit;
};
