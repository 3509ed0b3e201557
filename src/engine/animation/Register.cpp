#include "engine/animation/Register.h"

#include "engine/animation/Animation.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/animation/BlendShapes.h"
#include "engine/animation/Skeleton.h"
#include "engine/scene/Register.h"
#include "engine/scene/World.h"

void RegisterAnimationClasses()
{
    Register<Skeleton>();
    Register<AnimationClip>();
    Register<AnimatorController>();
    Register<Animator>();
    Register<Animation>();
    Register<BlendShapes>();
    World::At(Moment::Physics, Animator::UpdateInStep);
    World::At(Moment::Animation, Animator::UpdateAll);
    World::At(Moment::Animation, Animation::UpdateAll);
    World::At(Moment::Animation, BlendShapes::UpdateAll);
}
