/*
 * Registers the three gizmo prefabs under their names in the class description.
 */
#include "editor/gizmos/MeGizmos.h"

#include "engine/scene/Class.h"

void MeGizmos::Describe(Class<MeGizmos>& type)
{
    type.Field("translateGizmoPrefab", &MeGizmos::translateGizmoPrefab);
    type.Field("rotateGizmoPrefab", &MeGizmos::rotateGizmoPrefab);
    type.Field("scaleGizmoPrefab", &MeGizmos::scaleGizmoPrefab);
}
