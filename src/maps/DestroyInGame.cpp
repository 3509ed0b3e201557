/*
 * Switches off and destroys its object on start unless an edited map exists.
 */
#include "maps/DestroyInGame.h"

#include "engine/scene/World.h"
#include "maps/EditedMap.h"

void DestroyInGame::Start()
{
    if (EditedMap::IsAvailable())
        return;
    GetGameObject().SetActive(false);
    Destroy(GetGameObject());
}
