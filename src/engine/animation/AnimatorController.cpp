#include "engine/animation/AnimatorController.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ControllerText.h"
#include "engine/animation/NodeRig.h"
#include "engine/animation/body/HumanRig.h"
#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Class.h"

#include <algorithm>
#include <set>

/// Turns names into numbers, and refuses those that lead nowhere.
class ControllerReader
{
public:
    ControllerReader(const ControllerText& text, const std::string& origin, AnimatorController& controller)
        : text(text), origin(origin), controller(controller)
    {
    }

    void Read()
    {
        AddParameters();
        LoadClips();
        for (const ControllerText::Layer& layer : text.layers)
            InField(layer.name, [&] { AddLayer(layer); });
        if (controller.layers.empty())
            throw ContentError("there must be a layer").InField("layers");
    }

private:
    /// Says where a fault stands.
    template <class Work>
    static void InField(const std::string& name, const Work& work)
    try
    {
        work();
    }
    catch (ContentError& error)
    {
        error.InField(name);
        throw;
    }

    void AddParameters()
    {
        auto& parameters = controller.parameters;
        for (const auto& [name, usual] : text.floats)
            parameters.push_back({name, ParameterType::Float, usual});
        for (const auto& [name, usual] : text.ints)
            parameters.push_back({name, ParameterType::Int, static_cast<float>(usual)});
        for (const auto& [name, usual] : text.bools)
            parameters.push_back({name, ParameterType::Bool, usual ? 1.0f : 0.0f});
        for (const std::string& name : text.triggers)
            parameters.push_back({name, ParameterType::Trigger, 0});
        controller.IndexParameters();
        controller.patience = text.patience;
    }

    void LoadClips()
    {
        for (const ControllerText::Layer& layer : text.layers)
            for (const ControllerText::State& state : layer.states)
                for (const ControllerText::Clip& clip : state.clips)
                    if (!clips.contains(clip.name))
                        clips[clip.name] = &FindClip(text.clips + "/" + clip.name);
        std::vector<const AnimationClip*> all;
        for (const auto& [name, clip] : clips)
            all.push_back(clip);
        if (!text.skeleton)
            controller.rig = std::make_unique<NodeRig>(all);
        else
            controller.rig = std::make_unique<HumanRig>(*text.skeleton);
        for (const AnimationClip* clip : all)
            controller.motions.push_back(std::make_unique<Motion>(*clip, *controller.rig));
    }

    /// A mod's own clips come before the game's.
    const AnimationClip& FindClip(const std::string& path) const
    {
        return Content::Get<AnimationClip>(Content::Exists(origin + path) ? origin + path : path);
    }

    void AddLayer(const ControllerText::Layer& from)
    {
        AnimatorController::Layer& layer = controller.layers.emplace_back();
        layer.name = from.name;
        layer.weight = from.weight;
        const PostureMask* const mask = from.bones.empty() ? KeepMask(ListClips(from)) : KeepMask(from.bones);
        for (const ControllerText::State& state : from.states)
            InField(state.name, [&] { layer.states.push_back(MakeState(state, mask)); });
        if (layer.states.empty())
            throw ContentError("there must be a state").InField("states");
        for (std::size_t i = 0; i < from.transitions.size(); ++i)
            InField("transitions[" + std::to_string(i) + "]",
                    [&] { AddTransition(from.transitions[i], layer); });
    }

    /// A layer moves whatever any of its clips moves, so that its states can fade into each other.
    std::vector<const AnimationClip*> ListClips(const ControllerText::Layer& layer) const
    {
        std::vector<const AnimationClip*> list;
        for (const ControllerText::State& state : layer.states)
            for (const ControllerText::Clip& clip : state.clips)
                list.push_back(clips.at(clip.name));
        return list;
    }

    template <class List>
    const PostureMask* KeepMask(const List& moved)
    {
        return controller.masks.emplace_back(new PostureMask(controller.rig->MakeMask(moved))).get();
    }

    AnimatorController::State MakeState(const ControllerText::State& from, const PostureMask* mask)
    {
        AnimatorController::State state;
        state.name = from.name;
        state.hash = NameHash(from.name);
        state.pace = from.pace;
        state.walks = from.walks;
        if (from.clips.size() > AnimatorController::State::mostClips || from.by.size() > 2)
            throw ContentError("blends too many clips or by too many parameters");
        if (from.clips.size() > 1 && from.by.empty())
            throw ContentError("several clips need the parameters that blend them").InField("by");
        for (const ControllerText::Clip& clip : from.clips)
        {
            std::vector<Vector2> ways;
            for (const ControllerText::Clip& other : from.clips)
                if (const Vector2 way = other.at - clip.at; way != Vector2{})
                    ways.push_back(way / Dot(way, way));
            state.clips.push_back({FindMotion(clip.name), clip.at, ways});
        }
        for (std::size_t i = 0; i < from.by.size(); ++i)
            state.by[i] = FindValue(from.by[i]);
        if (!from.rate.empty())
            state.rate = FindValue(from.rate);
        if (!from.lasts.empty())
            state.lasts = FindValue(from.lasts);
        state.mask = from.bones.empty() ? mask : KeepMask(from.bones);
        return state;
    }

