/*
 * Runs the small components that animate scenery in an otherwise empty world and compares them
 * with values worked out by hand. The fixture registers the level's types before each test, and
 * its TestWorld lives as long as the test does. Components that need settings before they start
 * are built on inactive objects, which are activated once everything is filled in. After that,
 * time passes only through Run, in frames of a sixtieth of a second, so results depend on
 * simulated and not on real time.
 */
#include "support/TestWorld.h"

#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "level/Lifetime.h"
#include "level/Register.h"
#include "level/scenery/Flickering.h"
#include "level/scenery/Followers.h"
#include "level/scenery/Motions.h"
#include "level/scenery/SpecialEffect.h"
#include "level/scenery/WindDirection.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>

namespace
{
class Scenery : public testing::Test
{
protected:
    void SetUp() override { RegisterLevel(); }

    static void Run(float seconds)
    {
        constexpr float frame = 1 / 60.0f;
        // Half a frame is taken off the limit so that rounding in the sum can't add a frame. For
        // 0.1 seconds the limit is about 0.092: the sixth frame starts at 0.083, and a seventh at
        // 0.1 is refused.
        for (float done = 0; done < seconds - frame / 2; done += frame)
            World::RunFrame(frame);
    }

    /// A thing below another one, as it stands in a template.
    template <class T>
    static T& AddBelow(const Vector3& scale, const std::function<void(T&)>& prepare)
    {
        GameObject& parent = GameObject::Create("Parent");
        // The parent stays inactive while the child is built and prepare fills its fields, so the
        // component first becomes active with its final settings and the parent's scale in place.
        parent.SetActive(false);
        parent.GetTransform().SetLocalScale(scale);
        GameObject& child = GameObject::Create("Child", &parent.GetTransform());
        T& component = child.AddComponent<T>();
        prepare(component);
        parent.SetActive(true);
        return component;
    }

    const TestWorld world;
};
} // namespace

TEST_F(Scenery, MovesByItself)
{
    const Transform& turned = AddBelow<Rotate>({1, 1, 1}, [](Rotate& rotate) {
                                  rotate.speed = {0, 30, 0};
                              }).GetTransform();
    // The child has to undo its parent's scale, so it ends at the reciprocals: 1/2, 1/1 and 1/4.
    const Transform& kept = AddBelow<KeepScale>({2, 1, 4}, [](KeepScale&) {}).GetTransform();
    const Transform& hovering = AddBelow<SineHover>({1, 1, 1}, [](SineHover& hover) {
                                    hover.amplitude = 2;
                                    hover.frequency = pi / 2;
                                }).GetTransform();
    // The hover follows the absolute clock and not the time since it was created, so the start
    // must be noted before running. With the frequency pi / 2, a full swing takes 4 seconds.
    const double start = Time::now;
    Run(2);
    EXPECT_NEAR(turned.GetRotation().GetEuler().y, 60, 0.1f);
    EXPECT_EQ(kept.GetLocalScale(), Vector3(0.5f, 1, 0.25f));
    EXPECT_NEAR(hovering.GetLocalPosition().y, 2 * std::sin((start + 2) * pi / 2), 0.02f);
}

TEST_F(Scenery, DoesAsItsTargetDoes)
{
    Transform& target = GameObject::Create("Target").GetTransform();
    const Transform& moved = AddBelow<InheritDeltaPosition>({1, 1, 1}, [&](InheritDeltaPosition& inherit) {
                                 inherit.target = target;
                                 inherit.multiplier = {1, -0.5f, 0};
                             }).GetTransform();
    const Transform& turned = AddBelow<InheritDeltaRotation>({1, 1, 1}, [&](InheritDeltaRotation& inherit) {
                                  inherit.target = target;
                                  inherit.multiplier = {1, 2, 1};
                              }).GetTransform();
    // The followers see the target at rest first, so that the jump afterwards counts as a change
    // and not as its starting place.
    Run(0.1f);
    target.SetPosition({3, 4, 5});
    target.SetRotation(Quaternion::Euler({0, 40, 0}));
    Run(0.1f);
    // The change (3, 4, 5) times (1, -0.5, 0) gives (3, -2, 0), and below, the yaw of 40 degrees
    // is doubled to 80.
    EXPECT_EQ(moved.GetLocalPosition(), Vector3(3, -2, 0));
    EXPECT_NEAR(turned.GetLocalRotation().GetEuler().y, 80, 0.1f);
}

