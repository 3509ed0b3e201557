/*
 * Registers Trigger by name and switches two lists of objects, each entry of which must be set.
 */
#include "level/KickActivator.h"

#include "engine/scene/Class.h"

void Activator::Describe(Class<Activator>& type)
{
    type.Field("objectsToActivate", &Activator::objectsToActivate);
    type.Field("objectsToDeactivate", &Activator::objectsToDeactivate);
    type.Method("Trigger", &Activator::Trigger);
}

void Activator::ActivateObjects()
{
    for (const Ref<GameObject>& object : objectsToActivate)
        object->SetActive(true);
    // Runs second, so an object in both lists ends up off.
    for (const Ref<GameObject>& object : objectsToDeactivate)
        object->SetActive(false);
}
