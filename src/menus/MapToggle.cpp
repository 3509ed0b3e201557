/*
 * Ties a map card to the Toggle on the same object. Start paints the name for the present state
 * and then listens; a card that becomes chosen reports itself to PlayPanel and sets the map
 * dropdown of InstantActionMaps, while one that is let go only changes its colour.
 */
#include "menus/MapToggle.h"

#include "core/PlayerMoments.h"
#include "engine/scene/Class.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/drawing/Texture.h"
#include "menus/InstantActionMaps.h"
#include "menus/PlayPanel.h"

void MapToggle::Describe(Class<MapToggle>& type)
{
    type.Field("mapIndex", &MapToggle::mapIndex);
    type.Field("map", &MapToggle::map);
    type.Field("mapInfo", &MapToggle::mapInfo);
    type.Field("givesWeapons", &MapToggle::givesWeapons);
    type.Field("menuBg", &MapToggle::menuBg);
    type.Field("mapName", &MapToggle::mapName);
}

void MapToggle::Start()
{
    Toggle& toggle = GetComponent<Toggle>();
    // Paints only: a card that is already on at the start doesn't raise onMapTouched.
    OnToggleChange(toggle.IsOn());
    toggle.onValueChanged.AddListener(*this, [this](bool isChosen) {
        OnToggleChange(isChosen);
        if (!isChosen)
            return;
        playerMoments.onMapTouched.Raise();
        PlayPanel::ins->ChangeMapToggle(*this);
        InstantActionMaps::instance->mapDropdown->SetValue(mapIndex); // his own battle begins there as well
    });
}

void MapToggle::OnToggleChange(bool isChosen)
{
    FindColor(isChosen ? "ink" : "paper", mapName->color);
}
