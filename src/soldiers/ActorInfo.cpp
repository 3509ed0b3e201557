/*
 * Keeps a soldier's label over his place on the screen and shows his name, health and team colour.
 * LateUpdate projects Target through the main camera, so Target and RectTrans must be set by then.
 */
#include "soldiers/ActorInfo.h"

#include "battle/GlobalCache.h"
#include "core/TeamPaint.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

void ActorInfo::Describe(Class<ActorInfo>& type)
{
    type.Field("Target", &ActorInfo::Target);
    type.Field("RectTrans", &ActorInfo::RectTrans);
    type.Field("ActorName", &ActorInfo::ActorName);
    type.Field("ActorHealth", &ActorInfo::ActorHealth);
}

void ActorInfo::LateUpdate()
{
    const Ref<Camera> camera = GlobalCache::GetMainCamera();
    // Without a camera the label stays as it was.
    if (!camera)
        return;
    GetTransform().SetPositionAndRotation({}, {}); // the canvas below stays on the screen
    const Vector3 place = camera->WorldToScreenPoint(Target->GetPosition());
    // A point behind the camera has a negative depth and would otherwise still be drawn.
    RectTrans->GetGameObject().SetActive(place.z > 0);
    RectTrans->SetPosition({place.x, place.y, 0});
}

void ActorInfo::Begin(const std::string& name)
{
    ActorName->text = name;
    SetHealth(1);
}

void ActorInfo::SetHealth(float share)
{
    // A share of the full bar, where 1 is full health as in Begin.
    ActorHealth->fillAmount = share;
}

void ActorInfo::ChangeColor(const Color& color)
{
    ActorName->color = ActorHealth->color = PaintTeam(color);
}
