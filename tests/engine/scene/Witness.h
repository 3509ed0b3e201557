/*
 * Supplies the scene tests with a component that records the engine's callbacks in one shared
 * text, and with a fixture that registers classes, adds witnesses and runs frames. A test clears
 * the diary, acts, runs and compares the text.
 */
#pragma once

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Event.h"
#include "engine/scene/Register.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <functional>

// Inline makes this one string for all sources of the program that include the header.
inline std::string diary; // what the witnesses saw

/// Writes down whatever the engine calls, and can be told to do something in the middle of it.
class Witness : public Behaviour
{
public:
    static void Describe(Class<Witness>& type)
    {
        type.Field("letter", &Witness::letter);
        type.Method("Call", &Witness::Call);
        type.Method("Hear", &Witness::Hear);
    }

    void Awake() override { Write("A"); }
    void OnEnable() override { Write("E"); }
    void Start() override { Write("S"); }
    void FixedUpdate() override { Write("F"); }
    void Update() override { Write("U"); }
    void LateUpdate() override { Write("L"); }
    void OnDisable() override { Write("d"); }
    void OnDestroy() override { Write("x"); }

    void Call() { Write("C"); }
    void Hear(const std::string& text) { Write(text); }
    Routine Walk()
    {
        for (;;)
        {
            // Waiting comes first, so starting the routine writes nothing by itself.
            co_await NextFrame();
            Write("R");
        }
    }

    std::string letter, trigger; // the trigger is what it sees when it acts
    std::function<void(Witness&)> act;

private:
    // A witness a writes "aU " for its Update, but the trigger is compared without the letter, as
    // "U". The entry is written before act runs, so whatever act causes comes after it. Whoever
    // sets a trigger must also set act, since calling an empty function throws.
    void Write(const std::string& callback)
    {
        diary += letter + callback + " ";
        if (callback == trigger)
            act(*this);
    }
};

class WitnessTest : public testing::Test
{
protected:
    WitnessTest()
    {
        RegisterSceneClasses();
        Register<Witness>();
        diary.clear();
    }
    // The log is a member and still records while the world is cleared.
    ~WitnessTest() override { World::Clear(); }

    template <class T = Witness>
    static Witness& AddWitness(const std::string& letter, Transform* parent = nullptr)
    {
        GameObject& object = GameObject::Create("Witness" + letter, parent);
        // Deactivated before the component is added, so nothing is called while the letter is
        // still empty. The test has to activate the object itself.
        object.SetActive(false);
        Witness& witness = object.AddComponent<T>();
        witness.letter = letter;
        return witness;
    }

    static void Run(int frames)
    {
        for (; frames > 0; --frames)
            World::RunFrame(1 / 60.0f);
    }

    LogRecorder log;
};
