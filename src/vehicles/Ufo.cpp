#include "vehicles/Ufo.h"

#include "engine/scene/Class.h"

void Ufo::Describe(Class<Ufo>& type)
{
    type.Field("health", &Ufo::health);
}

void Ufo::Damage()
{
    if (!dead && --health <= 0)
        dead = true;
}
