#include "ui/loadout/WeaponTagTitle.h"

#include <unordered_map>

/// The game's own groups have English names in the catalogue; those of mods are shown as they are.
std::string GetWeaponTagTitle(const std::string& tag)
{
    static const std::unordered_map<std::string, std::string> titles{
        {"ASSAULT", "突击"},  {"MARKSMAN", "精确射手"}, {"CLOSE QUARTERS", "近距离"},
        {"STEALTH", "潜行"},  {"HANDGUNS", "手枪"},     {"PDW", "个人防卫"},
        {"GRENADES", "手雷"}, {"ANTI ARMOR", "反装甲"}, {"EQUIPMENT", "装备"},
        {"OPTICS", "观察"},   {"ORDERS", "指挥"}};
    const auto found = titles.find(tag);
    return found == titles.end() ? tag : found->second;
}
