/*
 * Turns the setup of a battle into a record that can be saved as JSON, and back into teams and
 * mutators. Things are not saved themselves but by name and source mod, and are looked up again
 * among what is loaded at that time. Saving goes through the constructors and WriteToFile;
 * DeserializeFile checks the file, reads the record, fills the target's teams and then sets the
 * mutators. Weapons and vehicles can fall back on another mod's thing of the same name, but skins
 * can't.
 */
#include "mods/SerializedGameInfo.h"

#include "engine/content/Record.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/WeaponManager.h"

#include <filesystem>

void SerializedItem::Describe(Class<SerializedItem>& type)
{
    type.Field("sourceDirectory", &SerializedItem::sourceDirectory);
    type.Field("sourceWorkshopId", &SerializedItem::sourceWorkshopId);
    type.Field("name", &SerializedItem::name);
}

void SerializedSwitch::Describe(Class<SerializedSwitch>& type)
{
    type.Field("type", &SerializedSwitch::type);
    type.Field("sourceDirectory", &SerializedSwitch::sourceDirectory);
    type.Field("sourceWorkshopId", &SerializedSwitch::sourceWorkshopId);
    type.Field("name", &SerializedSwitch::name);
}

void SerializedTeamInfo::Describe(Class<SerializedTeamInfo>& type)
{
    type.Field("availableWeapons", &SerializedTeamInfo::availableWeapons);
    type.Field("vehicleConfiguration", &SerializedTeamInfo::vehicleConfiguration);
    type.Field("turretConfiguration", &SerializedTeamInfo::turretConfiguration);
    type.Field("skin", &SerializedTeamInfo::skin);
}

void SerializedGameInfo::Describe(Class<SerializedGameInfo>& type)
{
    type.Field("teamInfo", &SerializedGameInfo::teamInfo);
    type.Field("mutatorInfo", &SerializedGameInfo::mutatorInfo);
    type.Field("playerHasAllWeapons", &SerializedGameInfo::playerHasAllWeapons);
}

namespace
{
// An empty directory with id 0 stands for something that belongs to the game. FindWeapon and
// Deserialize below test for that empty directory.
SerializedItem Serialize(const std::string& name, const Ref<ModInformation>& mod)
{
    return mod ? SerializedItem{mod->directoryName, mod->workshopItemId, name} : SerializedItem{"", 0, name};
}

template <std::size_t types>
std::vector<SerializedSwitch> Serialize(const std::array<Ref<GameObject>, types>& prefabs)
{
    std::vector<SerializedSwitch> switches;
    // Only filled places are written, each with its own index. If places 0 and 2 of three are
    // filled, the result has two switches, with types 0 and 2.
    for (std::size_t type = 0; type < types; ++type)
        if (const Ref<GameObject> prefab = prefabs[type])
        {
            const SerializedItem item =
                Serialize(prefab->name, ModManager::GetVehiclePrefabSourceMod(prefab));
            switches.push_back(
                {static_cast<int>(type), item.sourceDirectory, item.sourceWorkshopId, item.name});
        }
    return switches;
}
} // namespace

SerializedTeamInfo::SerializedTeamInfo(const TeamInfo& team)
    : vehicleConfiguration(Serialize(team.vehiclePrefab)), turretConfiguration(Serialize(team.turretPrefab))
{
    for (const Ref<WeaponEntry>& entry : team.availableWeapons)
        availableWeapons.push_back(Serialize(entry->name, ModManager::GetWeaponEntrySourceMod(entry)));
    if (team.skin)
        skin = Serialize(team.skin->name, ModManager::GetActorSkinSourceMod(team.skin));
}

