/*
 * Declares an indicator that polls one weapon and passes its state on to a text, tinted graphics
 * and two objects.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class Graphic;
class Text;
class Weapon;

/// Shows whether a weapon is ready to fire.
class WeaponStatusIndicator : public Behaviour
{
public:
    static void Describe(Class<WeaponStatusIndicator>& type);

    void Update() override;

    Ref<Weapon> weapon;
    // A set flag keeps that condition from making the weapon unready; reloading still does.
    bool ignoreUnholster = true, ignoreCooldown = true;
    Ref<Text> textIndicator;
    std::string readyText, notReadyText, reloadText;
    std::vector<Ref<Graphic>> tintTargets;
    Color readyColor, notReadyColor;
    Ref<GameObject> readyObject, notReadyObject;
};
