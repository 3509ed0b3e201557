#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Ref.h"
#include "engine/scene/types/MemberType.h"

#include <map>
#include <string>
#include <vector>

class Skeleton;
template <class T>
class Class;

/// A controller as its file says it, still with names.
struct ControllerText
{
    static void Describe(Class<ControllerText>& type);

    struct Condition // between two values, ends included
    {
        bool operator==(const Condition&) const = default;
        std::string name;
        float low, high;
    };
    using Conditions = std::vector<Condition>; // { "moving": true, "pose type": 2, "phase": [0, 0.9] }

    struct Clip
    {
        bool operator==(const Clip&) const = default;
        std::string name;
        Vector2 at;
    };
    using Clips = std::vector<Clip>; // "run", or { "walk": [0, 1.5], "run": [0, 3.8] }

    struct State
    {
        static void Describe(Class<State>& type);

        std::string name;
        Clips clips;
        std::vector<std::string> by, bones;
        std::string rate, lasts;
        float pace = 1;
        bool walks = false;
    };
    struct Transition
    {
        static void Describe(Class<Transition>& type);

        std::vector<std::string> from; // none: from every state
        std::string to;                // none: the state goes on
        Conditions when;
        float fade = 0.2f;
    };
    struct Layer
    {
        static void Describe(Class<Layer>& type);

        std::string name;
        float weight = 1;
        std::vector<std::string> bones;
        std::vector<State> states;
        std::vector<Transition> transitions;
    };

    Ref<Skeleton> skeleton; // none: the clips move any objects
    std::string clips;      // their folder
    std::map<std::string, float> floats;
    std::map<std::string, int> ints;
    std::map<std::string, bool> bools;
    std::vector<std::string> triggers;
    float patience = 0; // seconds after which unused triggers are forgotten; 0: never
    std::vector<Layer> layers;
};

const MemberType& TypeFor(TypeTag<ControllerText::Conditions>);
const MemberType& TypeFor(TypeTag<ControllerText::Clips>);
