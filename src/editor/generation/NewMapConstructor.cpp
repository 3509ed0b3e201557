#include "editor/generation/NewMapConstructor.h"

#include "engine/content/Content.h"
#include "level/LevelColorGrading.h"
#include "level/TimeOfDay.h"
#include "maps/MapDescriptor.h"

void NewMapConstructor::EndSceneConstruction()
{
    const MapDescriptorDataV1 model =
        MapDescriptor::ParseData(Content::Read("levels/" + level + MapDescriptor::FILE_EXTENSION));
    model.timeOfDay.CopyTo(*TimeOfDay::instance);
    model.atmosphereData.CopyTo(*LevelColorGrading::instance, *TimeOfDay::instance);
    GeneratedSceneConstructor::EndSceneConstruction();
}
