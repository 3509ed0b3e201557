/*
 * Measures the animation step by itself for a hundred soldiers made from one template, and
 * optionally the reading of bone poses after it. Two ordinary world frames come before the timed
 * loop, which then calls the animators' common update directly and leaves the rest of the frame
 * out. Gaze is registered before the template is read, because the template names it as a
 * component.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

namespace
{
/// Looks ahead as soldiers do.
class Gaze : public Component, public AnimatorIkListener
{
public:
    void OnAnimatorIK() override
    {
        Animator& animator = GetComponent<Animator>();
        // The offset follows the world's axes, not the way the soldier faces: one who stands at
        // (5, 0, 0) looks at (25, 1, 40).
        animator.SetLookAtPosition(GetTransform().GetPosition() + Vector3{20, 1, 40});
        animator.SetLookAtWeight(1, 1, 1);
    }
};

/// A hundred soldiers who run, aim and look, with both hands on their weapons: one frame.
void AnimateSoldiers(benchmark::State& state)
{
    Engine::Start(InProject("content"));
    Register<Gaze>();
    const GameObject& soldier =
        ReadTemplate(R"({ "use": "soldiers/body", "components": { "Gaze": {} } })", "bench");
    std::vector<Ref<Animator>> soldiers;
    for (int i = 0; i < 100; ++i)
    {
        Animator& animator =
            Instantiate(soldier, {.position = Vector3{static_cast<float>(i), 0, 0}}).GetComponent<Animator>();
        animator.SetFloat("movement y", 3.8f);
        animator.SetBool("moving", true);
        soldiers.push_back(animator);
    }
    World::RunFrame(1 / 60.0f);
    World::RunFrame(1 / 60.0f);
    for (auto _ : state)
    {
        Animator::UpdateAll();
        // Argument 1 adds the world poses of five bones for each soldier, 500 reads per iteration,
        // so the gap between the two cases is the price of reading.
        if (state.range(0))
            for (const Ref<Animator>& animator : soldiers)
                for (const HumanBodyBones bone :
                     {HumanBodyBones::LeftHand, HumanBodyBones::RightHand, HumanBodyBones::Head,
                      HumanBodyBones::LeftFoot, HumanBodyBones::RightFoot})
                {
                    auto pose = animator->GetBoneTransform(bone)->GetWorld();
                    benchmark::DoNotOptimize(pose);
                }
    }
    World::Clear();
}
BENCHMARK(AnimateSoldiers)->ArgName("read")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
} // namespace
