#pragma once

#include "engine/scene/Routine.h"
#include "level/KickActivator.h"

/// Has lain here for a long time. Whoever kicks it calls the others.
class StrandedUfo : public KickActivator
{
public:
    static void Describe(Class<StrandedUfo>&) {}

    void Trigger() override;

private:
    Routine CallOthers();
};
