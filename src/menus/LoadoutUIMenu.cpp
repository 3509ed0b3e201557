/*
 * Lets the player equip himself before a battle, with two views that replace each other: the
 * soldier with his slots, and the list for one slot with a weapon on the stand. OpenWeaponSelector
 * leads to the second view, WeaponSelected only notes a choice there, and FinalizeSelection puts
 * it into loadout and stores it. Both ways back go through CancelWeaponSelection, which closes the
 * lists and shows loadout again. targetSlot is -1 while no slot is open.
 */
#include "menus/LoadoutUIMenu.h"

#include "core/PlayerMoments.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "menus/InstantActionMaps.h"
#include "menus/LivePicture.h"
#include "menus/StillModel.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/loadout/WeaponInfo.h"
#include "ui/loadout/WeaponPicture.h"
#include "ui/loadout/WeaponSelectedAD.h"
#include "ui/loadout/WeaponSelectionUi.h"
#include "ui/motion/UIAnimation.h"
#include "weapons/WeaponManager.h"

#include <utility>

void LoadoutUIMenu::Describe(Class<LoadoutUIMenu>& type)
{
#define FIELD(name) type.Field(#name, &LoadoutUIMenu::name)
    FIELD(loadoutContainer);
    FIELD(arsenalInspectorContainer);
    FIELD(primaryButton);
    FIELD(secondaryButton);
    FIELD(gear1Button);
    FIELD(gear2Button);
    FIELD(gear3Button);
    FIELD(largeGear2Button);
    FIELD(primaryWeaponSelection);
    FIELD(secondaryWeaponSelection);
    FIELD(gearWeaponSelection);
    FIELD(largeGearWeaponSelection);
    FIELD(inspectorImage);
    FIELD(inspectorText);
    FIELD(inspectorWeaponInfo);
    FIELD(nothingSprite);
    FIELD(wpUIAnimation);
    FIELD(soldier);
    FIELD(soldierPicture);
    FIELD(stand);
    FIELD(picture);
#undef FIELD
    type.Method("FinalizeSelection", &LoadoutUIMenu::FinalizeSelection);
    type.Method("CancelWeaponSelection", &LoadoutUIMenu::CancelWeaponSelection);
    type.Method("StartGame", &LoadoutUIMenu::StartGame);
}

void LoadoutUIMenu::Awake()
{
    instance = *this;
    // The small and the large button of gear 2 open the same slot; UpdateLoadout shows one of them
    // at a time.
    const std::pair<Ref<Button>, int> slots[]{
        {primaryButton, LoadoutUi::SLOT_PRIMARY}, {secondaryButton, LoadoutUi::SLOT_SECONDARY},
        {gear1Button, LoadoutUi::SLOT_GEAR_1},    {gear2Button, LoadoutUi::SLOT_GEAR_2},
        {gear3Button, LoadoutUi::SLOT_GEAR_3},    {largeGear2Button, LoadoutUi::SLOT_GEAR_2}};
    // The slot is copied into the listener, because the array ends with this method.
    for (const auto& [button, slot] : slots)
        button->onClick.AddListener(*this, [this, slot = slot] { OpenWeaponSelector(slot); });
}

/// Nobody goes without a rifle, nor to his first battle without something against tanks.
void LoadoutUIMenu::OnEnable()
{
    // Comes before the loadout is loaded, so that the default is already saved by then. There must
    // be at least one large gear, or at() throws.
    if (!Preferences::Has("gear2"))
        LoadoutUi::SaveDefaultSlotEntry(LoadoutUi::SLOT_GEAR_2,
                                        WeaponManager::GetWeaponEntriesOfSlot(WeaponSlot::LargeGear).at(0));
    loadout = LoadoutUi::LoadInitialLoadout();
    if (!loadout.primary)
        loadout.primary = WeaponManager::GetWeaponEntriesOfSlot(WeaponSlot::Primary).at(0);
    // Also sets up the page when it opens: no slot is open, the lists are hidden and the buttons
    // are filled.
    CancelWeaponSelection();
}

void LoadoutUIMenu::UpdateLoadout() const
{
    UpdateLoadoutButton(*primaryButton, loadout.primary);
    UpdateLoadoutButton(*secondaryButton, loadout.secondary);
    UpdateLoadoutButton(*gear1Button, loadout.gear1);
    UpdateLoadoutButton(*gear2Button, loadout.gear2);
    UpdateLoadoutButton(*gear3Button, loadout.gear3);
    UpdateLoadoutButton(*largeGear2Button, loadout.gear2);
    const bool isLarge = LoadoutUi::IsLargeEntry(loadout.gear2);
    // A large thing in gear 2 takes the place of gear 2 and 3, so one button stands for both. Both
    // gear 2 buttons were filled above, whichever is seen.
    largeGear2Button->GetGameObject().SetActive(isLarge);
    gear2Button->GetGameObject().SetActive(!isLarge);
    gear3Button->GetGameObject().SetActive(!isLarge);
    ShowSoldier();
}

