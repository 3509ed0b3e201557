#pragma once

#include "engine/scene/Behaviour.h"

/// Chooses between a detailed and a plain object, as the player's settings say.
class QualitySwitcher : public Behaviour
{
public:
    static void Describe(Class<QualitySwitcher>& type);

    void Awake() override;

    int hqLevel = 5; // the lowest quality that shows the detailed one
    Ref<GameObject> hqObject, lqObject, activeObject;
};
