/*
 * Registers the entries of the weapon choice and their enums under text names, and tells whether a
 * weapon with a prize has been won. Winning isn't stored in the entry: IsWon asks the preferences
 * for a key built from the kind of prize and the entry's name.
 */
#include "weapons/WeaponEntry.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"

// An enumerator without a line here has no registered name; this goes for the enums below too.
void Describe(Enum<WeaponSlot>& type)
{
    type.Value("Primary", WeaponSlot::Primary)
        .Value("Secondary", WeaponSlot::Secondary)
        .Value("Gear", WeaponSlot::Gear)
        .Value("LargeGear", WeaponSlot::LargeGear);
}

void Describe(Enum<LoadoutType>& type)
{
    type.Value("Normal", LoadoutType::Normal)
        .Value("Stealth", LoadoutType::Stealth)
        .Value("AntiArmor", LoadoutType::AntiArmor)
        .Value("Repair", LoadoutType::Repair)
        .Value("ResupplyAmmo", LoadoutType::ResupplyAmmo)
        .Value("ResupplyHealth", LoadoutType::ResupplyHealth)
        .Value("SmokeScreen", LoadoutType::SmokeScreen);
}

void Describe(Enum<WeaponDistance>& type)
{
    type.Value("Short", WeaponDistance::Short)
        .Value("Mid", WeaponDistance::Mid)
        .Value("Far", WeaponDistance::Far)
        .Value("Any", WeaponDistance::Any)
        .Value("Auto", WeaponDistance::Auto);
}

void Describe(Enum<WeaponLevel>& type)
{
    type.Value("A", WeaponLevel::A)
        .Value("B", WeaponLevel::B)
        .Value("C", WeaponLevel::C)
        .Value("D", WeaponLevel::D);
}

void Describe(Enum<WeaponPrize>& type)
{
    type.Value("None", WeaponPrize::None)
        .Value("League", WeaponPrize::League)
        .Value("Match", WeaponPrize::Match);
}

bool WeaponEntry::IsWon() const
{
    // Only the presence of the key counts, not its value. A League entry named "Weapon" asks for
    // "SuperLeagueWeapon", a Match entry for "wp_ma_Weapon". Renaming an entry therefore loses its
    // win, and two of the same name and prize share one. A further kind of prize would fall under
    // the Match prefix.
    return prize == WeaponPrize::None ||
           Preferences::Has((prize == WeaponPrize::League ? "SuperLeague" : "wp_ma_") + name);
}

// The mod an entry comes from, sourceMod, isn't registered and has to be set in code.
void WeaponEntry::Describe(Class<WeaponEntry>& type)
{
    type.Field("name", &WeaponEntry::name);
    type.Field("unlockLevel", &WeaponEntry::unlockLevel);
    type.Field("prefab", &WeaponEntry::prefab);
    type.Field("slot", &WeaponEntry::slot);
    type.Field("canUseByZombie", &WeaponEntry::canUseByZombie);
    type.Field("hidden", &WeaponEntry::hidden);
    type.Field("usableByAi", &WeaponEntry::usableByAi);
    type.Field("usableByAiAllowOverride", &WeaponEntry::usableByAiAllowOverride);
    type.Field("isAvailableByDefault", &WeaponEntry::isAvailableByDefault);
    type.Field("nameHash", &WeaponEntry::nameHash);
    type.Field("type", &WeaponEntry::type);
    type.Field("distance", &WeaponEntry::distance);
    type.Field("tags", &WeaponEntry::tags);
    type.Field("attackValue", &WeaponEntry::attackValue);
    type.Field("shootSpeedValue", &WeaponEntry::shootSpeedValue);
    type.Field("reloadTimeValue", &WeaponEntry::reloadTimeValue);
    type.Field("spareAmmoValue", &WeaponEntry::spareAmmoValue);
    type.Field("weaponLevel", &WeaponEntry::weaponLevel);
    type.Field("isDeafaultWp", &WeaponEntry::isDeafaultWp);
    type.Field("deafaultWpSlot", &WeaponEntry::deafaultWpSlot);
    type.Field("prize", &WeaponEntry::prize);
}
