/*
 * Runs the screen on which weapons are chosen. A click on a slot button opens the selector, which
 * fills a list by copying a template row; a click on a row puts the weapon into the loadout
 * through PutIn and redraws the buttons. targetSlot carries the chosen slot from one click to the
 * other. The selector and the small map take turns: opening one hides the other. Show and Hide
 * also move the map between this screen and the battle display.
 */
#include "ui/LoadoutUi.h"

#include "core/ActorManager.h"
#include "core/GameManager.h"
#include "core/soldier/Actor.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Text.h"
#include "player/FpsActorController.h"
#include "ui/MinimapUi.h"
#include "ui/WeaponPicture.h"
#include "weapons/WeaponManager.h"

void LoadoutUi::Describe(Class<LoadoutUi>& type)
{
    type.Field("primaryButton", &LoadoutUi::primaryButton);
    type.Field("secondaryButton", &LoadoutUi::secondaryButton);
    type.Field("gear1Button", &LoadoutUi::gear1Button);
    type.Field("gear2Button", &LoadoutUi::gear2Button);
    type.Field("gear3Button", &LoadoutUi::gear3Button);
    type.Field("largeGear2Button", &LoadoutUi::largeGear2Button);
    type.Field("deployButton", &LoadoutUi::deployButton);
    type.Field("deployText", &LoadoutUi::deployText);
    type.Field("weaponRow", &LoadoutUi::weaponRow);
    type.Field("weaponSelection", &LoadoutUi::weaponSelection);
    type.Field("minimapContainer", &LoadoutUi::minimapContainer);
}

void LoadoutUi::Awake()
{
    instance = *this;
    uiCanvas = FindComponent<Canvas>();
    uiCanvas->SetEnabled(false);
}

void LoadoutUi::Start()
{
    // Both buttons for the second gear place open the same slot, as UpdateLoadout shows only one
    // of them at a time.
    const std::pair<Ref<Button>, int> slots[]{
        {primaryButton, SLOT_PRIMARY}, {secondaryButton, SLOT_SECONDARY}, {gear1Button, SLOT_GEAR_1},
        {gear2Button, SLOT_GEAR_2},    {gear3Button, SLOT_GEAR_3},        {largeGear2Button, SLOT_GEAR_2}};
    // The slot is copied into the handler, which outlives this loop.
    for (const auto& [button, slot] : slots)
        button->onClick.AddListener(*this, [this, slot = slot] { OpenWeaponSelector(slot); });
    deployButton->onClick.AddListener(*this, [this] { OnDeployClick(); });
}

void LoadoutUi::Update()
{
    // The label follows the two branches of OnDeployClick: a dead player enters the battle, a
    // living one is offered a respawn.
    if (IsOpen())
        deployText->text =
            multiLangConst::GetValue(ActorManager::instance->player->dead ? "进入战斗" : "复活");
}

bool LoadoutUi::IsOpen()
{
    return instance && instance->uiCanvas->IsEnabled();
}

void LoadoutUi::Show()
{
    instance->uiCanvas->SetEnabled(true);
    // Closes a selector left open and brings back the map's container before the map is pinned
    // into it.
    instance->CancelWeaponSelection();
    instance->UpdateLoadout();
    MinimapUi::PinToLoadoutScreen(*instance->minimapContainer);
}

void LoadoutUi::Hide()
{
    instance->CancelWeaponSelection();
    instance->uiCanvas->SetEnabled(false);
    MinimapUi::PinToIngameScreen();
}

/// Whoever is still alive has to die first to come back with other weapons.
void LoadoutUi::OnDeployClick()
{
    Actor& player = *ActorManager::instance->player;
    // Only a dead player's click closes the screen here; a living player's click deals the damage
    // below instead.
    if (player.dead)
        return FpsActorController::instance->CloseLoadout();
    player.Damage({}, {.healthDamage = 200,
                       .isPiercing = true,
                       .point = player.CenterPosition(),
                       .direction = Vector3::forward});
}

void LoadoutUi::UpdateLoadout()
{
    const LoadoutSet loadout = FpsActorController::instance->GetLoadout();
    // A large weapon in the second place hides the two small buttons and shows the wide one in
    // their stead. All of them are filled first, so either layout is up to date.
    const bool isLarge = IsLargeEntry(loadout.gear2);
    UpdateLoadoutButton(*primaryButton, loadout.primary);
    UpdateLoadoutButton(*secondaryButton, loadout.secondary);
    UpdateLoadoutButton(*gear1Button, loadout.gear1);
    UpdateLoadoutButton(*gear2Button, loadout.gear2);
    UpdateLoadoutButton(*gear3Button, loadout.gear3);
    UpdateLoadoutButton(*largeGear2Button, loadout.gear2);
    largeGear2Button->GetGameObject().SetActive(isLarge);
    gear2Button->GetGameObject().SetActive(!isLarge);
    gear3Button->GetGameObject().SetActive(!isLarge);
}

