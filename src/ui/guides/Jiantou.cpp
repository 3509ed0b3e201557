/*
 * Takes the main camera's rotation and moves to its target's screen point at depth 0; without a
 * target it only turns, without a camera it does neither.
 */
#include "ui/guides/Jiantou.h"

#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

void Jiantou::Describe(Class<Jiantou>& type)
{
    type.Field("Target", &Jiantou::Target);
}

void Jiantou::Update()
{
    const Ref<Camera> eye = Camera::FindMain();
    if (!eye)
        return;
    GetTransform().SetRotation(eye->GetTransform().GetRotation());
    if (!Target)
        return;
    const Vector3 seen = eye->WorldToScreenPoint(Target->GetPosition());
    GetTransform().SetPosition({seen.x, seen.y, 0});
}
