/*
 * Names the open map's material list and terrain as fields, so that scenes can fill them.
 */
#include "maps/EditedMap.h"

#include "engine/scene/Class.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/ground/MaterialList.h"

void EditedMap::Describe(Class<EditedMap>& type)
{
    type.Field("materialList", &EditedMap::materialList);
    type.Field("editorTerrain", &EditedMap::editorTerrain);
}
