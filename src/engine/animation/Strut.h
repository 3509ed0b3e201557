#pragma once

#include "engine/scene/Component.h"

/// Begins at one thing, and its y axis points away from another: forearms, pistons, ropes. Follows whatever
/// animators have moved.
class Strut : public Component
{
public:
    static void Describe(Class<Strut>& type);
    static void UpdateAll();

    Ref<Transform> from, awayFrom;
};
