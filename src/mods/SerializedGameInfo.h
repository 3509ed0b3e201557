#pragma once

#include "battle/GameInfoContainer.h"
#include "mods/SerializedMutatorInfo.h"

#include <string>

/// Something that a team may use: its name, and the mod that it came from.
struct SerializedItem
{
    static void Describe(Class<SerializedItem>& type);

    std::string sourceDirectory; // empty: the game's own
    std::uint64_t sourceWorkshopId = 0;
    std::string name;
};

/// The vehicle or turret for one spawn type.
struct SerializedSwitch
{
    static void Describe(Class<SerializedSwitch>& type);
    SerializedItem GetItem() const { return {sourceDirectory, sourceWorkshopId, name}; }

    int type = 0;
    std::string sourceDirectory;
    std::uint64_t sourceWorkshopId = 0;
    std::string name;
};

struct SerializedTeamInfo
{
    SerializedTeamInfo() = default;
    explicit SerializedTeamInfo(const TeamInfo& team);
    static void Describe(Class<SerializedTeamInfo>& type);

    /// With all that is still there.
    TeamInfo Deserialize() const;

    std::vector<SerializedItem> availableWeapons;
    std::vector<SerializedSwitch> vehicleConfiguration, turretConfiguration;
    SerializedItem skin; // without a name: the usual one
};

/// A game configuration as the player saves it and as mods bring it along.
struct SerializedGameInfo
{
    SerializedGameInfo() = default;
    explicit SerializedGameInfo(const GameInfoContainer& game);
    static void Describe(Class<SerializedGameInfo>& type);

    void WriteToFile(const std::string& path) const;
    /// Throws, and changes nothing, if the file can't be read.
    static SerializedGameInfo DeserializeFile(const std::string& path, GameInfoContainer& target);

    std::vector<SerializedTeamInfo> teamInfo;
    std::vector<SerializedMutatorInfo> mutatorInfo;
    bool playerHasAllWeapons = false;
};
