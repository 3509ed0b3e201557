#include "engine/render/Water.h"

#include "engine/scene/Class.h"

void Water::Describe(Class<Water>& type)
{
    type.Field("isPond", &Water::isPond);
    type.Field("shallow", &Water::shallow);
    type.Field("deep", &Water::deep);
}
