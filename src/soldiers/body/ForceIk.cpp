/*
 * Gives the ActorIk its hand targets once, at the start, and renews its aim each frame while there
 * is a look target.
 */
#include "soldiers/body/ForceIk.h"

#include "engine/scene/Class.h"
#include "soldiers/body/ActorIk.h"

void ForceIk::Describe(Class<ForceIk>& type)
{
    type.Field("ikTargetL", &ForceIk::ikTargetL);
    type.Field("ikTargetR", &ForceIk::ikTargetR);
    type.Field("lookTarget", &ForceIk::lookTarget);
}

void ForceIk::Start()
{
    ik = FindComponent<ActorIk>();
    ik->handTargetL = ikTargetL;
    ik->handTargetR = ikTargetR;
    // A hand without a target has its ik switched off rather than left as it was.
    ik->SetHandIkEnabled(static_cast<bool>(ikTargetL), static_cast<bool>(ikTargetR));
}

void ForceIk::Update()
{
    if (!lookTarget)
        return;
    ik->aimPoint = lookTarget->GetPosition();
    ik->weight = 1;
    ik->turnBody = false;
}
