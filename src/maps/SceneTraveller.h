#pragma once

#include "engine/scene/Behaviour.h"

/// Comes along into the next scene if it is told to, and ends with the one after that.
class SceneTraveller : public Behaviour
{
public:
    void PersistToNextScene();

private:
    bool persist = false;
};
