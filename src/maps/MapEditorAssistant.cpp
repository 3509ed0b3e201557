#include "maps/MapEditorAssistant.h"

#include "engine/scene/Class.h"
#include "maps/EditedMap.h"
#include "ui/map/MinimapCamera.h"

void MapEditorAssistant::Describe(Class<MapEditorAssistant>& type)
{
    type.Field("lateAwake", &MapEditorAssistant::lateAwake);
    type.Field("editor", &MapEditorAssistant::editor);
    type.Field("minimapCamera", &MapEditorAssistant::minimapCamera);
}
