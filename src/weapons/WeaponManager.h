#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/WeaponEntry.h"

/// Every weapon that soldiers can carry.
class WeaponManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    static inline Ref<WeaponManager> instance;

    std::vector<Ref<WeaponEntry>> allWeapons;
};
