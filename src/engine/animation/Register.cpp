/*
 * Makes the animation classes known to the engine: registers them, ties three of them to folders
 * of .json files that they read themselves, and hooks their updates to moments of the world.
 * Animator has two hooks, one for physics and one for animation.
 */
#include "engine/animation/Register.h"

#include "engine/animation/Animation.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/animation/BlendShapes.h"
#include "engine/animation/Strut.h"
#include "engine/animation/body/Skeleton.h"
#include "engine/content/Content.h"
#include "engine/scene/Register.h"
#include "engine/scene/World.h"

namespace
{
/// The folder of that name holds files that describe such things.
template <class T>
void AddKind(const char* folder)
{
    Content::AddKind({folder, folder, ".json",
                      [](const std::string& file) -> Object& { return T::Read(Content::Read(file), file); }});
}
} // namespace

void RegisterAnimationClasses()
{
    Register<Skeleton>();
    Register<AnimationClip>();
    Register<AnimatorController>();
    Register<Animator>();
    Register<Animation>();
    Register<BlendShapes>();
    Register<Strut>();
    AddKind<Skeleton>("skeletons");
    AddKind<AnimationClip>("clips");
    AddKind<AnimatorController>("animators");
    World::At(Moment::Physics, Animator::UpdateInStep);
    World::At(Moment::Animation, Animator::UpdateAll);
    World::At(Moment::Animation, Animation::UpdateAll);
    World::At(Moment::Animation, BlendShapes::UpdateAll);
    // Struts take their places from objects that animators may have moved, so this is entered
    // after those.
    World::At(Moment::Animation, Strut::UpdateAll);
}
