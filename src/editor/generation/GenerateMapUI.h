#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"
#include "maps/AssetTable.h"

#include <vector>

class BiomeContainer;
class Button;
class Camera;
class DropdownWithText;
class ProgressUI;
class Toggle;

/// Makes new land, as often as one likes, shows it from all sides, and opens it in the editor.
class GenerateMapUI : public Behaviour
{
public:
    static void Describe(Class<GenerateMapUI>& type);

    void Awake() override;
    void Update() override;

    void Show();
    void Hide();

    Event<> onCancel;
    Ref<GameObject> window, busyIndicator, placeholder;
    std::vector<Ref<GameObject>> scenery; // stands where the land will be
    Ref<Camera> eye;                      // that sees it
    Ref<BiomeContainer> biomeContainer;
    Ref<DropdownWithText> dropdownBiomes;
    Ref<Toggle> toggleSmall, toggleMedium, toggleLarge;
    Ref<Button> buttonGenerate, buttonOK, buttonCancel;
    Ref<ProgressUI> progressWindow;

private:
    int GetTerrainSize() const; // metres a side
    void BeginGenerating();
    Routine Generate();
    Routine MakeLand();
    void OpenEditor();
    Routine LoadEditor();
    void LookAround() const;

    std::vector<BiomeAsset> biomes; // that are offered
    bool isBusy = false, isTerrainGenerated = false, openEditorWhenDone = false, wasSeen = false;
};
