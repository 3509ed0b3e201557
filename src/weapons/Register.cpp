#include "weapons/Register.h"

#include "engine/scene/Register.h"
#include "weapons/DamageZone.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponManager.h"

void RegisterWeapons()
{
    Register<DamageZone>();
    Register<WeaponEntry>();
    Register<WeaponManager>();
    Register<Weapon>();
}
