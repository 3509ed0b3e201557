#include "editor/MapEditor.h"

#include "editor/MapEditorAssistant.h"
#include "engine/scene/Class.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"
#include "ui/map/MinimapCamera.h"

void MapEditor::Describe(Class<MapEditor>& type)
{
    type.Field("materialList", &MapEditor::materialList);
    type.Field("editorTerrain", &MapEditor::editorTerrain);
}

void MapEditorAssistant::Describe(Class<MapEditorAssistant>& type)
{
    type.Field("lateAwake", &MapEditorAssistant::lateAwake);
    type.Field("editor", &MapEditorAssistant::editor);
    type.Field("minimapCamera", &MapEditorAssistant::minimapCamera);
}
