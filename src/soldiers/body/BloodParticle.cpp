/*
 * Lets a drop fall under gravity and returns it to the shared cache when its time is up or scenery
 * is in its way. OnEnable sets the time anew.
 */
#include "soldiers/body/BloodParticle.h"

#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "battle/GlobalCache.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

namespace
{
constexpr float LIFETIME = 5, LIFETIME_SECRET = 40; // seconds
} // namespace

void BloodParticle::OnEnable()
{
    const bool isSecret = CurrentBattle::GameParameters().bloodExplosions;
    expires = Time::now + (isSecret ? LIFETIME_SECRET : LIFETIME);
    if (isSecret)
        GetTransform().SetLocalScale({0.6f, 0.6f, 0.6f});
}

void BloodParticle::Update()
{
    velocity += Physics::gravity * Time::delta;
    const Vector3 position = GetTransform().GetPosition(), step = velocity * Time::delta;
    // The ray is as long as this frame's step, so a fast drop doesn't skip through a thin wall.
    if (Time::now > expires || Physics::Raycast({position, Normalize(step)}, Length(step), Layer::Scenery))
        GlobalCache::bloodParticle.Recycle(GetGameObject());
    else
        GetTransform().SetPosition(position + step);
}
