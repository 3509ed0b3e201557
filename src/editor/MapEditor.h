#pragma once

#include "maps/EditedMap.h"

/// The middle of the editor's scene.
class MapEditor : public EditedMap
{
};
