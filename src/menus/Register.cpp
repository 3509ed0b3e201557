#include "menus/Register.h"

#include "engine/scene/Register.h"
#include "menus/InstantActionMaps.h"
#include "menus/MainMenu.h"
#include "menus/MapToggle.h"
#include "menus/PlayPanel.h"

void RegisterMenus()
{
    Register<InstantActionMaps>();
    Register<MainMenu>();
    Register<MapToggle>();
    Register<PlayPanel>();
}
