#pragma once

#include "engine/scene/Behaviour.h"
#include "maps/MapEntry.h"
#include "menus/TileColumns.h"

#include <deque>

class Image;
class ModInformation;
class RawImage;
class RectTransform;
class Text;

/// A tile with a map that others have made, or the player himself.
class CustomMapEntry : public Behaviour
{
public:
    static void Describe(Class<CustomMapEntry>& type);

    void LoadImageAndData();
    void Select(); // for the player's own battle
    bool IsInSight() const;

    Ref<RawImage> image;
    Ref<Text> title;
    MapEntry entry;
    Ref<ModInformation> mod;
    bool queuedLoadImageAndData = false, hasLoadedImageAndData = false;
};

/// All maps that don't come with the game: the player's own, and those of mods.
class CustomMapsBrowser : public Behaviour
{
public:
    static void Describe(Class<CustomMapsBrowser>& type);

    void Awake() override { instance = *this; }
    void OnEnable() override { SetupCustomMapEntries(); }
    void Update() override;

    void SetupCustomMapEntries();
    void AddEntry(const Ref<ModInformation>& mod, const std::string& mapFile);

    static inline Ref<CustomMapsBrowser> instance;

    Ref<CustomMapEntry> customMapEntryPrefab;
    Ref<RectTransform> contentPanel;
    Ref<GameObject> noMapsPanel;

private:
    void ClearEntries();

    std::vector<Ref<CustomMapEntry>> tiles;
    std::deque<Ref<CustomMapEntry>> dataLoadQueue; // one is loaded in each frame
    TileColumns grid;
};
