#pragma once

#include "engine/scene/Behaviour.h"

class Actor;
class Text;
class Weapon;

/// What the player sees of himself and of the battle while he fights.
class IngameUi : public Behaviour
{
public:
    static void Describe(Class<IngameUi>& type);

    void Awake() override { instance = *this; }

    void Show() {}
    void Hide() {}
    void SetHealth(float) {}
    void ShowVignette(float /*intensity*/, float /*duration*/) {}
    void SetWeapon(const Ref<Weapon>&) {}
    void SetAmmoText(int /*current*/, int /*spare*/) {}
    void SetBagAmmoText(int /*current*/, int /*spare*/, Text& /*currentText*/, Text& /*spareText*/) {}
    void SetSightText(const std::string&) {}
    void Heal() {}
    void Resupply() {}
    void ShowKillInfo(Ref<Actor> /*killer*/, Ref<Actor> /*dead*/) {}
    void UpdateContinuousKill(bool /*beKilledByBomb*/) {}
    void FlashVehicleBar(float) {}
    static void Hit() {} // the player has hit somebody

    static inline Ref<IngameUi> instance;

    Ref<GameObject> recoverHealthTip;
    Ref<Text> ResupplyAmmoText, ResupplyHPText;
    Ref<Text> PcurrentAmmo, PspareAmmo, ScurrentAmmo, SspareAmmo; // of the primary and the secondary weapon
};
