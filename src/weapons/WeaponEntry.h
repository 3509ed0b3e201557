#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"
#include "engine/scene/types/EnumType.h"

#include <string>
#include <vector>

class GameObject;
class ModInformation;

enum class WeaponSlot
{
    Primary,
    Secondary,
    Gear,
    LargeGear
};
void Describe(Enum<WeaponSlot>& type);

/// What a weapon is good for, as bots choose.
enum class LoadoutType
{
    Normal,
    Stealth,
    AntiArmor,
    Repair,
    ResupplyAmmo,
    ResupplyHealth,
    SmokeScreen
};
void Describe(Enum<LoadoutType>& type);

/// From where it is good.
enum class WeaponDistance
{
    Short,
    Mid,
    Far,
    Any,
    Auto
};
void Describe(Enum<WeaponDistance>& type);

enum class WeaponLevel
{
    A,
    B,
    C,
    D
};
void Describe(Enum<WeaponLevel>& type);

/// What the player has to climb before a weapon is his.
enum class WeaponPrize
{
    None,
    League,
    Match
};
void Describe(Enum<WeaponPrize>& type);

/// How a bot puts his weapons together.
struct LoadoutPickStrategy
{
    LoadoutType type = LoadoutType::Normal;
    WeaponDistance distance = WeaponDistance::Any;
};

/// A weapon that can be chosen. Two with the same name are still two.
class WeaponEntry : public Object
{
public:
    static void Describe(Class<WeaponEntry>& type);

    bool IsWon() const; // or never had to be

    std::string name = "Weapon";
    int unlockLevel = 1;
    Ref<GameObject> prefab;
    Ref<ModInformation> sourceMod; // none: it belongs to the game
    WeaponSlot slot = WeaponSlot::Primary;
    bool canUseByZombie = false, hidden = false, usableByAi = true, usableByAiAllowOverride = true,
         isAvailableByDefault = true;
    int nameHash = -1; // -1: not yet known
    LoadoutType type = LoadoutType::Normal;
    WeaponDistance distance = WeaponDistance::Any;
    std::vector<std::string> tags; // groups in which it is offered
    int attackValue = 0, shootSpeedValue = 0, reloadTimeValue = 0, spareAmmoValue = 0; // 0 to 100
    WeaponLevel weaponLevel = WeaponLevel::D;
    bool isDeafaultWp = false; // a new player carries it
    int deafaultWpSlot = 0;    // in which place
    WeaponPrize prize = WeaponPrize::None;
};
