/*
 * Lets three witnesses write down each call they get, makes the middle one throw, vanish or fall
 * asleep during a chosen call, and compares what its neighbours saw with an undisturbed run. Watch
 * plays one such run from waking to the end of the world; Only picks one witness out of the diary,
 * which stays filled until the next run. The table of calls gives the tests both the letter to act
 * on and the name that the log must show.
 */
#include "engine/scene/Active.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Scene.h"

#include "Witness.h"

#include <algorithm>

namespace
{
/// All ways in which the engine calls a component, as a witness writes them down.
const std::pair<std::string, std::string> calls[] = {
    {"A", "Awake"},  {"E", "OnEnable"},   {"S", "Start"},     {"F", "FixedUpdate"},
    {"U", "Update"}, {"L", "LateUpdate"}, {"R", "Walk"},      {"C", "Call"},
    {"m", "Hear"},   {"b", "an event"},   {"d", "OnDisable"}, {"x", "OnDestroy"},
};

// Adds a fixed course of events to the witnesses, so that any two runs can be compared letter by
// letter.
class BarrierTest : public WitnessTest
{
protected:
    /// Three witnesses side by side. The middle one does something when it is called in some way; gives what
    /// one of them saw.
    std::string Watch(const std::string& letter, const std::string& trigger,
                      std::function<void(Witness&)> act)
    {
        // Diary and log start empty, so the first text in the log belongs to this run.
        diary.clear();
        log.texts.clear();
        GameObject& level = GameObject::Create("Level");
        // The level sleeps while it is built. No witness wakes before all three exist and the
        // second knows its trigger, which may be Awake itself.
        level.SetActive(false);
        Event<std::string> bell;
        for (const char* each : {"1", "2", "3"})
        {
            Witness& witness = AddWitness(each, &level.GetTransform());
            bell.AddListener(witness, [&witness](const std::string& text) { witness.Hear(text); });
            if (witness.letter == "2")
                witness.trigger = trigger, witness.act = act;
            witness.GetGameObject().SetActive(true);
        }
        level.SetActive(true);
        // Asks the world anew instead of keeping the three, since the second may have ended while
        // it woke.
        for (const Ref<Witness>& witness : World::FindAll<Witness>())
        {
            witness->StartRoutine(witness->Walk());
            witness->InvokeRepeating("Call", 0, 0.001f);
            PostMessage(witness->GetGameObject().name, "Hear", "m");
        }
        // Two frames, then the bell and the visit of all active ones, then a third frame. It shows
        // whether the calls go on after something happened in between.
        Run(2);
        bell.Raise(std::string("b"));
        EachActive<Witness>([](Witness& witness) { witness.Hear("v"); });
        Run(1);
        // Comes before the diary is read, because OnDisable and OnDestroy of the survivors are
        // part of what is compared.
        World::Clear();
        return Only(letter);
    }

    // The diary is made of pairs, the witness and then the call: from "1A2A1E", "1" picks "AE".
    // The names are digits, so they can't be mistaken for letters of calls.
    static std::string Only(const std::string& letter)
    {
        std::string only;
        for (std::size_t at = diary.find(letter); at != diary.npos; at = diary.find(letter, at + 1))
            only += diary[at + 1];
        return only;
    }
};
} // namespace

TEST_F(BarrierTest, AFailureIsLoggedAndCostsNothingButItsCall)
{
    const auto stumble = [](Witness&) { throw std::runtime_error("stumbled"); };
    const std::string usual = Watch("2", "", {});
    // Waking, the message, Start, two rounds of "FURCL", the bell and the visit, a third round,
    // and the end. Comparing the others with `usual` would prove little if this course itself were
    // wrong.
    EXPECT_EQ(usual, "AEmSFURCLFURCLbvFURCLdx");
    for (const auto& [letter, name] : calls)
    {
        EXPECT_EQ(Watch("1", letter, stumble), usual) << "after a failure in " << name;
        EXPECT_EQ(Only("3"), usual) << "after a failure in " << name;
        std::string expected = usual;
        // The routine writes its first step and then throws, so one R remains and the two later
        // ones are missing. Other calls are written down before they fail and come again, which
        // leaves the usual course.
        if (letter == "R") // the routine has ended
            expected = "AEmSFURCLFUCLbvFUCLdx";
        EXPECT_EQ(Only("2"), expected) << "after a failure in " << name;
        // Stops here if nothing was logged, as the next line reads the first text.
        ASSERT_FALSE(log.texts.empty()) << name;
        EXPECT_EQ(log.texts[0], "Level/Witness2: Witness." + name + ": stumbled");
    }
}

TEST_F(BarrierTest, WhateverEndsInTheMiddleOfACallHarmsNobody)
{
    struct Case
    {
        const char* what;
        std::function<void(Witness&)> act;
        const char* never; // which calls don't come any more
    };
    // The sleeper's row leaves out C, m and b: a repeated call, a message or an event may still
    // reach it. The rows that end the witness rule these out as well.
    const Case cases[] = {
        {"ends at once", [](Witness& w) { DestroyNow(w.GetGameObject()); }, "FULRCmbv"},
        {"ends at once and fails",
         [](Witness& w) {
             DestroyNow(w.GetGameObject());
             throw std::runtime_error("stumbled");
         },
         "FULRCmbv"},
        {"loses its component", [](Witness& w) { DestroyNow(w); }, "FULRCmbv"},
        {"ends with the frame", [](Witness& w) { Destroy(w.GetGameObject()); }, ""},
        {"falls asleep", [](Witness& w) { w.GetGameObject().SetActive(false); }, "FULRv"},
    };
    const std::string usual = Watch("1", "", {});
    for (const auto& [letter, name] : calls)
        for (const Case& row : cases)
        {
            // Each way to end is tried in each kind of call, even within OnDisable and OnDestroy,
            // where the end is already under way.
            const std::string when = std::string(" when the second ") + row.what + " in " + name;
            EXPECT_EQ(Watch("1", letter, row.act), usual) << when;
            EXPECT_EQ(Only("3"), usual) << when;
            const std::string own = Only("2");
            // Exactly one OnDestroy, even if the witness asked for its own end while it was
            // ending.
            EXPECT_EQ(std::ranges::count(own, 'x'), 1) << own << when;
            // Looks only behind the first call that set off the act. If the witness ends in Start,
            // "AEmS" may be followed by "dx", but by no F.
            EXPECT_EQ(own.find_first_of(row.never, own.find(letter) + 1), own.npos) << own << when;
        }
}

TEST_F(BarrierTest, NobodyOutlivesTheEndOfEverything)
{
    for (const char* trigger : {"d", "x"})
        for (const bool isKept : {false, true})
        {
            Witness& witness = AddWitness("w");
            witness.trigger = trigger;
            // While it ends, the witness brings a new object into the world and destroys the
            // active scene. The heir gets no act of its own, so the chain stops with it.
            witness.act = [](Witness&) {
                GameObject::Create("Heir").AddComponent<Witness>();
                DestroyNow(Scene::GetActive());
            };
            witness.GetGameObject().SetActive(true);
            // A kept object is tried as well as one that belongs to the active scene, which the
            // act destroys.
            if (isKept)
                Scene::Keep(witness.GetGameObject());
            World::Clear();
            // Counts the heirs too: whatever was made during the clearing must be gone when it
            // returns.
            EXPECT_EQ(World::FindAll<Witness>().size(), 0u) << trigger << isKept;
        }
}
