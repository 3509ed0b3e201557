/*
 * Sets light and air before the base class ends the construction. A biome with a light prefab
 * supplies both; otherwise they are read from the map file of the named level.
 */
#include "editor/generation/NewMapConstructor.h"

#include "engine/content/Content.h"
#include "engine/scene/GameObject.h"
#include "level/LevelColorGrading.h"
#include "level/TimeOfDay.h"
#include "maps/MapDescriptor.h"
#include "maps/ground/TerrainBiomeData.h"

namespace
{
void Use(const TimeOfDayDataV1& light, const AtmosphereDataV1& air)
{
    // Both instances must exist by now. Air is copied second and also writes to TimeOfDay, so it
    // has the last word there.
    light.CopyTo(*TimeOfDay::instance);
    air.CopyTo(*LevelColorGrading::instance, *TimeOfDay::instance);
}
} // namespace

void NewMapConstructor::EndSceneConstruction()
{
    if (const Ref<GameObject>& light = biomeAsset.biome->timeOfDayPrefab)
    {
        const TimeOfDay& usual = light->GetComponent<TimeOfDay>();
        Use(TimeOfDayDataV1::From(usual),
            AtmosphereDataV1::From(light->GetComponent<LevelColorGrading>(), usual));
    }
    else
    {
        const MapDescriptorDataV1 model =
            MapDescriptor::ParseData(Content::Read("levels/" + level + MapDescriptor::FILE_EXTENSION));
        Use(model.timeOfDay, model.atmosphereData);
    }
    GeneratedSceneConstructor::EndSceneConstruction();
}
