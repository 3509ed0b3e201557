/*
 * Hands a reported weapon entry and its card to the loadout menu.
 */
#include "menus/WeaponSelectionUiMenu.h"

#include "menus/LoadoutUIMenu.h"
#include "ui/loadout/WeaponSelectedAD.h"

void WeaponSelectionUiMenu::Report(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card) const
{
    LoadoutUIMenu::instance->WeaponSelected(entry, card);
}
