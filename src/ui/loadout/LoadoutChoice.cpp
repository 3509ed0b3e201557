/*
 * Lets the player change one place of his loadout at a time. OpenWeaponSelector notes the place
 * and its present entry and shows the fitting list; each tap on a card goes through
 * WeaponSelected, which changes only the pending entry and the inspector. FinalizeSelection puts
 * that entry into the battle's loadout, stores the difference and redraws the buttons, while
 * CancelWeaponSelection leaves the loadout alone. A targetSlot of -1 means that no choice is
 * pending.
 */
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/PlayerMoments.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/loadout/WeaponInfo.h"
#include "ui/loadout/WeaponPicture.h"
#include "ui/loadout/WeaponSelectedAD.h"
#include "ui/loadout/WeaponSelectionUi.h"

#include <utility>

namespace
{
/// His choice, or what he carries and will get where nobody has one.
LoadoutSet GetShownLoadout()
{
    // Where the mode issues weapons, the battle's loadout isn't consulted: a dead player sees what
    // the mode will give him, a living one what he has on him.
    if (!GameModeBase::instance->issuesWeapons)
        return CurrentBattle::instance->loadout;
    const Ref<Actor> player = ActorManager::instance->player;
    return player->dead ? GameModeBase::instance->GetLoadout(*player)
                        : ActorManager::CopyLoadoutOfActor(*player);
}
} // namespace

void LoadoutUi::UpdateLoadout()
{
    const LoadoutSet loadout = GetShownLoadout();
    const bool isLarge = IsLargeEntry(loadout.gear2);
    UpdateLoadoutButton(*primaryButton, loadout.primary);
    UpdateLoadoutButton(*secondaryButton, loadout.secondary);
    UpdateLoadoutButton(*gear1Button, loadout.gear1);
    UpdateLoadoutButton(*gear2Button, loadout.gear2);
    UpdateLoadoutButton(*gear3Button, loadout.gear3);
    // Both buttons for the second gear place get the same entry, and only one is visible: the
    // large one stands in for the second and third together.
    UpdateLoadoutButton(*largeGear2Button, loadout.gear2);
    largeGear2Button->GetGameObject().SetActive(isLarge);
    gear2Button->GetGameObject().SetActive(!isLarge);
    gear3Button->GetGameObject().SetActive(!isLarge);
}

void LoadoutUi::UpdateLoadoutButton(Button& button, const Ref<WeaponEntry>& entry) const
{
    button.SetEnabled(!GameModeBase::instance->issuesWeapons);
    const Transform& place = button.GetTransform();
    // The children are found by name, so the button's layout has to keep "Image" and "Label".
    Ref<Transform>(place.FindChild("Image"))->GetComponent<Image>().sprite =
        entry ? Ref<Sprite>(WeaponPicture::Find(*entry)) : nothingSprite;
    Ref<Transform>(place.FindChild("Label"))->GetComponent<Text>().text =
        Texts::GetValue(entry ? entry->name : "未装备");
}

void LoadoutUi::OpenWeaponSelector(int slot)
{
    targetSlot = slot;
    // Starting with the present entry means that confirming without a tap on a card changes
    // nothing.
    selectedWeaponEntry = PlaceOf(CurrentBattle::instance->loadout, slot);
    selectUI = (slot == SLOT_PRIMARY     ? primaryWeaponSelection
                : slot == SLOT_SECONDARY ? secondaryWeaponSelection
                                         : gearWeaponSelection)
                   ->Show(selectedWeaponEntry);
    SetLoadoutVisible(false);
    SetMinimapVisible(false);
    arsenalInspectorContainer->SetActive(true);
    Inspect(selectedWeaponEntry);
}

void LoadoutUi::Inspect(const Ref<WeaponEntry>& entry)
{
    inspectorImage->sprite = entry ? Ref<Sprite>(WeaponPicture::Find(*entry)) : nothingSprite;
    inspectorText->text = entry ? Texts::GetValue(entry->name) : "";
    inspectorWeaponInfo->UpdateWeaponInfo(entry);
}

void LoadoutUi::WeaponSelected(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card)
{
    Inspect(entry);
    // The old mark goes before the new one is set, so a second tap on the same card leaves it
    // chosen.
    if (selectUI)
        selectUI->SetChosen(false);
    selectUI = card;
    card.SetChosen(true);
    playerMoments.onWeaponChosen.Raise();
    selectedWeaponEntry = entry;
}

void LoadoutUi::CloseLists()
{
    primaryWeaponSelection->Hide();
    secondaryWeaponSelection->Hide();
    gearWeaponSelection->Hide();
    SetLoadoutVisible(true);
    SetMinimapVisible(true);
    arsenalInspectorContainer->SetActive(false);
}

void LoadoutUi::FinalizeSelection()
{
    CloseLists();
    // PlaceOf would read outside its table with -1.
    if (targetSlot == -1)
        return;
    LoadoutSet& loadout = CurrentBattle::instance->loadout;
    // PutIn works on a copy, so the old loadout is still whole when exchange hands it over. It is
    // needed in full, because one choice can change three places.
    const LoadoutSet before = std::exchange(loadout, PutIn(loadout, targetSlot, selectedWeaponEntry));
    StoreChanges(before, loadout);
    targetSlot = -1;
    UpdateLoadout();
}

void LoadoutUi::CancelWeaponSelection()
{
    CloseLists();
    targetSlot = -1;
}

bool LoadoutUi::IsLargeEntry(const Ref<WeaponEntry>& entry)
{
    // A primary weapon counts as large too, which matters when it is carried as gear.
    return entry && (entry->slot == WeaponSlot::Primary || entry->slot == WeaponSlot::LargeGear);
}

// The reference points into the given loadout, so writing to it changes that loadout. The slot
// isn't checked and has to be from 0 to 4.
Ref<WeaponEntry>& LoadoutUi::PlaceOf(LoadoutSet& loadout, int slot)
{
    constexpr Ref<WeaponEntry> LoadoutSet::*places[]{&LoadoutSet::primary, &LoadoutSet::secondary,
                                                     &LoadoutSet::gear1, &LoadoutSet::gear2,
                                                     &LoadoutSet::gear3};
    return loadout.*places[slot];
}

LoadoutSet LoadoutUi::PutIn(LoadoutSet loadout, int slot, const Ref<WeaponEntry>& entry)
{
    // A rifle in the primary place is large as well, but takes up just that one place. An empty
    // entry is never large, so it simply clears its place.
    const bool takesTwoPlaces = slot >= SLOT_GEAR_1 && IsLargeEntry(entry);
    if (!takesTwoPlaces)
    {
        PlaceOf(loadout, slot) = entry;
        return loadout;
    }
    // A large piece ends up in gear2 whichever gear place was tapped. With A, B and C in the three
    // places, choosing L for the first gives B, L and nothing; choosing it for the second or third
    // gives A, L and nothing. If neither B nor C is there to move, A stays.
    if (slot == SLOT_GEAR_1) // what is small moves up
        loadout.gear1 = loadout.gear2 && !IsLargeEntry(loadout.gear2)   ? loadout.gear2
                        : loadout.gear3 && !IsLargeEntry(loadout.gear3) ? loadout.gear3
                                                                        : loadout.gear1;
    loadout.gear2 = entry;
    loadout.gear3 = {};
    return loadout;
}
