/*
 * Lets a flare ease from its launch velocity into a steady fall and destroys its object after
 * burnFor seconds.
 */
#include "Flare.h"

#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

void Flare::Describe(Class<Flare>& type)
{
    type.Field("burnFor", &Flare::burnFor).Edit(1).Range(1, 60);
    type.Field("fall", &Flare::fall).Edit(2);
    type.Method("BurnOut", &Flare::BurnOut);
}

void Flare::Start()
{
    // Finds the method by the name given in Describe, so the two must match.
    Invoke("BurnOut", burnFor);
}

void Flare::FixedUpdate()
{
    velocity += (Vector3{0, -fall, 0} - velocity) * Time::delta;
    GetTransform().SetPosition(GetTransform().GetPosition() + velocity * Time::delta);
}

void Flare::BurnOut()
{
    Destroy(GetGameObject());
}
