#pragma once

#include "engine/scene/Behaviour.h"

/// A message that goes by itself.
class ShortTip : public Behaviour
{
public:
    static void Describe(Class<ShortTip>& type);

    void Show();
    void Hide() { GetGameObject().SetActive(false); }

    float duration = 1; // seconds
};
