/*
 * Shows the loaded mutators as tiles, each with a switch and, where there is something to set, a
 * button to its configuration. MutatorBrowser creates the tiles from ModManager's list, and each
 * MutatorEntryPanel writes its switch straight into the shared MutatorEntry. The configuration
 * button leads through MainMenu to MutatorConfigurationMenu.
 */
#include "menus/MutatorBrowser.h"

#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/drawing/Texture.h"
#include "menus/MainMenu.h"
#include "menus/MutatorConfigurationMenu.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"

void MutatorEntryPanel::Describe(Class<MutatorEntryPanel>& type)
{
    type.Field("title", &MutatorEntryPanel::title);
    type.Field("description", &MutatorEntryPanel::description);
    type.Field("image", &MutatorEntryPanel::image);
    type.Field("toggle", &MutatorEntryPanel::toggle);
    type.Field("configButton", &MutatorEntryPanel::configButton);
}

void MutatorEntryPanel::SetMutator(MutatorEntry& entry)
{
    mutator = entry;
    GetGameObject().name = title->text = entry.name;
    description->text = entry.description;
    image->texture = entry.menuImage;
    image->SetEnabled(static_cast<bool>(entry.menuImage));
    // Set without notifying, as this only shows the entry's state; the listener below is for the
    // player's own changes.
    toggle->SetOnWithoutNotify(entry.isEnabled);
    toggle->onValueChanged.AddListener(*this, [this](bool isOn) { mutator->isEnabled = isOn; });
    configButton->GetGameObject().SetActive(entry.configuration.HasAnyFields());
    configButton->onClick.AddListener(*this, [this] { MutatorBrowser::OpenMutatorConfig(*mutator); });
}

void MutatorEntryPanel::OnEnable()
{
    // The entry may have been changed while the tile was hidden. There is none yet if the tile is
    // enabled before SetMutator.
    if (mutator)
        toggle->SetOnWithoutNotify(mutator->isEnabled);
}

void MutatorBrowser::Describe(Class<MutatorBrowser>& type)
{
    type.Field("uiEntryPrefab", &MutatorBrowser::uiEntryPrefab);
    type.Field("contentPanel", &MutatorBrowser::contentPanel);
}

void MutatorBrowser::OnEnable()
{
    if (std::exchange(shownVersion, ModManager::instance->contentVersion) != shownVersion)
        SetupEntries();
}

void MutatorBrowser::SetupEntries()
{
    for (const Ref<MutatorEntryPanel>& tile : tiles)
        Destroy(tile->GetGameObject());
    tiles.clear();
    // The grid is cleared along with the tiles, so that the new ones are placed from the
    // beginning.
    grid.Clear(*this);
    for (const Ref<MutatorEntry>& mutator : ModManager::instance->loadedMutators)
    {
        MutatorEntryPanel& tile = Instantiate(*uiEntryPrefab, {.parent = &*contentPanel});
        tiles.emplace_back(tile);
        tile.SetMutator(*mutator);
        tile.GetGameObject().SetActive(true);
        grid.Place(tile, *contentPanel);
    }
}

void MutatorBrowser::OpenMutatorConfig(MutatorEntry& mutator)
{
    // The page is opened first, so a menu that sets its instance on being switched on is there for
    // the next line.
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_MUTATOR_CONFIG);
    MutatorConfigurationMenu::instance->SetMutator(mutator);
}
