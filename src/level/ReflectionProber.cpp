/*
 * Lifts two probes off the terrain, renders one in the level's own light and the other through
 * night vision, and lets the size of their boxes decide which one holds. TimeOfDay has to know its
 * lights before SetupProbes is called, as the routine changes and restores them.
 */
#include "level/ReflectionProber.h"

#include "engine/render/ReflectionProbe.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "level/TimeOfDay.h"

#include <algorithm>

void ReflectionProber::Describe(Class<ReflectionProber>& type)
{
    type.Field("normalProbe", &ReflectionProber::normalProbe);
    type.Field("nightVisionProbe", &ReflectionProber::nightVisionProbe);
    type.Field("enabledBounds", &ReflectionProber::enabledBounds);
    type.Field("disabledBounds", &ReflectionProber::disabledBounds);
}

void ReflectionProber::SetupProbes()
{
    constexpr float eyeLevel = 4; // metres above whatever ground the level has here
    if (const Terrain* const land = FindActive<Terrain>())
        for (const Ref<ReflectionProbe>& probe : {normalProbe, nightVisionProbe})
        {
            Vector3 place = probe->GetTransform().GetPosition();
            // Raises a probe but never lowers it: over ground at 10, one at 12 goes to 14 and one
            // at 20 stays.
            place.y = std::max(place.y, land->GetHeight(place.x, place.z) + eyeLevel);
            probe->GetTransform().SetPosition(place);
        }
    StartRoutine(RenderProbes());
}

Routine ReflectionProber::RenderProbes()
{
    normalProbe->Render();
    co_await EndOfFrame();
    if (!TimeOfDay::instance)
    {
        Reset();
        co_return;
    }
    // This also switches to the night vision probe, and ResetAtmosphere switches back, so the
    // normal one holds at the end.
    TimeOfDay::instance->ApplyNightvision();
    nightVisionProbe->Render();
    TimeOfDay::instance->ResetAtmosphere(); // or the battle's first picture would be a flash
}

void ReflectionProber::Switch(bool hasGoggles)
{
    // Only the boxes change hands. The pictures stay, so putting goggles on or off needs no new
    // render.
    normalProbe->size = hasGoggles ? disabledBounds : enabledBounds;
    nightVisionProbe->size = hasGoggles ? enabledBounds : disabledBounds;
}
