/*
 * Places a copy of a ready-made effect at the given point. The copy is not kept, so nothing here
 * can move or end it later.
 */
#include "level/Splashes.h"

#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"

void Splashes::CreateBulletSplashEffect(const Vector3& position)
{
    Instantiate(Content::Get<GameObject>("effects/bullet-splash"),
                {.position = position, .rotation = Quaternion()});
}

void Splashes::CreateSplashEffect(bool large, const Vector3& position)
{
    Instantiate(Content::Get<GameObject>(large ? "effects/splash" : "effects/splash-step"),
                {.position = position});
}
