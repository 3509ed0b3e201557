/*
 * Builds the numbered controller that plays from the text that names things. The order in Read
 * matters: states and transitions look up parameters, and masks and blends need the rig and the
 * baked motions, so the layers come last. Within a layer the states come before the transitions,
 * which are stored in the states they leave. A parameter or state that cannot be found ends the
 * reading with a ContentError.
 */
#include "engine/animation/ControllerReader.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/NodeRig.h"
#include "engine/animation/body/HumanRig.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"

#include <algorithm>
#include <set>

namespace
{
int FindState(const std::string& name, const AnimatorController::Layer& layer)
{
    // The name is hashed for the search, which stays within one layer: a transition cannot lead
    // into another.
    const int state = layer.FindState(name);
    if (state < 0)
        throw ContentError("there is no state " + name);
    return state;
}
} // namespace

void ControllerReader::Read()
{
    AddParameters();
    LoadClips();
    for (const ControllerText::Layer& layer : text.layers)
        InField(layer.name, [&] { AddLayer(layer); });
    if (controller.layers.empty())
        throw ContentError("there must be a layer").InField("layers");
}

void ControllerReader::AddParameters()
{
    // The order of adding decides the numbers that conditions use, and the three state values come
    // first. With two floats and one int, the int is parameters[2] and its value is 5.
    auto& parameters = controller.parameters;
    for (const auto& [name, usual] : text.floats)
        parameters.push_back({name, ParameterType::Float, usual});
    for (const auto& [name, usual] : text.ints)
        parameters.push_back({name, ParameterType::Int, static_cast<float>(usual)});
    for (const auto& [name, usual] : text.bools)
        parameters.push_back({name, ParameterType::Bool, usual ? 1.0f : 0.0f});
    for (const std::string& name : text.triggers)
        parameters.push_back({name, ParameterType::Trigger, 0});
    // The index is made once the list is complete, and before any state or transition asks for a
    // value.
    controller.IndexParameters();
    controller.patience = text.patience;
}

void ControllerReader::LoadClips()
{
    // A clip is fetched once, however many states and layers name it.
    for (const ControllerText::Layer& layer : text.layers)
        for (const ControllerText::State& state : layer.states)
            for (const ControllerText::Clip& clip : state.clips)
                if (!clips.contains(clip.name))
                    clips[clip.name] = &FindClip(text.clips + "/" + clip.name);
    // The rig is made before any motion, and without a skeleton from all the clips together, so
    // that the motions share one layout and can be blended.
    std::vector<const AnimationClip*> all;
    for (const auto& [name, clip] : clips)
        all.push_back(clip);
    if (text.skeleton)
        controller.rig = std::make_unique<HumanRig>(*text.skeleton);
    else
        controller.rig = std::make_unique<NodeRig>(all);
    for (const AnimationClip* clip : all)
        InField(clip->name,
                [&] { controller.motions.push_back(std::make_unique<Motion>(*clip, *controller.rig)); });
}

/// A mod's own clips come before the game's.
const AnimationClip& ControllerReader::FindClip(const std::string& path) const
{
    return Content::Get<AnimationClip>(Content::Exists(origin + path) ? origin + path : path);
}

void ControllerReader::AddLayer(const ControllerText::Layer& from)
{
    Layer& layer = controller.layers.emplace_back();
    layer.name = from.name;
    layer.weight = from.weight;
    // Bones named by the layer decide what it moves; without them its clips do.
    const PostureMask* const mask = from.bones.empty() ? KeepMask(ListClips(from)) : KeepMask(from.bones);
    for (const ControllerText::State& state : from.states)
        InField(state.name, [&] { layer.states.push_back(MakeState(state, mask)); });
    if (layer.states.empty())
        throw ContentError("there must be a state").InField("states");
    // Transitions refer to states by index, so all of the layer's states must exist by now, also
    // those that a transition names as its goal.
    for (std::size_t i = 0; i < from.transitions.size(); ++i)
        InField("transitions[" + std::to_string(i) + "]", [&] { AddTransition(from.transitions[i], layer); });
}

/// A layer moves whatever any of its clips moves, so that its states can fade into each other.
std::vector<const AnimationClip*> ControllerReader::ListClips(const ControllerText::Layer& layer) const
{
    std::vector<const AnimationClip*> list;
    for (const ControllerText::State& state : layer.states)
        for (const ControllerText::Clip& clip : state.clips)
            list.push_back(clips.at(clip.name));
    return list;
}