TEST_F(Scenery, WindTurnsWithinItsBounds)
{
    const Transform& wind = TestWorld::Add<WindDirection>("Wind", {}).GetTransform();
    float farthest = 0;
    for (int i = 0; i < 600; ++i)
    {
        Run(0.1f);
        // DeltaAngle brings the angles to a signed distance from 0, so that 350 degrees counts as
        // 10 and not as far out of bounds.
        const Vector3 angles = wind.GetRotation().GetEuler();
        EXPECT_LE(std::fabs(DeltaAngle(0, angles.x)), 20.1f);
        farthest = std::max(farthest, std::fabs(DeltaAngle(0, angles.y)));
    }
    // Over 60 simulated seconds the yaw must stay within 50 degrees, yet has to leave 5, or a wind
    // that stands still would pass.
    EXPECT_LE(farthest, 50.1f);
    EXPECT_GT(farthest, 5);
}

TEST_F(Scenery, LightsFlickerAndFlaresGoOut)
{
    const auto burn = [](auto& flicker) -> Light& {
        flicker.flickerAmount = 0.5f;
        flicker.flickerSpeed = 100;
        return flicker.template GetComponent<Light>();
    };
    // The pointer is null and never read. It only tells the lambda which flicker type to add. The
    // light goes in first because burn looks it up on the same object.
    const auto add = [&]<class Flicker>(Flicker*) -> Light& {
        GameObject& object = GameObject::Create("Lamp");
        object.SetActive(false);
        object.AddComponent<Light>().intensity = 2;
        Light& light = burn(object.AddComponent<Flicker>());
        object.SetActive(true);
        return light;
    };
    const Light &lamp = add(static_cast<LightFlicker*>(nullptr)),
                &flare = add(static_cast<FlareFlicker*>(nullptr));
    float dimmest = 9, brightest = 0;
    for (int i = 0; i < 300; ++i)
    {
        Run(0.1f);
        dimmest = std::min(dimmest, lamp.intensity);
        brightest = std::max(brightest, lamp.intensity);
    }
    // An intensity of 2 with a flicker of 0.5 allows 1.5 to 2.5, and more than 0.7 of that span
    // has to be used.
    EXPECT_GE(dimmest, 1.5f);
    EXPECT_LE(brightest, 2.5f);
    EXPECT_GT(brightest - dimmest, 0.7f);
    // The flare still burns after the 30 seconds of the loop and must be out after 56.
    EXPECT_GT(flare.intensity, 1.4f);
    Run(26);
    EXPECT_EQ(flare.intensity, 0);
}

TEST_F(Scenery, EffectsEndOnTheirLastColor)
{
    GameObject& object = GameObject::Create("Stone");
    object.SetActive(false);
    auto& renderer = object.AddComponent<MeshRenderer>();
    auto& blink = object.AddComponent<EmissionBlink>();
    blink.target.targetRenderer = renderer;
    blink.onColor = {1, 0.5f, 0, 1};
    blink.offColor = {0, 0, 0, 1};
    blink.onTime = 0.2f;
    object.AddComponent<Particles>();
    auto& effect = object.AddComponent<SpecialEffect>();
    effect.particles = object.GetComponent<Particles>();
    SpecialEffect::MaterialColorTween tween;
    tween.renderer = renderer;
    tween.colorName = "_Color";
    tween.targetColor = {1, 0, 0, 1};
    // The curve gives the share of the old color that is left, falling from 1 to 0 over the
    // duration.
    tween.lerpCurve = {{{0, 1}, {1, 0}}};
    tween.duration = 2;
    effect.colorTweens = {tween};
    object.SetActive(true);
    Run(0.5f);
    const Material& material = renderer.GetMaterial();
    EXPECT_EQ(material.emission, blink.offColor);
    effect.PlaySpecialEffect();
    Run(0.6f);
    EXPECT_EQ(material.emission, blink.onColor);
    // 0.6 of 2 seconds is 0.3 of the way, so 0.7 of the old green remains, as the target has none.
    EXPECT_NEAR(material.color.g, 0.7f, 0.02f);
    Run(2);
    EXPECT_EQ(material.color, tween.targetColor);
}

TEST_F(Scenery, GoesWhenItsTimeIsOver)
{
    AutoDestroy& late = TestWorld::Add<AutoDestroy>("Late", {});
    late.duration = 1;
    // The Ref turns false once its object is destroyed, whereas the plain reference must not be
    // used after the run.
    const Ref<AutoDestroy> gone = late;
    const Ref<Lifetime> there = TestWorld::Add<Lifetime>("There", {});
    there->lifetime = 5;
    Run(1.2f);
    EXPECT_FALSE(gone);
    EXPECT_TRUE(there);
}
