#include "editor/Register.h"

#include "editor/MapEditor.h"
#include "engine/scene/Register.h"

void RegisterEditor()
{
    Register<MapEditor>();
}
