/*
 * Describes one mod, from a local folder or a subscribed item, with its content, names and on/off
 * setting. The first Create gets path and content at once; the second knows only the id, so
 * TryLoadContent asks the Workshop for the path and can be repeated until the item is installed.
 * UpdateInfo replaces the placeholder title and description later. A failed scan is logged and
 * kept in unreadable instead of being thrown.
 */
#include "mods/ModInformation.h"

#include "engine/files/Preferences.h"
#include "engine/platform/Log.h"
#include "engine/ui/drawing/Texture.h"
#include "localisation/Texts.h"
#include "mods/ContentMods.h"
#include "mods/FolderModContent.h"
#include "mods/ModManager.h"
#include "mods/Workshop.h"

#include <algorithm>

ModInformation::ModInformation() = default;
// Defined here because unique_ptr needs the whole FolderModContent to delete it, and the header
// only declares that class.
ModInformation::~ModInformation() = default;

namespace
{
std::string GetLastPart(std::string path)
{
    std::ranges::replace(path, '\\', '/');
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole text is the name.
    return path.substr(path.rfind('/') + 1);
}
} // namespace

ModInformation& ModInformation::Create(const std::string& path)
{
    ModInformation& mod = *new ModInformation;
    mod.path = path;
    mod.directoryName = mod.title = GetLastPart(path);
    // The key is made from the title, so the title has to be set before.
    mod.enabled = mod.LoadEnabledPreference();
    mod.LoadContent();
    mod.GenerateDescriptionFromContent();
    return mod;
}

ModInformation& ModInformation::Create(std::uint64_t itemId)
{
    ModInformation& mod = *new ModInformation;
    mod.workshopItemId = itemId;
    mod.title = "Workshop Item #" + std::to_string(itemId);
    mod.description = "Fetching info...";
    mod.enabled = mod.LoadEnabledPreference();
    mod.TryLoadContent();
    return mod;
}

std::string ModInformation::GetText() const
{
    if (!IsWorkshopItem())
        return title;
    return "Workshop mod #" + std::to_string(workshopItemId) + (hasFetchedWorkshopInfo ? ": " + title : "");
}

std::string ModInformation::PlayerPreferenceKey() const
{
    // The id keeps an item's setting when UpdateInfo changes its title. A local "desert" gives
    // "EnableSMod_desert".
    return IsWorkshopItem() ? "EnableWMod_" + std::to_string(workshopItemId) : "EnableSMod_" + title;
}

bool ModInformation::LoadEnabledPreference() const
{
    return Preferences::GetInt(PlayerPreferenceKey(), 1) != 0;
}

void ModInformation::SetEnabled(bool isOn)
{
    enabled = isOn;
    Preferences::SetInt(PlayerPreferenceKey(), isOn);
    Preferences::Save();
}

void ModInformation::ToggleEnabled()
{
    SetEnabled(!enabled);
    if (content)
        ModManager::ContentChanged();
}

void ModInformation::LoadContent()
try
{
    contentError = false;
    content = std::make_unique<FolderModContent>(path);
    unreadable = content->unreadable;
    if (content->IsEmpty() && std::filesystem::exists(path + "/bundle.json"))
        unreadable.push_back("it has to be packed into one file first (build/release/pack)");
    std::error_code unknown; // loading it says why
    // The file that is first by name gives the time; if that can't be read, it is
    // file_time_type::min().
    if (content->HasAnyContent())
        fileCreatedTime = std::filesystem::last_write_time(content->allContent[0], unknown);
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
    unreadable = {error.what()};
    // contentError tells a failed mod from one still downloading, as both have no content.
    content = nullptr;
    contentError = true;
}

bool ModInformation::TryLoadContent()
{
    if (path.empty())
    {
        if (!IsWorkshopItem() || !Workshop::Get().IsConnected() ||
            !Workshop::Get().IsSubscribedItemInstalled(workshopItemId))
            return false;
        path = Workshop::Get().GetSubscribedItemPath(workshopItemId);
        directoryName = GetLastPart(path);
    }
    LoadContent();
    return HasLoadedContent();
}

void ModInformation::GenerateDescriptionFromContent()
{
    constexpr auto say = Texts::GetValue;
    description = say("This mod contains ");
    if (!content)
        return;
    const FolderModContent::Files maps = content->GetMaps();
    if (content->HasGameContent())
        description += say("custom game content") + (maps.empty() ? "" : say(" and "));
    if (maps.empty())
        return;
    // Two maps, arena.cwl and dunes.cwl, give "2 maps: arena, dunes".
    description += maps.size() == 1 ? say("1 map: ") : std::to_string(maps.size()) + say(" maps: ");
    for (const std::filesystem::path& map : maps)
        description += (&map == &maps[0] ? "" : ", ") + map.stem().string();
}

void ModInformation::UpdateInfo(const std::string& newTitle, const std::string& newDescription)
{
    title = newTitle;
    description = newDescription;
    hasFetchedWorkshopInfo = true;
}

Ref<Texture> ModInformation::FindIcon()
try
{
    // The flag is set before loading, so an image that fails is logged once and not tried again.
    if (!std::exchange(hasLookedForIcon, true) && content && content->HasIconImage())
        icon = Texture::Load(content->iconFile);
    return icon;
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
    return {};
}
