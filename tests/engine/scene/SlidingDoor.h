#pragma once

#include "Usable.h"
#include "engine/scene/Behaviour.h"

/// Slides its panel aside when somebody uses it, and back after a while.
class SlidingDoor : public Behaviour, public Usable
{
public:
    static void Describe(Class<SlidingDoor>& type);

    void Use() override;
    void Close();

private:
    void MovePanel(float target);
    Routine Slide(float target);

    Ref<Transform> panel;
    float reach = 1;   // metres
    float speed = 2;   // metres per second
    float openFor = 5; // seconds
};
