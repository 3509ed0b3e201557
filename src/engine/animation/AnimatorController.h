#pragma once

#include "engine/animation/Motion.h"
#include "engine/animation/NameHash.h"
#include "engine/animation/Rig.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Object.h"

#include <memory>
#include <string>
#include <vector>

enum class ParameterType
{
    Float,
    Int,
    Bool,
    Trigger
};

/// Which movements an animator knows, and when one follows another; read once, shared by all who use it.
class AnimatorController : public Object
{
public:
    static AnimatorController& Read(const std::string& json, const std::string& file);

    struct Parameter
    {
        std::string name;
        ParameterType type;
        float usual; // bools and triggers are 0 or 1
    };
    /// What a transition may also ask about the state that plays now. These come before the parameters.
    enum StateValue
    {
        Phase,   // from 0 to 1
        Seconds, // since it began
        Chance,  // from 0 to 1, drawn when it began
        StateValueCount
    };

    struct Condition
    {
        int value;
        float low, high;
    };
    struct Transition
    {
        int to;
        float fade; // seconds
        std::vector<Condition> when;
        std::vector<int> triggers; // those among the conditions
    };
    struct State
    {
        struct Clip
        {
            const Motion* motion;
            Vector2 at;                // its place among the parameters that blend them
            std::vector<Vector2> ways; // to the others' places, divided by their squared lengths
        };
        static constexpr int mostClips = 12;

        std::string name;
        NameHash hash{0};
        std::vector<Clip> clips; // none: the layers below show through
        int by[2] = {-1, -1};    // values that blend the clips
        bool walks = false;      // the places are speeds: the pace follows them, so that the feet don't slide
        int rate = -1;           // value that sets the pace; negative: backwards
        float pace = 1;
        int lasts = -1; // value that says how many seconds the state takes
        const PostureMask* mask = nullptr;
        std::vector<Transition> transitions; // the first that holds decides; back to this state: it goes on
    };
    struct Layer
    {
        std::string name;
        float weight;
        std::vector<State> states;

        int FindState(NameHash state) const; // -1: none
    };

    int FindValue(NameHash parameter) const; // -1: none
    int FindValue(NameHash parameter, ParameterType type) const;
    /// Those of the state count as floats.
    ParameterType GetType(int value) const
    {
        return value < StateValueCount ? ParameterType::Float : parameters[value - StateValueCount].type;
    }

    std::vector<Parameter> parameters;
    std::vector<int> triggers; // the values of those
    float patience = 0;        // seconds after which unused triggers are forgotten; 0: never
    std::vector<Layer> layers;
    std::unique_ptr<Rig> rig;

private:
    friend class ControllerReader;
    void IndexParameters();

    struct Place
    {
        int hash = 0, value = -1;
    };
    std::vector<Place> places;
    std::vector<std::unique_ptr<Motion>> motions;
    std::vector<std::unique_ptr<PostureMask>> masks;
};
