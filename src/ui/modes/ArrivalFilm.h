#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class SpecOpsMode;

/// Shows how the squad jumps out of its helicopter. A key goes on to what comes next.
class ArrivalFilm : public Behaviour
{
public:
    static void Describe(Class<ArrivalFilm>& type);

    void Awake() override;

    Ref<GameObject> introCinematicPrefab;

private:
    Routine Play();
    Routine WaitOrSkip(float seconds);

    Ref<SpecOpsMode> mode;
};
