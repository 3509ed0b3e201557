/*
 * Fills a menu page with a tile for each map file found, first the loose ones, then those of
 * active mods, and rebuilds the list whenever the page is enabled. A new tile has just a name.
 * Update queues the tiles that come into sight and takes one from the queue each frame, which
 * spreads the reading of pictures and data over time. Choosing a tile loads what it still lacks
 * and passes its entry on to the instant action page.
 */
#include "menus/CustomMapsBrowser.h"

#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Texture.h"
#include "maps/MapDescriptor.h"
#include "menus/InstantActionMaps.h"
#include "menus/MainMenu.h"
#include "mods/FolderModContent.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"

#include <algorithm>
#include <filesystem>

void CustomMapEntry::Describe(Class<CustomMapEntry>& type)
{
    type.Field("image", &CustomMapEntry::image);
    type.Field("title", &CustomMapEntry::title);
    type.Method("Select", &CustomMapEntry::Select);
}

bool CustomMapEntry::IsInSight() const
{
    // Only the horizontal place counts. A tile 200 wide is out of sight at x -200 and in sight at
    // -199, until its left edge reaches the screen's width.
    const Rect place = RectOf(*this).GetBounds();
    return place.x > -place.width && place.x < Screen::size.x;
}

/// Beside a map may lie a picture of it, and what suits it.
void CustomMapEntry::LoadImageAndData()
try
{
    // Set before the work, so a picture or data file that fails is logged once and not tried
    // again. What was loaded before the failure stays.
    hasLoadedImageAndData = entry.hasLoadedMetaData = true;
    entry.image = image->texture;
    // The suffix is added to the whole file name, so "a.x" looks for "a.x.png". A picture beside
    // the map wins over the mod's icon; with neither, the tile's own texture stays.
    if (const std::string picture = entry.sceneName + ".png"; std::filesystem::exists(picture))
        entry.image = image->texture = Texture::Load(picture);
    else if (const Ref<Texture> icon = mod ? mod->FindIcon() : Ref<Texture>())
        entry.image = image->texture = icon;
    // 50 is used when the file doesn't name a number. Without a file the entry keeps the value it
    // has.
    if (const std::string data = entry.sceneName + ".json"; std::filesystem::exists(data))
        entry.suggestedBots = ParseJson(ReadText(data), data).value("suggestedBots", 50);
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
}

void CustomMapEntry::Select()
{
    // The player may choose a tile before its turn in the queue, and the entry passed on below
    // needs its picture and bots.
    if (!hasLoadedImageAndData)
        LoadImageAndData();
    InstantActionMaps::SelectedCustomMapEntry(entry);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_INSTANT_ACTION);
}

void CustomMapsBrowser::Describe(Class<CustomMapsBrowser>& type)
{
    type.Field("customMapEntryPrefab", &CustomMapsBrowser::customMapEntryPrefab);
    type.Field("contentPanel", &CustomMapsBrowser::contentPanel);
    type.Field("noMapsPanel", &CustomMapsBrowser::noMapsPanel);
}

void CustomMapsBrowser::SetupCustomMapEntries()
{
    ClearEntries();
    for (const std::string& file : MapDescriptor::FindMapDescriptorsFast(false))
        AddEntry({}, file);
    // Mods without loaded content are passed over, as are those hidden from the mod list.
    for (const Ref<ModInformation>& mod : ModManager::instance->GetActiveMods())
        if (mod->HasLoadedContent() && !mod->hideInModList)
            for (const std::filesystem::path& file : mod->content->GetMaps())
                AddEntry(mod, file);
}

// The queue refers to the same tiles and must be emptied with them, or Update would load into
// destroyed ones. The notice about having no maps shows until AddEntry hides it.
void CustomMapsBrowser::ClearEntries()
{
    for (const Ref<CustomMapEntry>& tile : tiles)
        Destroy(tile->GetGameObject());
    tiles.clear();
    dataLoadQueue.clear();
    grid.Clear(*this);
    noMapsPanel->SetActive(true);
}

void CustomMapsBrowser::AddEntry(const Ref<ModInformation>& mod, const std::string& mapFile)
{
    noMapsPanel->SetActive(false);
    CustomMapEntry& tile = Instantiate(*customMapEntryPrefab, {.parent = &*contentPanel});
    tiles.emplace_back(tile);
    tile.GetGameObject().SetActive(true);
    tile.mod = mod;
    std::string name = std::filesystem::path(mapFile).stem();
    // Dots vanish from the shown name only: "a.b.x" has the stem "a.b" and is shown as "ab", while
    // sceneName keeps the full path.
    std::erase(name, '.');
    tile.entry = {.name = name, .sceneName = mapFile, .isCustomMap = true};
    tile.entry.hasLoadedMetaData = false;
    tile.title->text = name;
    grid.Place(tile, *contentPanel);
}

void CustomMapsBrowser::Update()
{
    // The flag lets a tile into the queue just once, however often it scrolls in and out of sight.
    for (const Ref<CustomMapEntry>& tile : tiles)
        if (!tile->queuedLoadImageAndData && tile->IsInSight())
        {
            tile->queuedLoadImageAndData = true;
            dataLoadQueue.push_back(tile);
        }
    if (dataLoadQueue.empty())
        return;
    // A tile that Select has loaded meanwhile is merely taken off the queue.
    if (!dataLoadQueue.front()->hasLoadedImageAndData)
        dataLoadQueue.front()->LoadImageAndData();
    dataLoadQueue.pop_front();
}
