/*
 * Reads the state of one weapon on each Update and writes it to whichever outputs are set. One
 * value, isReady, drives the tint and the two objects, while the text also tells reloading apart.
 * Without a weapon the outputs stay as they were.
 */
#include "ui/loadout/WeaponStatusIndicator.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "weapons/Weapon.h"

void WeaponStatusIndicator::Describe(Class<WeaponStatusIndicator>& type)
{
    type.Field("weapon", &WeaponStatusIndicator::weapon);
    type.Field("ignoreUnholster", &WeaponStatusIndicator::ignoreUnholster);
    type.Field("ignoreCooldown", &WeaponStatusIndicator::ignoreCooldown);
    type.Field("textIndicator", &WeaponStatusIndicator::textIndicator);
    type.Field("readyText", &WeaponStatusIndicator::readyText);
    type.Field("notReadyText", &WeaponStatusIndicator::notReadyText);
    type.Field("reloadText", &WeaponStatusIndicator::reloadText);
    type.Field("tintTargets", &WeaponStatusIndicator::tintTargets);
    type.Field("readyColor", &WeaponStatusIndicator::readyColor);
    type.Field("notReadyColor", &WeaponStatusIndicator::notReadyColor);
    type.Field("readyObject", &WeaponStatusIndicator::readyObject);
    type.Field("notReadyObject", &WeaponStatusIndicator::notReadyObject);
}

void WeaponStatusIndicator::Update()
{
    if (!weapon)
        return;
    // Reloading rules readiness out whatever the flags say. With both flags set nothing else
    // counts; with ignoreCooldown cleared, a weapon that is cooling down isn't ready either.
    const bool isReady = !weapon->reloading && (ignoreUnholster || weapon->unholstered) &&
                         (ignoreCooldown || !weapon->CoolingDown());
    // Reloading is asked first, since isReady is false then too and reloadText would never show.
    if (textIndicator)
        textIndicator->text = weapon->reloading ? reloadText : isReady ? readyText : notReadyText;
    for (const Ref<Graphic>& graphic : tintTargets)
        graphic->color = isReady ? readyColor : notReadyColor;
    if (readyObject)
        readyObject->SetActive(isReady);
    if (notReadyObject)
        notReadyObject->SetActive(!isReady);
}
