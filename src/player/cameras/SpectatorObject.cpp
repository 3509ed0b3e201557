/*
 * Removes its object at Start if destroyInSpectatorMode equals the battle's spectating state: true
 * removes it for spectators, false for players.
 */
#include "player/cameras/SpectatorObject.h"

#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"

void SpectatorObject::Describe(Class<SpectatorObject>& type)
{
    type.Field("destroyInSpectatorMode", &SpectatorObject::destroyInSpectatorMode);
}

void SpectatorObject::Start()
{
    if (destroyInSpectatorMode == CurrentBattle::IsSpectating())
        Destroy(GetGameObject());
}
