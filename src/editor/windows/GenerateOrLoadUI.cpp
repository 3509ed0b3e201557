/*
 * Connects the three buttons of a start screen when it awakes: one shows the load dialog, one
 * opens a new map and one returns to the game's menu. It keeps no state of its own.
 */
#include "editor/windows/GenerateOrLoadUI.h"

#include "editor/NewMap.h"
#include "editor/windows/LoadMapUI.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "game/GameManager.h"

void GenerateOrLoadUI::Describe(Class<GenerateOrLoadUI>& type)
{
    type.Field("loadDialog", &GenerateOrLoadUI::loadDialog);
    type.Field("buttonLoad", &GenerateOrLoadUI::buttonLoad);
    type.Field("buttonGenerate", &GenerateOrLoadUI::buttonGenerate);
    type.Field("buttonExit", &GenerateOrLoadUI::buttonExit);
}

void GenerateOrLoadUI::Awake()
{
    buttonLoad->onClick.AddListener(*this, [this] { loadDialog->Show(); });
    buttonGenerate->onClick.AddListener(*this, OpenNewMap);
    buttonExit->onClick.AddListener(*this, [] { GameManager::ReturnToMenu(); });
}
