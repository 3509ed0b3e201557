#include "engine/animation/Animator.h"
#include "engine/Engine.h"
#include "engine/animation/AnimationClip.h"
#include "engine/files/ContentError.h"
#include "engine/platform/Log.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Content.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Template.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace
{
/// Hears what a gate's clips call.
class Gatekeeper : public Behaviour
{
public:
    static void Describe(Class<Gatekeeper>& type)
    {
        type.Method("Opened", &Gatekeeper::Opened);
        type.Method("Squeak", &Gatekeeper::Squeak);
        type.Method("Stumble", &Gatekeeper::Stumble);
    }
    void Opened() { heard += "O"; }
    void Squeak() { heard += "s"; }
    void Stumble() { throw std::runtime_error("he stumbles"); }

    std::string heard;
};

constexpr const char* controllerText = R"({
    "clips": "clips/gate", "floats": { "wind": 0 }, "bools": { "open": false }, "triggers": ["knock"],
    "layers": [
        { "name": "bar", "states": [
            { "name": "closed" }, { "name": "opening", "clips": "open" }, { "name": "shaking", "clips": "shake" } ],
          "transitions": [
            { "to": "shaking", "when": { "knock": true }, "fade": 0 },
            { "from": ["shaking"], "to": "shaking", "when": { "phase": [0, 0.99] } },
            { "to": "opening", "when": { "open": true }, "fade": 0.2 },
            { "to": "closed", "fade": 0.2 } ] },
        { "name": "flag", "states": [
            { "name": "flag", "by": ["wind"], "clips": { "calm": 0, "storm": 10 } } ], "transitions": [] } ] })";

class AnimatorTest : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Engine::Start(PROJECT_FOLDER "/content");
        Register<Gatekeeper>();
        const auto clip = [](const char* name, const char* text) {
            const std::string path = std::string("clips/gate/") + name;
            Content::Add(path, AnimationClip::Read(text, path));
        };
        clip("open", R"({ "length": 1, "events": { "Opened": 1, "Squeak": [0.2, 0.6] },
                          "keys": [ { "at": 0, "Bar.at": 0 }, { "at": 1, "Bar.at": [2, 0, 0] } ] })");
        clip("shake", R"({ "length": 0.5, "events": { "Stumble": 0.1, "Squeak": 0.1 },
                           "keys": [ { "at": 0, "Bar": [0, 0, 10] } ] })");
        clip("calm", R"({ "length": 1, "loop": true, "keys": [ { "at": 0, "Flag": 0 } ] })");
        clip("storm", R"({ "length": 1, "loop": true, "keys": [ { "at": 0, "Flag": [0, 80, 0] } ] })");
        Content::Add("animators/gate", AnimatorController::Read(controllerText, "animators/gate"));
    }

    void TearDown() override { World::Clear(); }

    Animator& gate = Instantiate(ReadTemplate(R"({ "name": "Gate", "components": {
                                                       "Gatekeeper": {}, "Animator": { "controller": "content:animators/gate" } },
                                                   "children": [ { "name": "Bar", "position": [0, 1, 0] }, { "name": "Flag" } ] })",
                                              "gate"))
                         .GetComponent<Animator>();
    Gatekeeper& keeper = gate.GetComponent<Gatekeeper>();
    Transform& bar = *gate.GetTransform().FindChild("Bar");
};

TEST_F(AnimatorTest, StatesFollowTheParameters)
{
    Engine::Run(0.1f);
    EXPECT_EQ(gate.GetStateName(), "closed");
    gate.SetBool("open", true);
    Engine::Run(0.1f);
    EXPECT_EQ(gate.GetStateName(), "opening");
    EXPECT_TRUE(gate.IsInTransition(0));
    Engine::Run(1.5f);
    EXPECT_LT(Distance(bar.GetLocalPosition(), {2, 1, 0}), 1e-4f)
        << "moved from where it rests, and staying at the end";

    gate.SetTrigger("knock");
    Engine::Run(0.2f);
    EXPECT_EQ(gate.GetStateName(), "shaking");
    Engine::Run(0.5f);
    EXPECT_EQ(gate.GetStateName(), "opening") << "a trigger is used up";
    gate.SetTrigger("knock");
    gate.ResetTrigger("knock");
    Engine::Run(0.1f);
    EXPECT_EQ(gate.GetStateName(), "opening") << "it was taken back";
}
} // namespace
