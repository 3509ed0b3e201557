/*
 * Builds a small gate, its clips and its controller from JSON held in memory, then steps the
 * engine through chosen spans of time and checks what the animator has made of them. The clips and
 * the controller are stored as content once for the suite, while each test gets a freshly
 * instantiated gate and clears the world afterwards. Parameters set on the animator choose states,
 * states play clips, and clips move the child objects and call methods on the gatekeeper by name.
 * The gatekeeper keeps what it hears as letters, so one string shows both the number and the order
 * of events.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/ContentError.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
/// Hears what a gate's clips call.
class Gatekeeper : public Behaviour
{
public:
    static void Describe(Class<Gatekeeper>& type)
    {
        // These strings are the names that the clips' "events" use, so a method left out here
        // could not be called by a clip.
        type.Method("Opened", &Gatekeeper::Opened);
        type.Method("Squeak", &Gatekeeper::Squeak);
        type.Method("Stumble", &Gatekeeper::Stumble);
        type.Method("Leave", &Gatekeeper::Leave);
    }
    void Opened() { heard += "O"; }
    void Squeak() { heard += "s"; }
    void Stumble() { throw std::runtime_error("he stumbles"); }
    // Destroys at once, while the animator is still busy with the event that called this, which is
    // the hardest moment for it to vanish.
    void Leave() { DestroyNow(GetGameObject()); }

    std::string heard;
};

/// The bar lies 1 m up and slides 2 m aside in a second; the flag turns by up to 80 degrees.
constexpr const char* gateController = R"({
    "clips": "clips/gate", "floats": { "wind": 0 }, "ints": { "guards": 2 }, "bools": { "open": false }, "triggers": ["knock", "end"],
    "layers": [
        { "name": "bar", "states": [
            { "name": "closed" }, { "name": "opening", "clips": "open" }, { "name": "shaking", "clips": "shake" },
            { "name": "ending", "clips": "end" } ],
          "transitions": [
            { "to": "ending", "when": { "end": true } }, { "from": ["ending"], "to": "ending" },
            { "to": "shaking", "when": { "knock": true }, "fade": 0 },
            { "from": ["shaking"], "to": "shaking", "when": { "phase": [0, 0.99] } },
            { "to": "opening", "when": { "open": true }, "fade": 0.2 },
            { "to": "closed", "fade": 0.2 } ] },
        { "name": "flag", "states": [
            { "name": "flag", "by": ["wind"], "clips": { "calm": 0, "storm": 10 } } ], "transitions": [] } ] })";

// Bar rests at a height of 1 m. The clips' "Bar.at" counts from there, so its last key [2, 0, 0]
// brings the bar to (2, 1, 0), the place that several tests expect.
constexpr const char* gateObject = R"({ "name": "Gate", "components": {
        "Gatekeeper": {}, "Animator": { "controller": "content:animators/gate" } },
    "children": [ { "name": "Bar", "position": [0, 1, 0] }, { "name": "Flag" } ] })";

class AnimatorTest : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Engine::Start(InProject("content"));
        Register<Gatekeeper>();
        for (
            const auto& [name, text] :
            {std::pair{"open", R"({ "length": 1, "events": { "Opened": 1, "Squeak": [0, 0.6] },
                                        "keys": [ { "at": 0, "Bar.at": 0 }, { "at": 1, "Bar.at": [2, 0, 0] } ] })"},
             {"shake",
              R"({ "length": 0.5, "events": { "Stumble": 0.1, "Squeak": 0.1 }, "keys": [ { "at": 0, "Bar": [0, 0, 10] } ] })"},
             {"end", R"({ "length": 1, "events": { "Leave": 0.1 } })"},
             {"calm", R"({ "length": 1, "loop": true, "keys": [ { "at": 0, "Flag": 0 } ] })"},
             {"storm", R"({ "length": 2, "loop": true, "velocity": [0, 0, 3], "angularVelocity": [0, 1, 0],
                                "keys": [ { "at": 0, "Flag": [0, 80, 0] } ] })"}})
        {
            // The path is the controller's "clips" folder plus the name its states use, so "open"
            // is found as clips/gate/open.
            const std::string path = std::string("clips/gate/") + name;
            Content::Add(path, AnimationClip::Read(text, path));
        }
        // Must come after the clips, since reading a controller already looks them up and throws
        // for one that is not there.
        Content::Add("animators/gate", AnimatorController::Read(gateController, "animators/gate"));
    }

    void TearDown() override { World::Clear(); }

    // Members are initialised in the order they are declared, and the three below are looked up
    // through this one, so it has to stay first.
    Animator& gate = Instantiate(ReadTemplate(gateObject, "gate")).GetComponent<Animator>();
    Gatekeeper& keeper = gate.GetComponent<Gatekeeper>();
    Transform& bar = *gate.GetTransform().FindChild("Bar");
    Transform& flag = *gate.GetTransform().FindChild("Flag");
};

TEST_F(AnimatorTest, StatesFollowTheParameters)
{
    Engine::Run(0.1f);
    EXPECT_EQ(gate.GetStateName(), "closed");
    gate.SetBool("open", true);
    // Half of the 0.2 s fade: the new state already gives the name while the transition is still
    // running.
    Engine::Run(0.1f);
    EXPECT_EQ(gate.GetStateName(), "opening");
    EXPECT_TRUE(gate.IsInTransition(0));
    // Longer than the fade and the clip of 1 s together. The clip does not loop, so the bar stays
    // at its last key.
    Engine::Run(1.5f);
    EXPECT_FALSE(gate.IsInTransition(0));
    EXPECT_LT(Distance(bar.GetLocalPosition(), {2, 1, 0}), 1e-4f) << "moved from where it rests, and staying";

    const LogRecorder log; // of what goes wrong while it shakes
    gate.SetTrigger("knock");
    // 0.2 s of a clip of 0.5 s is a phase of 0.4, inside the [0, 0.99] that keeps the state going
    // although the trigger is already spent.
    Engine::Run(0.2f);
    EXPECT_EQ(gate.GetStateName(), "shaking");
    // Now 0.7 s have passed and the phase is beyond 0.99. With no trigger left, the next
    // transition that fits is the one for "open", which is still true.
    Engine::Run(0.5f);
    EXPECT_EQ(gate.GetStateName(), "opening") << "a trigger is used up";
    gate.SetTrigger("knock");
    // No frame runs between setting and resetting, so the controller never gets to see the
    // trigger.
    gate.ResetTrigger("knock");
    Engine::Run(0.1f);
    EXPECT_EQ(gate.GetStateName(), "opening") << "it was taken back";
}

TEST_F(AnimatorTest, AFadeThatIsInterruptedDoesNotJump)
{
    gate.SetBool("open", true);
    Engine::Run(0.7f);
    float last = bar.GetLocalPosition().x, fastest = 0;
    for (int frame = 0; frame < 60; ++frame)
    {
        // Frames 0 to 4 give false, 5 to 9 true, and so on. Five frames last 0.083 s, less than
        // the fade of 0.2 s, so each change falls into a fade that is not finished.
        gate.SetBool("open", frame / 5 % 2); // a change of mind every twelfth of a second
        Engine::Run(1 / 60.0f);
        // std::exchange stores the new place and hands back the old one, so the difference is the
        // way covered in this frame.
        fastest = std::max(
            fastest, std::fabs(bar.GetLocalPosition().x - std::exchange(last, bar.GetLocalPosition().x)));
    }
    // Two metres spread evenly over a fade of 0.2 s are about 0.17 m a frame. A fade that started
    // again from a state's full pose could leap much further.
    EXPECT_LT(fastest, 0.25f) << "metres a frame";
}

TEST_F(AnimatorTest, ClipsBlendByParametersAndCarryTheirBearer)
{
    // Turned like this, the storm's velocity along the gate's own z axis has to appear along x in
    // the world.
    gate.GetTransform().SetRotation(Quaternion::Euler({0, 90, 0}));
    // Calm sits at 0 and storm at 10, and values outside are held at the ends: -5 acts as 0 and 99
    // as 10. A wind of 5 gives half of each, so 40 of the 80 degrees and 1.5 of the 3 m/s.
    for (const auto& [wind, angle, speed] :
         {std::tuple{-5.0f, 0.0f, 0.0f}, {0.0f, 0.0f, 0.0f}, {5.0f, 40.0f, 1.5f}, {99.0f, 80.0f, 3.0f}})
    {
        gate.SetFloat("wind", wind);
        Engine::Run(0.1f);
        EXPECT_NEAR(flag.GetLocalRotation().GetAngle(), angle, 0.5f) << wind;
        EXPECT_NEAR(gate.GetVelocity().x, speed, 0.01f) << "in the world";
        // The storm turns by 1 while it moves by 3, and both are blended with the same weight, so
        // their ratio stays the same.
        EXPECT_NEAR(gate.GetAngularVelocity().y, speed / 3, 0.01f);
    }
}

TEST_F(AnimatorTest, EventsArriveOnceWhateverTheFrameRate)
{
    // The longest frame, 0.3 s, steps over the moments of events instead of meeting them, and 1 s
    // falls between its steps at 0.9 and 1.2 s.
    for (const float frame : {1 / 200.0f, 1 / 60.0f, 0.3f})
    {
        gate.SetBool("open", false);
        // Long enough to fade back to "closed", so that the next opening starts its clip from the
        // beginning. What is heard is cleared only after this.
        Engine::Run(0.5f);
        keeper.heard.clear();
        gate.SetBool("open", true);
        for (float time = 0; time < 3.5f; time += frame)
            World::RunFrame(frame);
        // Squeak comes at 0 and 0.6 s and Opened at 1 s, the clip's very end. The order is that of
        // time, although the clip lists Opened first, and the 2.5 s spent afterwards on the last
        // key add nothing.
        EXPECT_EQ(keeper.heard, "ssO") << frame;
    }
}

TEST_F(AnimatorTest, EventsDontReachWhatIsTheGamesOwn)
{
    // The flag belongs to the class and not to this one object, so it must be set back before the
    // test ends or later tests would hear no events either.
    classOf<Gatekeeper>->isForMods = false;
    gate.SetBool("open", true);
    Engine::Run(2);
    classOf<Gatekeeper>->isForMods = true;
    EXPECT_EQ(keeper.heard, "");
}

TEST_F(AnimatorTest, EventsReachTheOwnerAndSurviveFailures)
{
    GameObject& owner = GameObject::Create("Owner");
    Gatekeeper& captain = owner.AddComponent<Gatekeeper>();
    // Events now go to the owner's components as well as to the gate's own.
    gate.owner = owner;
    LogRecorder log;
    gate.SetTrigger("knock");
    Engine::Run(0.5f);
    // Squeak and Stumble share the moment 0.1 s. Two listeners make two squeaks and two
    // exceptions, each logged, and none of them keeps the rest from being called.
    EXPECT_EQ(keeper.heard + captain.heard, "ss") << "although Stumble threw";
    EXPECT_EQ(log.texts.size(), 2u);

    // A Ref turns false once its object is gone. The fixture's plain references cannot tell, so
    // nothing may use them after the next run.
    const Ref<Animator> animator = gate;
    gate.SetTrigger("end"); // its event destroys the gate with its animator
    Engine::Run(0.5f);
    EXPECT_FALSE(animator);
}

TEST_F(AnimatorTest, UnknownNamesAreHarmless)
{
    gate.SetFloat("mood", 3);
    gate.SetFloat("open", 3); // a bool
    gate.SetTrigger("wind");
    // The controller has two layers, so 7 is far past the last.
    gate.SetLayerWeight(7, 1);
    gate.Play("dancing");
    Engine::Run(0.1f);
    EXPECT_EQ(gate.GetStateName(), "closed");
    // Setting an unknown name does not create it; reading it gives 0.
    EXPECT_EQ(gate.GetFloat("mood"), 0);
    EXPECT_EQ(gate.GetInteger("guards"), 2);
    EXPECT_TRUE(gate.HasParameter("wind", ParameterType::Float));
    EXPECT_FALSE(gate.HasParameter("wind", ParameterType::Bool));
    // A name put together at run time finds the same parameter as a literal does.
    EXPECT_TRUE(gate.HasParameter(std::string("knock"), ParameterType::Trigger));
}

TEST_F(AnimatorTest, NumbersGoneWildPass)
{
    gate.SetBool("open", true);
    for (const float wild : {std::nanf(""), INFINITY, -1e30f})
    {
        gate.SetFloat("wind", wild);
        gate.speed = wild;
        // A fade this long would hardly have begun after any run here, so the Play below has to
        // cut it short.
        gate.CrossFade("opening", 1e30f);
        Engine::Run(0.5f);
    }
    gate.SetFloat("wind", 0);
    gate.speed = 1;
    gate.Play("opening");
    Engine::Run(1.5f);
    // These comparisons are false for NaN, so they also fail if one wild value has stayed in a
    // time, a weight or a transform.
    EXPECT_LT(Distance(bar.GetLocalPosition(), {2, 1, 0}), 1e-4f);
    EXPECT_LT(flag.GetLocalRotation().GetAngle(), 0.5f);
}

TEST_F(AnimatorTest, TimeStandsStillWhereItShould)
{
    // Starts the opening from its beginning and tells whether the bar has moved. "open" is set
    // too, as the controller would otherwise lead back to "closed". Half a second of passing time
    // moves the bar about 1 m, well over the 0.1 m asked for.
    const auto play = [&](float seconds) {
        gate.Play("opening");
        gate.SetBool("open", true);
        Engine::Run(seconds);
        return bar.GetLocalPosition().x > 0.1f;
    };
    Engine::Run(0.1f);
    // The scale is shared by the whole engine, so it is put back to 1 below.
    Time::scale = 0;
    EXPECT_FALSE(play(0.5f)) << "paused";
    gate.updateMode = AnimatorUpdateMode::UnscaledTime;
    EXPECT_TRUE(play(0.5f)) << "menus go on";
    Time::scale = 1;
    gate.updateMode = AnimatorUpdateMode::Normal;
    gate.speed = 0;
    // With a speed of 0 the clip is held at its start, which also brings the bar back to 0 for the
    // next check, where the disabled animator does not touch it.
    EXPECT_FALSE(play(0.5f));
    gate.speed = 1;
    gate.SetEnabled(false);
    EXPECT_FALSE(play(0.5f));
    gate.SetEnabled(true);
    Engine::Run(0.5f);
    // Play was called while the animator was disabled; the request was kept, and its clip has now
    // run for half a second.
    EXPECT_GT(gate.GetStatePhase(), 0.4f) << "it goes on from there";

    gate.GetGameObject().SetActive(false);
    gate.GetGameObject().SetActive(true);
    Engine::Run(0.1f);
    // "open" was true before. Had it survived, 0.1 s would be enough to enter "opening", so the
    // parameters return to their first values along with the state.
    EXPECT_EQ(gate.GetStateName(), "closed") << "whoever is put away begins anew";
}

TEST_F(AnimatorTest, WithoutAPictureNothingIsCulled)
{
    gate.cullingMode = AnimatorCullingMode::CullCompletely;
    // Gives the culling mode a renderer to go by, although nothing is drawn in this test.
    gate.GetGameObject().AddComponent(ClassInfo::Find("MeshRenderer"));
    gate.SetBool("open", true);
    Engine::Run(1.5f);
    EXPECT_EQ(keeper.heard, "ssO");
    EXPECT_LT(Distance(bar.GetLocalPosition(), {2, 1, 0}), 1e-4f);
}

TEST_F(AnimatorTest, FaultyFilesAreRefusedWithTheirPlace)
{
    // Takes either reader and returns its complaint, or "nothing" if the text was accepted, so
    // that a failed comparison shows which. An exception of another type is not caught and fails
    // the test.
    const auto complain = [](auto read, const std::string& text) -> std::string {
        try
        {
            read(text, "file");
            return "nothing";
        }
        catch (const ContentError& error)
        {
            return error.what();
        }
    };
    // Each complaint names the file, then the way to the field, then the reason. A key at 2 in a
    // clip of length 1, for instance, is reported as keys[1].at, counted from 0.
    for (const auto& [text, complaint] :
         {std::pair{R"({ "length": 0 })", "file: length: must last from 0 to 300 seconds"},
          {R"({ "length": 1e9 })", "file: length: must last from 0 to 300 seconds"},
          {R"({ "length": 1, "lenght": 2 })", "file: lenght: there is no such field, did you mean length?"},
          {R"({ "length": 1, "keys": [ { "at": 0 }, { "at": 2 } ] })",
           "file: keys[1].at: is outside the clip"},
          {R"({ "length": 1, "keys": [ { "at": 0, "Bar": "up" } ] })",
           "file: keys[0].Bar: expected a number, found \"up\""},
          {R"({ "length": 1, "keys": [ { "at": 0, "Bar": [1, 2] } ] })",
           "file: keys[0].Bar: expected one number or three, found [1,2]"},
          {R"({ "length": 1, "events": { "Opened": -1 } })", "file: events.Opened: is outside the clip"},
          {R"({ "like": "nobody" })", "file: nothing is at content:nobody"},
          {R"([])", "file: expected fields in braces, found []"}})
        EXPECT_EQ(complain(AnimationClip::Read, text), complaint);

    // Puts the pieces behind a state's name and behind a transition's target. Both must therefore
    // start with a comma or be empty.
    const auto controller = [](const std::string& state, const std::string& transition) {
        return R"({ "clips": "clips/gate", "floats": { "wind": 0 }, "layers": [ { "name": "bar", "states": [ { "name": "a")" +
               state + R"( } ],
                    "transitions": [ { "to": "a")" +
               transition + " } ] } ] }";
    };
    // The calm and storm clips exist since the suite's start, so that row fails only for want of
    // "by". The last row has no layers either, yet the double name is what it reports: parameters
    // are checked first.
    for (const auto& [text, complaint] :
         {std::pair{controller("", R"(, "when": { "rain": true })"),
                    "file: bar.transitions[0]: there is no parameter rain"},
          {controller("", R"(, "from": ["b"])"), "file: bar.transitions[0]: there is no state b"},
          {controller(R"(, "clips": { "calm": 0, "storm": 1 })", ""),
           "file: bar.a.by: several clips need the parameters that blend them"},
          {controller(R"(, "clips": "rust")", ""), "file: nothing is at content:clips/gate/rust"},
          {std::string(R"({ "layers": [] })"), "file: layers: there must be a layer"},
          {std::string(R"({ "floats": { "a": 0 }, "bools": { "a": true }, "layers": [] })"),
           "file: a: there are two parameters of this name"}})
        EXPECT_EQ(complain(AnimatorController::Read, text), complaint);
}
} // namespace
