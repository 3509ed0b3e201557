#pragma once

#include "support/Infiltrator.h"

class SpookOpsMode;

/// Plays where bots alone would wait for ever: through a haunted night, and at the head of a special
/// operation.
class Leader
{
public:
    explicit Leader(float skill);

    void Act(); // before each frame

private:
    void PlayNight();

    const SpookOpsMode* haunted; // none: another mode
    bool leadsOperation;
    StandIn hands;
    Infiltrator infiltrator;
};
