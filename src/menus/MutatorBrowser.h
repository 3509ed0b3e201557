#pragma once

#include "engine/scene/Behaviour.h"
#include "menus/TileColumns.h"

class Button;
class MutatorEntry;
class RawImage;
class RectTransform;
class Text;
class Toggle;

/// A tile with a change to the rules, and the switch for it.
class MutatorEntryPanel : public Behaviour
{
public:
    static void Describe(Class<MutatorEntryPanel>& type);

    void OnEnable() override;
    void SetMutator(MutatorEntry& entry);

    Ref<Text> title, description;
    Ref<RawImage> image;
    Ref<Toggle> toggle;
    Ref<Button> configButton; // only if there is something to set

private:
    Ref<MutatorEntry> mutator;
};

/// The page with all changes to the rules that are there.
class MutatorBrowser : public Behaviour
{
public:
    static void Describe(Class<MutatorBrowser>& type);

    void Awake() override { instance = *this; }
    void OnEnable() override;
    static void OpenMutatorConfig(MutatorEntry& mutator);

    static inline Ref<MutatorBrowser> instance;

    Ref<MutatorEntryPanel> uiEntryPrefab;
    Ref<RectTransform> contentPanel;

private:
    void SetupEntries();

    TileColumns grid;
    std::vector<Ref<MutatorEntryPanel>> tiles;
    unsigned shownVersion = -1; // of the mods
};
