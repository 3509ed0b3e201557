#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class Graphic;
class SpawnPoint;

/// Shows whose a place is, and flashes while somebody takes it.
class BattleFlagPanel : public Behaviour
{
public:
    static void Describe(Class<BattleFlagPanel>& type);

    void SetSpawn(SpawnPoint& place);
    void SetOwner(int team);

    Ref<Graphic> targetGraphic;
    Ref<SpawnPoint> spawn;

private:
    Routine UpdateColor();
};