template <class List>
const PostureMask* ControllerReader::KeepMask(const List& moved)
{
    // The list owns the masks through pointers, so those handed out stay valid while it grows.
    return controller.masks.emplace_back(new PostureMask(controller.rig->MakeMask(moved))).get();
}

AnimatorController::State ControllerReader::MakeState(const ControllerText::State& from,
                                                      const PostureMask* mask)
{
    // State::by has room for two values, and the loop below would write past its end with a third.
    if (from.clips.size() > State::mostClips || from.by.size() > 2)
        throw ContentError("blends too many clips or by too many parameters");
    if (from.clips.size() > 1 && from.by.empty())
        throw ContentError("several clips need the parameters that blend them").InField("by");
    State state;
    state.name = from.name;
    state.hash = NameHash(from.name);
    state.pace = from.pace;
    state.walks = from.walks;
    state.clips = MakeBlend(from.clips);
    // Entries that the text leaves out stay at -1, as do rate and lasts.
    for (std::size_t i = 0; i < from.by.size(); ++i)
        state.by[i] = FindValue(from.by[i]);
    if (!from.rate.empty())
        state.rate = FindValue(from.rate);
    if (!from.lasts.empty())
        state.lasts = FindValue(from.lasts);
    // A state's own bones replace the layer's mask and are not added to it.
    state.mask = from.bones.empty() ? mask : KeepMask(from.bones);
    return state;
}

std::vector<AnimatorController::State::Clip>
ControllerReader::MakeBlend(const ControllerText::Clips& from) const
{
    std::vector<State::Clip> blend;
    for (const ControllerText::Clip& clip : from)
    {
        std::vector<Vector2> ways;
        // Multiplying (Dot) a way with the offset from this clip's place gives 0 here and 1 at the
        // other's place. With walk at (0, 1.5) and run at (0, 3.8) the way is (0, 2.3) / 5.29,
        // about (0, 0.435); at 2.65, halfway, the result is 0.5. The clip itself and others at the
        // same place are left out, as their squared length would be a division by zero.
        for (const ControllerText::Clip& other : from)
            if (const Vector2 way = other.at - clip.at; way != Vector2{})
                ways.push_back(way / Dot(way, way));
        blend.push_back({FindMotion(clip.name), clip.at, ways});
    }
    return blend;
}

/// Each state keeps the transitions that can leave it, in their order.
void ControllerReader::AddTransition(const ControllerText::Transition& from, Layer& layer) const
{
    // The goal stays open here, because it can differ for each state that gets a copy.
    AnimatorController::Transition transition{-1, from.fade, {}, {}};
    for (const auto& [name, low, high] : from.when)
    {
        const int value = FindValue(name);
        transition.when.push_back({value, low, high});
        if (controller.GetType(value) == ParameterType::Trigger)
            transition.triggers.push_back(value);
    }
    // An empty set means that every state can be left this way. A misspelt name throws before any
    // state is changed.
    std::set<int> leaves;
    for (const std::string& name : from.from)
        leaves.insert(FindState(name, layer));
    const int to = from.to.empty() ? -1 : FindState(from.to, layer);
    for (int i = 0; i < static_cast<int>(layer.states.size()); ++i)
        if (leaves.empty() || leaves.contains(i))
        {
            // Without a goal each state gets a transition back to itself, which lets it go on.
            // With three states, no "from" and the goal 0, all three get a copy, state 0 included.
            transition.to = to < 0 ? i : to;
            layer.states[i].transitions.push_back(transition);
        }
}

const Motion* ControllerReader::FindMotion(const std::string& name) const
{
    const AnimationClip* const clip = clips.at(name);
    const auto getClip = [](const std::unique_ptr<Motion>& motion) { return &motion->GetClip(); };
    // LoadClips made a motion for each clip in the map, so the search finds one. Clips are
    // compared by address, not by name.
    return std::ranges::find(controller.motions, clip, getClip)->get();
}

int ControllerReader::FindValue(const std::string& name) const
{
    // The order must match AnimatorController::StateValue, as the position becomes the value:
    // "chance" gives 2. These names win over parameters that are called the same.
    static constexpr const char* stateValues[] = {"phase", "seconds", "chance"};
    const auto* const found = std::ranges::find(stateValues, name);
    const int value =
        found == std::end(stateValues) ? controller.FindValue(name) : static_cast<int>(found - stateValues);
    if (value < 0)
        throw ContentError("there is no parameter " + name);
    return value;
}
