#pragma once

#include "engine/scene/Behaviour.h"

class Text;

/// How many battalions the player has, and how many he can have.
class BattalionLabel : public Behaviour
{
public:
    static void Describe(Class<BattalionLabel>& type);

    void UpdateLabel();

    Ref<Text> text;
};