void LoadoutUIMenu::ShowSoldier() const
{
    // The soldier must have these children, nested in just this way, as the result is used at
    // once.
    Transform& hand = *soldier->GetTransform().FindChild("hips/spine/chest/weapon");
    // Inspect may have left a weapon on the stand and has switched the soldier off, so both are
    // undone here.
    StillModel::Clear(*stand);
    StillModel::Clear(hand);
    soldier->SetActive(true);
    StillModel::AddWeapon(loadout.primary, hand, soldier->GetLayer());
    soldierPicture->Refresh();
}

void LoadoutUIMenu::UpdateLoadoutButton(const Button& button, const Ref<WeaponEntry>& entry) const
{
    // An entry without a prefab counts as an empty slot.
    const bool isThere = entry && entry->prefab;
    const Transform& place = button.GetTransform();
    place.FindChild("Image")->GetComponent<Image>().sprite =
        isThere ? Ref<Sprite>(WeaponPicture::Find(*entry)) : nothingSprite;
    place.FindChild("Label")->GetComponent<Text>().text = isThere ? entry->name : "未装备";
}

void LoadoutUIMenu::OpenWeaponSelector(int slot)
{
    targetSlot = slot;
    selectedWeaponEntry = LoadoutUi::PlaceOf(loadout, slot);
    // What lies in gear 2 now decides which list opens: the large one comes only if a large thing
    // is there already.
    const bool isLarge = slot == LoadoutUi::SLOT_GEAR_2 && LoadoutUi::IsLargeEntry(loadout.gear2);
    // Show gives back the card of the present weapon, which WeaponSelected needs to unmark it
    // later.
    selectUI = (slot == LoadoutUi::SLOT_PRIMARY     ? primaryWeaponSelection
                : slot == LoadoutUi::SLOT_SECONDARY ? secondaryWeaponSelection
                : isLarge                           ? largeGearWeaponSelection
                                                    : gearWeaponSelection)
                   ->Show(selectedWeaponEntry);
    loadoutContainer->SetActive(false);
    soldierPicture->GetGameObject().SetActive(false);
    arsenalInspectorContainer->SetActive(true);
    Inspect(selectedWeaponEntry);
}

void LoadoutUIMenu::WeaponSelected(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card)
{
    // The old card is unmarked before the new one is marked, so choosing the same card twice
    // leaves it marked.
    if (selectUI)
        selectUI->SetChosen(false);
    selectUI = card;
    card.SetChosen(true);
    // loadout stays untouched until FinalizeSelection, so cancelling has nothing to undo.
    selectedWeaponEntry = entry;
    Inspect(entry);
    wpUIAnimation->Show();
    playerMoments.onWeaponChosen.Raise();
}

void LoadoutUIMenu::Inspect(const Ref<WeaponEntry>& entry) const
{
    constexpr float longest = 1.4f; // metres on the stand
    inspectorImage->sprite = entry ? Ref<Sprite>(WeaponPicture::Find(*entry)) : nothingSprite;
    inspectorText->text = entry ? entry->name : "";
    inspectorWeaponInfo->UpdateWeaponInfo(entry);
    // Soldier and stand take turns: he is hidden while a weapon is inspected, and ShowSoldier
    // brings him back.
    soldier->SetActive(false);
    StillModel::Clear(*stand);
    // With no model the stand stays empty, and there is nothing to fit.
    if (GameObject* const model = StillModel::AddWeapon(entry, *stand, stand->GetGameObject().GetLayer()))
        StillModel::Fit(*model, longest);
    picture->Refresh();
}

void LoadoutUIMenu::FinalizeSelection()
{
    if (targetSlot == -1)
        return;
    // PutIn is evaluated first and still sees the old loadout. The exchange then hands that old
    // one out, so StoreChanges can compare the two.
    const LoadoutSet before =
        std::exchange(loadout, LoadoutUi::PutIn(loadout, targetSlot, selectedWeaponEntry));
    LoadoutUi::StoreChanges(before, loadout);
    // Nothing is lost by this, as loadout has the new weapon already; it only closes the view.
    CancelWeaponSelection();
}

void LoadoutUIMenu::CancelWeaponSelection()
{
    targetSlot = -1;
    // The lists close first, so the soldier's picture is active again when UpdateLoadout refreshes
    // it.
    CloseLists();
    UpdateLoadout();
}

void LoadoutUIMenu::CloseLists() const
{
    for (const Ref<WeaponSelectionUi>& list :
         {primaryWeaponSelection, secondaryWeaponSelection, gearWeaponSelection, largeGearWeaponSelection})
        list->Hide();
    arsenalInspectorContainer->SetActive(false);
    loadoutContainer->SetActive(true);
    soldierPicture->GetGameObject().SetActive(true);
}

void LoadoutUIMenu::StartGame()
{
    // Raised before the start, so the listeners hear of it before the level is asked for.
    playerMoments.onBattleChosen.Raise();
    // Begin looks at this page there and takes loadout from it if it is active.
    InstantActionMaps::instance->StartGame();
}