namespace
{
// Without a mod this is false, so the game's own things never count as coming from the item's
// source.
bool IsFrom(const Ref<ModInformation>& mod, const SerializedItem& item)
{
    return mod && mod->IsCalled(item.sourceDirectory, item.sourceWorkshopId);
}

/// If the mod is gone, another one may have a weapon of that name.
Ref<WeaponEntry> FindWeapon(const SerializedItem& item)
{
    Ref<WeaponEntry> found;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
    {
        if (entry->name != item.name)
            continue;
        // Remembers each match by name, so the last one is left if none has the right source. With
        // a "Rifle" from mod A and then one from mod B, an item from A stops at the first, while
        // an item from a mod that is gone ends with B's.
        found = entry;
        const Ref<ModInformation> mod = ModManager::GetWeaponEntrySourceMod(entry);
        // An entry without a mod is the right one only if the item names no directory either.
        if (mod ? IsFrom(mod, item) : item.sourceDirectory.empty())
            break;
    }
    return found;
}

Ref<GameObject> FindPrefab(const SerializedItem& item, const std::vector<Ref<GameObject>>& loaded)
{
    Ref<GameObject> found;
    for (const Ref<GameObject>& prefab : loaded)
    {
        if (prefab->name != item.name)
            continue;
        // The same fallback as in FindWeapon: the last prefab of that name, unless one from the
        // right mod ends the search earlier.
        found = prefab;
        if (IsFrom(ModManager::GetVehiclePrefabSourceMod(prefab), item))
            break;
    }
    return found;
}

/// Types that nobody knows are passed over.
template <std::size_t types>
void Deserialize(const std::vector<SerializedSwitch>& switches, std::array<Ref<GameObject>, types>& prefabs,
                 const std::array<Ref<GameObject>, types>& usual,
                 const std::array<std::vector<Ref<GameObject>>, types>& loaded)
{
    // A negative type turns into a huge number in the cast, so the single comparison with types
    // refuses it as well as one that is too high. Places that no switch mentions keep what they
    // had.
    for (const SerializedSwitch& chosen : switches)
        if (const auto type = static_cast<std::size_t>(chosen.type); type < types)
            prefabs[type] =
                chosen.sourceDirectory.empty() ? usual[type] : FindPrefab(chosen.GetItem(), loaded[type]);
}

Ref<ActorSkin> FindSkin(const SerializedItem& item)
{
    const auto& skins = ModManager::instance->actorSkins;
    const auto found = std::ranges::find_if(skins, [&](const Ref<ActorSkin>& skin) {
        // Name and mod must both fit. The result is empty for a skin whose mod is gone, and also
        // for one that was saved without a mod.
        return skin && skin->name == item.name && IsFrom(ModManager::GetActorSkinSourceMod(skin), item);
    });
    return found == skins.end() ? Ref<ActorSkin>() : *found;
}
} // namespace

TeamInfo SerializedTeamInfo::Deserialize() const
{
    const TeamInfo usual = TeamInfo::Default();
    const ModManager& mods = *ModManager::instance;
    TeamInfo team;
    // A weapon that can't be found under any mod is left out, and the rest of the team is still
    // restored.
    for (const SerializedItem& item : availableWeapons)
        if (const Ref<WeaponEntry> entry = FindWeapon(item))
            team.AddWeaponEntry(entry);
    ::Deserialize(vehicleConfiguration, team.vehiclePrefab, usual.vehiclePrefab, mods.vehiclePrefabs);
    ::Deserialize(turretConfiguration, team.turretPrefab, usual.turretPrefab, mods.turretPrefabs);
    team.skin = FindSkin(skin);
    return team;
}

SerializedGameInfo::SerializedGameInfo(const GameInfoContainer& game)
    : mutatorInfo(ModManager::SerializeEnabledMutators()), playerHasAllWeapons(true)
{
    for (const TeamInfo& team : game.team)
        teamInfo.emplace_back(team);
}

void SerializedGameInfo::WriteToFile(const std::string& path) const
{
    WriteFile(path, std::string(byteOrderMark) + PrintRecord(*this, false));
}

SerializedGameInfo SerializedGameInfo::DeserializeFile(const std::string& path, GameInfoContainer& target)
{
    // 4 << 20 is 4,194,304, or 4 MiB.
    constexpr std::uintmax_t largest = 4 << 20; // bytes, many times as many as the largest ones have
    // When the size can't be read, file_size returns the largest possible number, which would pass
    // for too large. The check of error lets such a file go on to ReadText instead.
    if (std::error_code error; std::filesystem::file_size(path, error) > largest && !error)
        throw ContentError("this is too large for a game configuration").InFile(path);
    const std::string text = ReadText(path);
    // Parsed separately from the record because the record can't tell a missing mutatorInfo from
    // an empty one. All reading comes before the target is touched, so an error up to this point
    // leaves it as it was.
    const Json json = ParseJson(text);
    if (!json.is_object())
        throw ContentError("this is no game configuration").InFile(path);
    const auto info = ReadRecord<SerializedGameInfo>(text);
    // The shorter side sets the count: with three teams in the file and two in the target, the
    // third is ignored, and with one in the file the second team stays as it was.
    for (std::size_t i = 0; i < std::min(info.teamInfo.size(), target.team.size()); ++i)
        target.team[i] = info.teamInfo[i].Deserialize();
    if (json.contains("mutatorInfo")) // old files know nothing of mutators
    {
        // Saving lists only the mutators that were on, so the others have to be switched off
        // first. An empty list therefore leaves them all off, while a missing one changes nothing.
        ModManager::DisableAllMutators();
        for (const SerializedMutatorInfo& mutator : info.mutatorInfo)
            mutator.Deserialize();
    }
    // The record goes back to the caller as well, since playerHasAllWeapons isn't carried over
    // into the target.
    return info;
}
