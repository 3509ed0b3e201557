/*
 * Use slides the panel out to reach and arranges for Close to bring it back openFor seconds later.
 * Both go through MovePanel, which keeps a single Slide routine running.
 */
#include "SlidingDoor.h"

#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"

#include <algorithm>

void SlidingDoor::Describe(Class<SlidingDoor>& type)
{
    type.Field("panel", &SlidingDoor::panel);
    type.Field("reach", &SlidingDoor::reach).Edit(1).Range(0, 50);
    type.Field("speed", &SlidingDoor::speed).Edit(2).Range(0.1, 10);
    type.Field("openFor", &SlidingDoor::openFor).Edit(3);
    type.Method("Use", &SlidingDoor::Use);
    type.Method("Close", &SlidingDoor::Close);
}

void SlidingDoor::Use()
{
    MovePanel(reach);
    // Using the door again restarts the wait: with 5 seconds, uses at 0 and 3 close it at 8.
    CancelInvoke("Close");
    Invoke("Close", openFor);
}

void SlidingDoor::Close()
{
    MovePanel(0);
}

void SlidingDoor::MovePanel(float target)
{
    // Two slides at once would pull the panel towards different targets.
    StopRoutine("Slide");
    StartRoutine(Slide(target));
}

Routine SlidingDoor::Slide(float target)
{
    for (Vector3 position = panel->GetLocalPosition(); position.x != target; co_await NextFrame())
    {
        const float step = speed * Time::delta;
        // The last step covers only what is left, so x lands on the target and the loop can end.
        position.x += std::clamp(target - position.x, -step, step);
        panel->SetLocalPosition(position);
    }
}