    const Motion* FindMotion(const std::string& name) const
    {
        const AnimationClip* const clip = clips.at(name);
        return std::ranges::find(controller.motions, clip,
                                 [](const auto& motion) { return &motion->GetClip(); })
            ->get();
    }

    int FindValue(const std::string& name) const
    {
        static constexpr const char* stateValues[] = {"phase", "seconds", "chance"};
        const auto* const found = std::ranges::find(stateValues, name);
        const int value = found == std::end(stateValues) ? controller.FindValue(name)
                                                         : static_cast<int>(found - stateValues);
        if (value < 0)
            throw ContentError("there is no parameter " + name);
        return value;
    }

    static int FindState(const std::string& name, const AnimatorController::Layer& layer)
    {
        const int state = layer.FindState(name);
        if (state < 0)
            throw ContentError("there is no state " + name);
        return state;
    }

    /// Each state keeps the transitions that can leave it, in their order.
    void AddTransition(const ControllerText::Transition& from, AnimatorController::Layer& layer)
    {
        AnimatorController::Transition transition{
            from.to.empty() ? -1 : FindState(from.to, layer), from.fade, {}, {}};
        for (const auto& [name, low, high] : from.when)
        {
            const int value = FindValue(name);
            transition.when.push_back({value, low, high});
            if (controller.GetType(value) == ParameterType::Trigger)
                transition.triggers.push_back(value);
        }
        std::set<int> leaves;
        for (const std::string& name : from.from)
            leaves.insert(FindState(name, layer));
        for (int i = 0; i < static_cast<int>(layer.states.size()); ++i)
            if (leaves.empty() || leaves.contains(i))
            {
                layer.states[i].transitions.push_back(transition);
                if (from.to.empty())
                    layer.states[i].transitions.back().to = i;
            }
    }

    const ControllerText& text;
    const std::string origin; // of the mod to which the file belongs
    AnimatorController& controller;
    std::map<std::string, const AnimationClip*> clips;
};

/// A small table in which nearly every name is found at the first look.
void AnimatorController::IndexParameters()
{
    std::size_t size = 16;
    while (size < parameters.size() * 4)
        size *= 2;
    places.assign(size, {});
    for (std::size_t i = 0; i < parameters.size(); ++i)
    {
        const int hash = NameHash(parameters[i].name).GetValue();
        if (FindValue(NameHash(hash)) >= 0)
            throw ContentError("there are two parameters of this name").InField(parameters[i].name);
        std::size_t place = static_cast<unsigned>(hash) % size;
        while (places[place].value >= 0)
            place = (place + 1) % size;
        places[place] = {hash, static_cast<int>(i) + StateValueCount};
        if (parameters[i].type == ParameterType::Trigger)
            triggers.push_back(places[place].value);
    }
}

int AnimatorController::FindValue(NameHash parameter) const
{
    const std::size_t last = places.size() - 1; // the size is a power of two
    for (std::size_t place = static_cast<unsigned>(parameter.GetValue()) & last; places[place].value >= 0;
         place = (place + 1) & last)
        if (places[place].hash == parameter.GetValue())
            return places[place].value;
    return -1;
}

int AnimatorController::FindValue(NameHash parameter, ParameterType type) const
{
    const int value = FindValue(parameter);
    return value >= 0 && GetType(value) == type ? value : -1;
}

int AnimatorController::Layer::FindState(NameHash wanted) const
{
    const auto found = std::ranges::find(states, wanted, &State::hash);
    return found == states.end() ? -1 : static_cast<int>(found - states.begin());
}

AnimatorController& AnimatorController::Read(const std::string& json, const std::string& file)
{
    AnimatorController& controller = *new AnimatorController;
    try
    {
        ControllerText text;
        TypeFor(TypeTag<ControllerText>()).Read(&text, {Blueprints::Read(json, file)});
        ControllerReader(text, Content::GetOrigin(file), controller).Read();
        return controller;
    }
    catch (ContentError& error)
    {
        delete &controller;
        error.InFile(file);
        throw;
    }
}
