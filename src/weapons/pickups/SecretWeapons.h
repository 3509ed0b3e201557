#pragma once

#include "engine/physics/Listeners.h"
#include "engine/scene/Behaviour.h"

class AudioSource;
class WeaponEntry;

/// A hidden place where the player finds a weapon that is his from then on. Beside a trigger.
class SecretWeaponTrigger : public Behaviour, public TriggerListener
{
public:
    static void Describe(Class<SecretWeaponTrigger>& type);

    void Start() override;
    void OnTriggerEnter(Collider& other) override;

    std::string weaponName;
    int autoEquipSlot = 0;
    Ref<AudioSource> secretSound; // outside of this object, which disappears

private:
    void FindEntry();

    Ref<WeaponEntry> entry;
};

/// The same for a weapon that is his until the game ends.
class sswt : public Behaviour, public TriggerListener
{
public:
    static void Describe(Class<sswt>& type);

    void Start() override;
    void OnTriggerEnter(Collider& other) override;

    int autoEquipSlot = 0;
    Ref<AudioSource> secretSound;
    Ref<WeaponEntry> entry;
};
