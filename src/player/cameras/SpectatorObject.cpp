#include "player/cameras/SpectatorObject.h"

#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"

void SpectatorObject::Describe(Class<SpectatorObject>& type)
{
    type.Field("destroyInSpectatorMode", &SpectatorObject::destroyInSpectatorMode);
}

void SpectatorObject::Start()
{
    if (destroyInSpectatorMode == GameManager::IsSpectating())
        Destroy(GetGameObject());
}
