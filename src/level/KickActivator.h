#pragma once

#include "engine/scene/Behaviour.h"

#include <vector>

/// Turns some objects on and others off when it is told to.
class Activator : public Behaviour
{
public:
    static void Describe(Class<Activator>& type);

    virtual void Trigger() { ActivateObjects(); }
    void ActivateObjects();

    std::vector<Ref<GameObject>> objectsToActivate, objectsToDeactivate;
};

/// The player's kick tells it to. What he kicks lies on the layer Kickable, below it.
class KickActivator : public Activator
{
public:
    static void Describe(Class<KickActivator>&) {}
};
