#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/WeaponEntry.h"

class Button;

/// All weapons that the player may take for one kind of place.
class WeaponSelectionUi : public Behaviour
{
public:
    static void Describe(Class<WeaponSelectionUi>& type);

    Ref<GameObject> Show(const Ref<WeaponEntry>& current); // gives the frame around it
    void Hide();

    WeaponSlot slot = WeaponSlot::Primary; // gear: small and large
    Ref<Button> weaponEntryPrefab;
    std::vector<Ref<Button>> buttons; // the first one is for nothing

private:
    void Build();
    bool Offers(const Ref<WeaponEntry>& entry) const;
    void Add(const Ref<WeaponEntry>& entry);
};
