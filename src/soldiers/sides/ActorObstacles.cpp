/*
 * Carries a soldier up an obstacle along a path that Climb fixes once and Move follows by the
 * share of action that has passed.
 */
#include "soldiers/sides/ActorObstacles.h"

#include "core/Extensions.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Transform.h"
#include "soldiers/Actor.h"

void ActorObstacles::Climb(const Vector3& target)
{
    // Very long frames start no climb, since they would skip much of its 0.6 seconds.
    if (!actor.moving || !cooldownAction.TrueDone() || Time::delta >= 0.1f)
        return;
    const Vector3 position = actor.GetTransform().GetPosition(), way = target - position;
    flatWay = Normalize(ToGround(way));
    rise = way.y;
    // He starts 0.2 metres back, and the flat way is one metre long whatever the distance to the
    // target.
    start = position - flatWay * 0.2f;
    action.Start();
    cooldownAction.Start();
    PlayAnimation();
}

void ActorObstacles::PlayAnimation()
{
    if (!animationCooldown.TrueDone())
        return;
    animationCooldown.Start();
    animationAction.Start();
    actor.animator->SetTrigger("climb obstacle");
}

/// Up first, then forward.
void ActorObstacles::Move() const
{
    // At half time he has a quarter of the way forward behind him but three quarters of the rise.
    const float share = action.Ratio(), rest = 1 - share;
    actor.GetTransform().SetPosition(start + flatWay * (share * share) +
                                     Vector3{0, rise * (1 - rest * rest), 0});
}

void Actor::CancelClimbObstacle()
{
    obstacles->action.Stop();
}

bool Actor::IsClimbingObstacle() const
{
    return !obstacles->action.TrueDone();
}
