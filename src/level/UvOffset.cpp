#include "level/UvOffset.h"

#include "engine/render/Material.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

void UvOffset::Describe(Class<UvOffset>& type)
{
    type.Field("targetMaterial", &UvOffset::targetMaterial);
}

void UvOffset::Awake()
{
    if (targetMaterial.HasTarget()) // a copy may be of something that has lost it
        material = targetMaterial.Get();
    if (!material)
        SetEnabled(false);
}

void UvOffset::IncrementOffset(const Vector2& increment)
{
    if (material) // scripts may remove what it lies on
        SetOffset(material->textureOffset + increment);
}

void UvOffset::SetOffset(const Vector2& offset)
{
    material->textureOffset = offset;
    material->Refresh();
}

void UvAutoScroll::Describe(Class<UvAutoScroll>& type)
{
    type.Field("speed", &UvAutoScroll::speed);
}

void UvAutoScroll::Update()
{
    IncrementOffset(speed * Time::delta);
}
