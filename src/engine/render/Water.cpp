/*
 * Finds the height of the sea among the active waters. Ponds are passed over, and of several seas
 * the last one visited counts.
 */
#include "engine/render/Water.h"

#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

void Water::Describe(Class<Water>& type)
{
    type.Field("isPond", &Water::isPond);
    type.Field("shallow", &Water::shallow);
    type.Field("deep", &Water::deep);
}

float Water::GetSeaLevel()
{
    float level = 0;
    EachActive<Water>([&](const Water& water) {
        if (!water.isPond)
            level = water.GetTransform().GetPosition().y;
    });
    return level;
}
