/*
 * Makes the team and the magma switch known by name.
 */
#include "soldiers/Hurtable.h"

#include "engine/scene/Class.h"

void Hurtable::Describe(Class<Hurtable>& type)
{
    type.Field("team", &Hurtable::team);
    type.Method("EnableHurtByMagma", &Hurtable::EnableHurtByMagma);
}
