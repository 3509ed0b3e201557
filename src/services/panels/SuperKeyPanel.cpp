/*
 * Turns clicks on a panel into changes of the running battle. The switches write shared flags in
 * SuperKey, while fast time is remembered here and applied to Time::scale by Update. Further
 * buttons end the battle, hand the player one catalogue weapon after another, or wipe the stored
 * preferences once a dialog has been answered with yes.
 */
#include "services/panels/SuperKeyPanel.h"

#include "battle/CurrentBattle.h"
#include "core/SuperKey.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "modes/GameModeBase.h"
#include "player/FpsActorController.h"
#include "services/panels/UIManager.h"
#include "soldiers/Actor.h"
#include "ui/loadout/LoadoutUi.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

#include <cmath>

namespace
{
constexpr float fastTime = 5;
}

void SuperKeyPanel::Describe(Class<SuperKeyPanel>& type)
{
    type.Field("canvas", &SuperKeyPanel::canvas);
    type.Field("obj", &SuperKeyPanel::obj);
    type.Field("btn", &SuperKeyPanel::btn);
    type.Method("OnClickSwitchOpen", &SuperKeyPanel::OnClickSwitchOpen);
    type.Method("SetTakeDamage", &SuperKeyPanel::SetTakeDamage);
    type.Method("SetInfiniteAmmo", &SuperKeyPanel::SetInfiniteAmmo);
    type.Method("SetFastMovement", &SuperKeyPanel::SetFastMovement);
    type.Method("SetFastTimeScale", &SuperKeyPanel::SetFastTimeScale);
    type.Method("AskToDelete", &SuperKeyPanel::AskToDelete);
    type.Method("OnClickDelete", &SuperKeyPanel::OnClickDelete);
    type.Method("GameOver", &SuperKeyPanel::GameOver);
    type.Method("TestGiveEntryToPlayer", &SuperKeyPanel::TestGiveEntryToPlayer);
}

void SuperKeyPanel::Update()
{
    canvas->SetEnabled(SuperKey::isOffered && CurrentBattle::IsIngame() && !LoadoutUi::IsOpen());
    // Other scales than 1 and 5 are left alone, so a pause keeps its hold. In battle 1 becomes 5
    // again afterwards; outside it 5 falls back to 1 although the switch stays on.
    if (isFastTime && (Time::scale == 1 || Time::scale == fastTime)) // every pause ends at the usual speed
        Time::scale = CurrentBattle::IsIngame() ? fastTime : 1;
}

void SuperKeyPanel::OnClickSwitchOpen()
{
    // The label is chosen after the switch, so it names what the next click will do.
    obj->SetActive(!obj->IsActiveSelf());
    btn->text = obj->IsActiveSelf() ? "关闭金手指" : "打开金手指";
}

void SuperKeyPanel::SetTakeDamage(bool value)
{
    SuperKey::IsUnhurt = value;
}

void SuperKeyPanel::SetInfiniteAmmo(bool value)
{
    SuperKey::IsInfiniteAmmo = value;
}

void SuperKeyPanel::SetFastMovement(bool value)
{
    SuperKey::IsFastMovement = value;
}

void SuperKeyPanel::SetFastTimeScale(bool value)
{
    isFastTime = value; // the steps of physics stay as short as ever
    if (!value && Time::scale == fastTime)
        Time::scale = 1;
}

void SuperKeyPanel::AskToDelete()
{
    // The empty lambda still counts as an answer, so ShowDialog offers yes and no instead of the
    // single confirm button.
    UIManager::GetInstance()->ShowDialog(
        "删除所有记录", [this] { OnClickDelete(); }, [] {});
}

void SuperKeyPanel::OnClickDelete()
{
    // The league's experience and the marks of taken rewards are kept here too and go with the
    // rest.
    Preferences::DeleteAll();
    Preferences::Save();
}

void SuperKeyPanel::GameOver(int team)
{
    GameModeBase::instance->Win(team);
}

void SuperKeyPanel::TestGiveEntryToPlayer(bool add)
{
    const auto& weapons = WeaponManager::instance->weapons;
    const int count = static_cast<int>(weapons.size());
    // Adding count - 1 steps back without going below zero: with 4 weapons, 0 becomes 3 and then
    // 2. The catalogue must not be empty, because count is the divisor.
    testIndex = (testIndex + (add ? 1 : count - 1)) % count;
    Actor& soldier = *FpsActorController::instance->actor;
    Weapon& weapon = *soldier.EquipNewWeaponEntry(weapons[testIndex], 0, true);
    const int magazine = weapon.configuration.ammo;
    // The second test also keeps the division below from a divisor of zero.
    if (weapon.spareAmmo < 1 || magazine <= 0)
        return;
    // Halves count as the even number beside them.
    const double magazines = std::nearbyint(static_cast<double>(weapon.spareAmmo) / magazine);
    // Spare rounds become whole magazines: with 30 to a magazine, 100 turn into 90, and 75, which
    // is 2.5 magazines, into 60.
    weapon.spareAmmo = static_cast<int>(magazines) * magazine;
    soldier.controller->OnAmmoChanged();
}
