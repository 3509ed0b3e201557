#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Fighter;
class AudioSource;
class Material;
class WeaponEntry;

/// A weapon that waits in the level for the player, and perhaps his squad.
class WeaponPickup : public Behaviour
{
public:
    static void Describe(Class<WeaponPickup>& type);

    void Start() override;
    void Update() override;

    Ref<Material> blueprintMaterial; // the weapon is shown in it
    Ref<WeaponEntry> entry;
    int slot = 0;
    bool autoEquip = false, affectSquadmates = false;
    Ref<Transform> modelParent;    // none: it isn't shown
    Ref<AudioSource> audio;        // outside of this object, which disappears
    float spareAmmoMultiplier = 1; // always gives whole magazines

private:
    void PickupEntry();
    void GiveEntryToActor(Fighter& actor);
};
