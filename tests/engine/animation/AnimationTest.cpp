/*
 * Plays small clips written as JSON on things built from templates, and measures the children
 * after the engine has run for a while. The clips are registered once for the whole suite, under
 * the paths that the templates name. Animation plays one clip at a time over the resting pose,
 * while BlendShapes adds several together by weight.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/animation/Animation.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/BlendShapes.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace
{
class AnimationTest : public testing::Test
{
protected:
    // Runs once before the first test. The engine starts first, then the clips are added to its
    // content.
    static void SetUpTestSuite()
    {
        Engine::Start(InProject("content"));
        for (
            const auto& [name, text] :
            {std::pair{
                 "unfold",
                 R"({ "length": 1, "keys": [ { "at": 0, "Canopy.size": 0.5 }, { "at": 1, "Canopy.size": [1, 2, 1] } ] })"},
             {"sway",
              R"({ "length": 1, "loop": true, "keys": [ { "at": 0, "Canopy": [0, 0, -20] }, { "at": 0.5, "Canopy": [0, 0, 20] } ] })"},
             {"smile",
              R"({ "length": 1, "further": true, "keys": [ { "at": 0, "Mouth.at": [0, 0.1, 0] } ] })"},
             {"gape",
              R"({ "length": 1, "further": true, "keys": [ { "at": 0, "Mouth.size": [0, 1, 0], "Mouth.at": [0, -0.2, 0] } ] })"}})
        {
            const std::string path = std::string("clips/things/") + name;
            Content::Add(path, AnimationClip::Read(text, path));
        }
    }

    // Clears the things after each test; the clips stay for the next one.
    void TearDown() override { World::Clear(); }
};

TEST_F(AnimationTest, PlaysOneClipAtATimeAndLeavesThingsWhereTheyAre)
{
    Animation& parachute = Instantiate(ReadTemplate(R"({ "components": { "Animation": {
            "clips": ["content:clips/things/unfold", "content:clips/things/sway"] } },
        "children": [ { "name": "Canopy", "scale": [3, 1, 3] } ] })",
                                                    "parachute"))
                               .GetComponent<Animation>();
    const Transform& canopy = *parachute.GetTransform().FindChild("Canopy");
    Engine::Run(0.5f);
    EXPECT_EQ(canopy.GetLocalScale(), Vector3(3, 1, 3)) << "nobody has started it";

    parachute.Play("unfold");
    Engine::Run(0.1f);
    // Sizes in a clip multiply the resting scale. After 0.1 s the factor is about 0.55, and 3 x
    // 0.55 = 1.65 lies within the tolerance.
    EXPECT_NEAR(canopy.GetLocalScale().x, 1.5f, 0.2f);
    Engine::Run(2);
    EXPECT_FALSE(parachute.IsPlaying());
    // The last key [1, 2, 1] on a scale of [3, 1, 3] gives [3, 2, 3].
    EXPECT_LT(Distance(canopy.GetLocalScale(), {3, 2, 3}), 1e-4f) << "the last value stays";

    parachute.Play("sway");
    Engine::Run(0.25f);
    EXPECT_TRUE(parachute.IsPlaying("sway"));
    EXPECT_LT(Distance(canopy.GetLocalScale(), {3, 2, 3}), 1e-4f) << "it doesn't speak of the size";
    Engine::Run(10.25f);
    // In all 10.5 s have passed, ten full rounds of 1 s and a half, which is the key with 20
    // degrees.
    EXPECT_NEAR(canopy.GetLocalRotation().GetAngle(), 20, 1);

    parachute.Play("unfold");
    Engine::Run(0.1f);
    EXPECT_FALSE(parachute.IsPlaying("sway"));
    // About 1.5 again and not 3, so a clip that was played before starts over.
    EXPECT_NEAR(canopy.GetLocalScale().x, 1.5f, 0.2f) << "from its beginning";
    const LogRecorder log;
    // "fold" is also the end of "unfold", but only a whole name counts, and an unknown one doesn't
    // stop the running clip.
    parachute.Play("fold");
    EXPECT_TRUE(parachute.IsPlaying("unfold")) << "there is no other such clip";
}

TEST_F(AnimationTest, BlendShapesAddUp)
{
    BlendShapes& face = Instantiate(ReadTemplate(R"({ "components": { "BlendShapes": { "shapes": [
            { "name": "smile", "clip": "content:clips/things/smile" }, { "name": "blink" },
            { "name": "gape", "clip": "content:clips/things/gape" } ] } },
        "children": [ { "name": "Mouth", "position": [0, 1, 0] } ] })",
                                                 "face"))
                            .GetComponent<BlendShapes>();
    const Transform& mouth = *face.GetTransform().FindChild("Mouth");
    face.SetWeight(face.GetIndex("smile"), 50);
    face.SetWeight(face.GetIndex("gape"), 100);
    face.SetWeight(face.GetIndex("blink"), 30);
    Engine::Run(0.1f);
    // Weights are percentages: 1 + 0.5 x 0.1 - 1 x 0.2 = 0.85.
    EXPECT_LT(Distance(mouth.GetLocalPosition(), {0, 0.85f, 0}), 1e-4f);
    // In a clip marked "further" the size is added, not multiplied: [1, 1, 1] + [0, 1, 0]. A zero
    // there means no change.
    EXPECT_LT(Distance(mouth.GetLocalScale(), {1, 2, 1}), 1e-4f);
    // Index 1 is blink, as indices follow the order in the template.
    EXPECT_EQ(face.GetWeight(1), 30) << "a shape that moves nothing keeps its weight";
    EXPECT_EQ(face.GetIndex("frown"), -1);
}
} // namespace
