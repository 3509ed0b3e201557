#include "ui/loadout/WeaponSelectionUi.h"

#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/loadout/WeaponPicture.h"
#include "weapons/WeaponManager.h"

void WeaponSelectionUi::Describe(Class<WeaponSelectionUi>& type)
{
    type.Field("slot", &WeaponSelectionUi::slot);
    type.Field("weaponEntryPrefab", &WeaponSelectionUi::weaponEntryPrefab);
}

Ref<GameObject> WeaponSelectionUi::Show(const Ref<WeaponEntry>& current)
{
    GetGameObject().SetActive(true);
    if (buttons.empty())
        Build();
    Ref<GameObject> chosen;
    for (const Ref<Button>& button : buttons)
    {
        GameObject& frame = button->GetTransform().FindChild("Frame")->GetGameObject();
        frame.SetActive(current && button->GetGameObject().name == current->name);
        if (frame.IsActiveSelf())
            chosen = frame;
    }
    return chosen;
}

void WeaponSelectionUi::Hide()
{
    GetGameObject().SetActive(false);
}

void WeaponSelectionUi::Build()
{
    Add({});
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (Offers(entry))
            Add(entry);
}

bool WeaponSelectionUi::Offers(const Ref<WeaponEntry>& entry) const
{
    const CurrentBattle& game = *CurrentBattle::instance;
    const bool fits =
        entry->slot == slot || (slot == WeaponSlot::Gear && entry->slot == WeaponSlot::LargeGear);
    return fits && !entry->hidden &&
           (game.gameModeParameters.playerHasAllWeapons ||
            game.teamInfo.team.at(CurrentBattle::PlayerTeam()).IsWeaponEntryAvailable(entry));
}

void WeaponSelectionUi::Add(const Ref<WeaponEntry>& entry)
{
    Button& button =
        Instantiate(*weaponEntryPrefab, {.parent = weaponEntryPrefab->GetTransform().GetParent()});
    GameObject& object = button.GetGameObject();
    object.SetActive(true);
    object.name = entry ? entry->name : "";
    object.GetTransform().FindChild("Image")->GetComponent<Image>().sprite =
        entry ? Ref<Sprite>(WeaponPicture::Find(*entry)) : LoadoutUi::instance->nothingSprite;
    object.GetTransform().FindChild("Label")->GetComponent<Text>().text =
        multiLangConst::GetValue(entry ? entry->name : "未装备");
    button.onClick.AddListener(*this,
                               [entry, &object] { LoadoutUi::instance->WeaponSelected(entry, object); });
    buttons.emplace_back(button);
}
