#pragma once

#include "engine/scene/Behaviour.h"

class Text;
class Weapon;

/// A number on a weapon: how much is in it, or left for it.
class AmmoCountUiText : public Behaviour
{
public:
    static void Describe(Class<AmmoCountUiText>& type);

    void Start() override;
    void LateUpdate() override;

    bool spareAmmo = false;
    Ref<Text> text;
    Ref<Weapon> weapon; // none: the one it belongs to
};
