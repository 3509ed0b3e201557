/*
 * Lists the installed mods as cards and lets the player switch each one on or off. ModPage
 * rebuilds all cards when it is opened or when ModManager reports a change, and hands each new
 * ModPanel its mod through SetMod. A click on a card changes the mod itself and then asks the page
 * whether the reload button is due. Cards share the ModInformation objects with ModManager and
 * keep no copy of the switch's state.
 */
#include "menus/ModPage.h"

#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Texture.h"
#include "localisation/Texts.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"

void ModPanel::Describe(Class<ModPanel>& type)
{
    type.Field("title", &ModPanel::title);
    type.Field("description", &ModPanel::description);
    type.Field("disableText", &ModPanel::disableText);
    type.Field("image", &ModPanel::image);
    type.Field("disableButton", &ModPanel::disableButton);
    type.Field("workshopLinkButton", &ModPanel::workshopLinkButton);
    type.Field("spinner", &ModPanel::spinner);
    type.Method("OnClickToggleEnabled", &ModPanel::OnClickToggleEnabled);
}

void ModPanel::SetMod(ModInformation& shown)
{
    mod = shown;
    GetGameObject().name = title->text = shown.title;
    // Failures take the place of the description, and the text turns reddish for them or for a
    // content error.
    description->text = shown.failures.empty() ? shown.description : shown.failures;
    if (!shown.failures.empty() || shown.contentError)
        description->color = {1, 0.6f, 0.5f, 1};
    workshopLinkButton->GetGameObject().SetActive(shown.IsWorkshopItem());
    ShowLoading(shown.IsWorkshopItem() && shown.IsDownloadingContent());
    ShowState();
    // Comes last because it replaces the description set above. ShowState leaves a mod with a
    // content error alone, so the two don't compete for the switch.
    if (shown.contentError)
        ShowError(shown.IsWorkshopItem()
                      ? "Could not load mod folder. Please exit the game and validate your local files."
                      : "Could not load mod folder");
}

void ModPanel::ShowState() const
{
    if (mod->contentError)
        return;
    disableText->text = mod->enabled ? "DISABLE" : "DISABLED";
    PaintSwitch(mod->enabled ? Color(1, 1, 1, 1) : Color(0.2f, 0.2f, 0.2f, 1));
}

void ModPanel::ShowError(const std::string& message) const
{
    disableButton->interactable = false;
    disableText->text = "ERROR";
    PaintSwitch({1, 0, 0, 1});
    // Needs at least one entry in unreadable, as at() throws on an empty list.
    description->text = Texts::GetValue(message) + "\n" + mod->unreadable.at(0);
}

void ModPanel::ShowLoading(bool isLoading) const
{
    // A mod with a content error stays locked even when the loading ends.
    disableButton->interactable = !isLoading && !mod->contentError;
    spinner->SetActive(isLoading);
}

void ModPanel::PaintSwitch(const Color& shade) const
{
    const Ref<Graphic> graphic = disableButton->GetGameObject().FindComponent<Graphic>();
    graphic->CrossFadeColor(shade, 0, true, false);
}

/// Pictures are read as they come into sight, so that a long list opens at once.
void ModPanel::Update()
{
    // Acts only on the frames where L goes down or up; GetKey then tells which of the two it was.
    if (Input::GetKeyDown(KeyCode::L) || Input::GetKeyUp(KeyCode::L))
        ShowLoading(Input::GetKey(KeyCode::L));
    const Rect place = RectOf(*this).GetBounds();
    // A card counts as out of sight when it lies wholly beyond an edge. With y at -200 and a
    // height of 160 it ends at -40 and waits; at -100 it ends at 60 and is loaded.
    if (hasLookedForIcon || place.y + place.height < 0 || place.y > Screen::size.y)
        return;
    // Set before the search, so a mod without a picture isn't searched again every frame.
    hasLookedForIcon = true;
    image->texture = mod->FindIcon();
    image->SetEnabled(static_cast<bool>(image->texture));
}

void ModPanel::OnClickToggleEnabled()
{
    mod->ToggleEnabled();
    ShowState();
    // The card must sit somewhere below a ModPage, which holds as long as panelContainer does.
    GetGameObject().FindInParents<ModPage>()->OfferReload();
}

void ModPage::Describe(Class<ModPage>& type)
{
    type.Field("modPanelPrefab", &ModPage::modPanelPrefab);
    type.Field("panelContainer", &ModPage::panelContainer);
    type.Field("reloadModContentButton", &ModPage::reloadModContentButton);
    type.Field("whereToPutThem", &ModPage::whereToPutThem);
    type.Method("ReloadModContentButtonPressed", &ModPage::ReloadModContentButtonPressed);
}

void ModPage::Awake()
{
    ModManager::onModsChanged.AddListener(*this, [this] { ReloadPanels(); });
}

/// Authors put new mods there while the game runs.
void ModPage::OnEnable()
{
    ModManager::instance->ReloadMods();
    // Called directly, so the list is fresh on opening whether or not the reload raised
    // onModsChanged. A second run does no harm, since it starts from nothing.
    ReloadPanels();
}

void ModPage::ReloadPanels()
{
    for (const Ref<ModPanel>& panel : panels)
        Destroy(panel->GetGameObject());
    panels.clear();
    containerHeight = 0;
    for (const Ref<ModInformation>& mod : ModManager::instance->mods)
        AddPanelForMod(*mod);
    // Hidden mods get no card, so the hint also appears when only such mods are installed.
    whereToPutThem->GetGameObject().SetActive(panels.empty());
    whereToPutThem->text = Texts::GetValue("还没有模组。在这里为每个模组建一个文件夹：") + "\n" +
                           ModManager::instance->ModStagingPath();
    OfferReload();
}

void ModPage::AddPanelForMod(ModInformation& mod)
{
    if (mod.hideInModList)
        return;
    ModPanel& panel = Instantiate(*modPanelPrefab, {.parent = &*panelContainer});
    panels.emplace_back(panel);
    // Cards hang downwards from the top: the first three lie at 0, -180 and -360, and the
    // container is then 540 high.
    RectOf(panel).SetAnchoredPosition({0, -containerHeight});
    // The mod is set before the card is switched on, because Update reads it.
    panel.SetMod(mod);
    panel.GetGameObject().SetActive(true);
    containerHeight += PANEL_SPACING;
    panelContainer->SetSize(1, containerHeight);
}

void ModPage::OfferReload() const
{
    reloadModContentButton->SetActive(ModManager::instance->IsReloadDue());
}

void ModPage::ReloadModContentButtonPressed()
{
    ModManager::instance->ReloadModContent();
    OfferReload();
}