void LoadoutUi::UpdateLoadoutButton(Button& button, const Ref<WeaponEntry>& entry)
{
    // The children are found by name, so each slot button needs a "Picture" and a "Label". An
    // empty slot hides the picture and reads "Nothing".
    Image& picture = button.GetTransform().FindChild("Picture")->GetComponent<Image>();
    picture.SetEnabled(static_cast<bool>(entry));
    if (entry)
        picture.sprite = WeaponPicture::Find(*entry);
    button.GetTransform().FindChild("Label")->GetComponent<Text>().text =
        entry ? multiLangConst::GetValue(entry->name) : "Nothing";
}

void LoadoutUi::OpenWeaponSelector(int slot)
{
    targetSlot = slot;
    weaponSelection->SetActive(true);
    minimapContainer->GetGameObject().SetActive(false);
    Transform& rows = *weaponRow->GetTransform().GetParent();
    // Rows from the last opening go, but the template row stays, as the new ones are copied from
    // it.
    for (Transform* const row : rows.GetChildren())
        if (row != &weaponRow->GetTransform())
            Destroy(row->GetGameObject());
    const GameManager& game = *GameManager::instance;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
    {
        // For gear, every kind from Gear upwards in the order of WeaponSlot fits, so reordering
        // that enum changes what is offered.
        const bool fits = slot == SLOT_PRIMARY     ? entry->slot == WeaponSlot::Primary
                          : slot == SLOT_SECONDARY ? entry->slot == WeaponSlot::Secondary
                                                   : entry->slot >= WeaponSlot::Gear;
        // Hidden weapons are left out even if the player has all weapons; the rest need that
        // setting or must be available to his team.
        if (!fits || entry->hidden ||
            !(game.gameModeParameters.playerHasAllWeapons ||
              game.teamInfo.team.at(GameManager::PlayerTeam()).IsWeaponEntryAvailable(entry)))
            continue;
        Button& row = Instantiate(*weaponRow, {.parent = &rows});
        // The copy is switched on explicitly, so the template itself may stay inactive.
        row.GetGameObject().SetActive(true);
        row.GetGameObject().FindInChildren<Text>()->text = multiLangConst::GetValue(entry->name);
        row.onClick.AddListener(*this, [this, entry] { WeaponSelected(entry); });
    }
}

void LoadoutUi::CancelWeaponSelection()
{
    targetSlot = -1;
    weaponSelection->SetActive(false);
    minimapContainer->GetGameObject().SetActive(true);
}

void LoadoutUi::WeaponSelected(const Ref<WeaponEntry>& entry)
{
    // PutIn needs targetSlot, so this comes before CancelWeaponSelection resets it to -1. The
    // buttons are redrawn last, from the loadout as it then stands.
    GameManager::instance->loadout = PutIn(FpsActorController::instance->GetLoadout(), targetSlot, entry);
    CancelWeaponSelection();
    UpdateLoadout();
}

bool LoadoutUi::IsLargeEntry(const Ref<WeaponEntry>& entry)
{
    // An empty place is not large. A primary weapon counts as large too, but PutIn deals with the
    // primary slot before asking.
    return entry && (entry->slot == WeaponSlot::Primary || entry->slot == WeaponSlot::LargeGear);
}

LoadoutSet LoadoutUi::PutIn(LoadoutSet loadout, int slot, const Ref<WeaponEntry>& entry)
{
    // Works on its own copy; the caller stores the result.
    if (slot == SLOT_PRIMARY)
        loadout.primary = entry;
    else if (slot == SLOT_SECONDARY)
        loadout.secondary = entry;
    else if (IsLargeEntry(entry))
    {
        // With small A, B and C in the gear places, a large L chosen for the first gives B, L and
        // nothing: B moves up and C is dropped. Had the second place held something large or
        // nothing, C would move up instead. Chosen for the second place, L leaves A where it is.
        if (slot == SLOT_GEAR_1) // what is small moves up
            loadout.gear1 = loadout.gear2 && !IsLargeEntry(loadout.gear2) ? loadout.gear2 : loadout.gear3;
        loadout.gear2 = entry;
        loadout.gear3 = {};
    }
    else
        (slot == SLOT_GEAR_1 ? loadout.gear1 : slot == SLOT_GEAR_2 ? loadout.gear2 : loadout.gear3) = entry;
    return loadout;
}
