/*
 * Makes the behaviours of the menus known to the engine with one Register call for each class. The
 * calls don't depend on the menus' objects, so no page has to exist when this runs. A header may
 * bring several classes, and each of them needs a call of its own.
 */
#include "menus/Register.h"

#include "engine/scene/Register.h"
#include "menus/CustomMapsBrowser.h"
#include "menus/FeaturedMods.h"
#include "menus/GamePreview.h"
#include "menus/GotoMenu.h"
#include "menus/InstantActionMaps.h"
#include "menus/LivePicture.h"
#include "menus/LoadoutUIMenu.h"
#include "menus/MainMenu.h"
#include "menus/MapToggle.h"
#include "menus/MenuMusic.h"
#include "menus/ModPage.h"
#include "menus/ModeSelect.h"
#include "menus/MutatorBrowser.h"
#include "menus/MutatorConfigField.h"
#include "menus/MutatorConfigurationMenu.h"
#include "menus/PlayPanel.h"
#include "menus/PlayerProfile.h"
#include "menus/RoadmapMapText.h"
#include "menus/SaveConfigurationPage.h"
#include "menus/Splash.h"
#include "menus/VehicleStand.h"
#include "menus/VehicleSwitch.h"
#include "menus/VehicleSwitchDropdown.h"
#include "menus/WeaponSelectionUiMenu.h"
#include "menus/WeaponSwitch.h"
#include "menus/WeaponSwitchGroup.h"

// A new behaviour for the menus needs its header above and a line here. Helpers such as
// PreviewTeam, StillModel and TileColumns are missing because they don't derive from Behaviour.
void RegisterMenus()
{
    Register<CustomMapEntry>();
    Register<CustomMapsBrowser>();
    Register<FeaturedModPanel>();
    Register<FeaturedModsPanel>();
    Register<GamePreview>();
    Register<GotoMenu>();
    Register<InstantActionMaps>();
    Register<LivePicture>();
    Register<LoadoutUIMenu>();
    Register<MainMenu>();
    Register<MapToggle>();
    Register<BackGroundMusic>();
    Register<MenuMusic>();
    Register<MusicSwitch>();
    Register<ModeSelect>();
    Register<ModPage>();
    Register<ModPanel>();
    Register<MutatorBrowser>();
    Register<MutatorConfigField>();
    Register<MutatorConfigurationMenu>();
    Register<MutatorEntryPanel>();
    Register<PlayerProfile>();
    Register<PlayPanel>();
    // An empty Describe, as in this class and in SplashRotor, doesn't spare a class its line.
    Register<RoadmapMapText>();
    Register<SaveConfigurationPage>();
    // Splash.h alone accounts for four lines, from here to SplashSpawnProps.
    Register<Splash>();
    Register<SplashMove>();
    Register<SplashRotor>();
    Register<SplashSpawnProps>();
    Register<VehicleStand>();
    Register<VehicleSwitch>();
    Register<VehicleSwitchDropdown>();
    Register<VehicleSwitchTurretDropdown>();
    Register<VehicleSwitchVehicleDropdown>();
    Register<WeaponSelectionUiMenu>();
    Register<WeaponSwitch>();
    Register<WeaponSwitchGroup>();
}
