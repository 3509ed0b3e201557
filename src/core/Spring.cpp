/*
 * Advances a damped spring by one frame in equal substeps, velocity first, then the bounded
 * position.
 */
#include "core/Spring.h"

#include "engine/scene/Time.h"

void Spring::Update()
{
    const float h = Time::delta / static_cast<float>(iterations);
    for (int i = 0; i < iterations; ++i)
    {
        velocity -= (position * spring + velocity * drag) * h;
        position = Max(min, Min(max, position + velocity * h));
    }
}
