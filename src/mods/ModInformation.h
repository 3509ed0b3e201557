#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

class ActorSkinContentMod;
class FolderModContent;
class Texture;
class VehicleContentMod;
class WeaponContentMod;

/// One mod that is there: a folder, or something that the player has subscribed to.
class ModInformation : public Object
{
public:
    ModInformation();
    ~ModInformation() override;
    static ModInformation& Create(const std::string& path);
    static ModInformation& Create(std::uint64_t itemId);

    std::string GetText() const; // as messages name it

    bool IsWorkshopItem() const { return workshopItemId != 0; }
    /// Saved files name it so. All mods from this machine have the id 0.
    bool IsCalled(const std::string& directory, std::uint64_t itemId) const
    {
        return directoryName == directory || (itemId != 0 && workshopItemId == itemId);
    }
    bool HasLoadedContent() const { return content != nullptr; }
    bool IsActive() const { return enabled && HasLoadedContent(); }
    bool IsDownloadingContent() const { return !content && !contentError; }
    bool HasWeaponContentMod() const { return static_cast<bool>(weaponContentMod); }
    bool HasVehicleContentMod() const { return static_cast<bool>(vehicleContentMod); }
    bool HasSkinContentMod() const { return static_cast<bool>(skinContentMod); }

    std::string PlayerPreferenceKey() const;
    bool LoadEnabledPreference() const; // on, until the player says otherwise
    void SetEnabled(bool isOn);
    void ToggleEnabled();

    void LoadContent();
    bool TryLoadContent(); // of a subscribed mod, as soon as it is there
    void GenerateDescriptionFromContent();
    void UpdateInfo(const std::string& newTitle, const std::string& newDescription);
    Ref<Texture> FindIcon(); // read when somebody asks for it for the first time

    std::string path; // empty: not installed
    std::string directoryName, title, description;
    std::uint64_t workshopItemId = 0; // 0: from this machine
    std::unique_ptr<FolderModContent> content;
    std::vector<std::string> unreadable; // what of its folder can't be used, and why
    std::string failures;                // what of it doesn't take part, and why, a line each
    bool contentError = false, enabled = true, hasFetchedWorkshopInfo = false;
    bool hideInModList = false; // the player's own maps
    std::filesystem::file_time_type fileCreatedTime = std::filesystem::file_time_type::min();
    int requiredGameVersion = 0;
    Ref<VehicleContentMod> vehicleContentMod;
    Ref<WeaponContentMod> weaponContentMod;
    Ref<ActorSkinContentMod> skinContentMod;

private:
    Ref<Texture> icon;
    bool hasLookedForIcon = false;
};
