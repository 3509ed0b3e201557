#pragma once

#include "engine/scene/Behaviour.h"

/// A hostile saucer, which ordinary shots don't harm.
class Ufo : public Behaviour
{
public:
    static void Describe(Class<Ufo>& type);

    void Damage();

    int health = 1; // hits
    bool dead = false;
};
