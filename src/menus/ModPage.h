#pragma once

#include "engine/scene/Behaviour.h"

class Button;
class Image;
class ModInformation;
class RawImage;
class RectTransform;
class Text;
struct Color;

/// One mod in the list, with the switch for it.
class ModPanel : public Behaviour
{
public:
    static void Describe(Class<ModPanel>& type);

    void Update() override;
    void SetMod(ModInformation& shown);
    void ShowState() const;
    void ShowLoading(bool isLoading) const;
    void OnClickToggleEnabled();

    Ref<Text> title, description, disableText;
    Ref<RawImage> image;
    Ref<Button> disableButton, workshopLinkButton;
    Ref<GameObject> spinner;
    Ref<ModInformation> mod;

private:
    void ShowError(const std::string& message) const;
    void PaintSwitch(const Color& shade) const;

    bool hasLookedForIcon = false;
};

/// The page with all mods that are installed.
class ModPage : public Behaviour
{
public:
    static constexpr float PANEL_SPACING = 180; // units

    static void Describe(Class<ModPage>& type);

    void Awake() override;
    void OnEnable() override;
    void ReloadPanels();
    void OfferReload() const; // if another set of mods takes part than the one that is switched on
    void ReloadModContentButtonPressed();

    Ref<ModPanel> modPanelPrefab;
    Ref<RectTransform> panelContainer;
    Ref<GameObject> reloadModContentButton;
    Ref<Text> whereToPutThem; // shown while there are none

private:
    void AddPanelForMod(ModInformation& mod);

    std::vector<Ref<ModPanel>> panels;
    float containerHeight = 0;
};
