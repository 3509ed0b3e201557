#pragma once

#include "engine/scene/Behaviour.h"
#include "soldiers/DamageInfo.h"

class Actor;

/// Whatever can be damaged.
class Hurtable : public Behaviour
{
public:
    static void Describe(Class<Hurtable>& type);

    /// Whether it did any harm. The source is the soldier behind it, if there is one.
    virtual bool Damage(Ref<Actor>, const DamageInfo&) { return false; }

    void EnableHurtByMagma() { canHurtByMagma = true; }

    int team = 0;               // 0 blue, 1 red, -1 none
    bool canHurtByMagma = true; // not again within two seconds
};
