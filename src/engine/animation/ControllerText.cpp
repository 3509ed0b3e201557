/*
 * Tells the reader of JSON which fields a controller's text has. Most fields have ordinary types,
 * but conditions and clips allow several short notations, so they come with reading functions of
 * their own, which TypeFor offers to the field descriptions. Names are taken as they are and
 * resolved later by ControllerReader; only the form of a value is judged here.
 */
#include "engine/animation/ControllerText.h"

#include "engine/animation/body/Skeleton.h"
#include "engine/scene/Class.h"
#include "engine/scene/types/MapType.h"
#include "engine/scene/types/ValueType.h"

namespace
{
// Closes the side of a range that has no limit of its own.
constexpr float endless = 1e9f;

ControllerText::Condition ReadCondition(const std::string& name, const Json& json)
{
    // Bools and triggers are kept as 0 or 1, so 0.5 divides them: true becomes the range from 0.5
    // up, false the range up to 0.5.
    if (json.is_boolean())
        return json ? ControllerText::Condition{name, 0.5f, endless}
                    : ControllerText::Condition{name, -endless, 0.5f};
    // A single number stands for a narrow range around it: 2 becomes 1.5 to 2.49. As both ends are
    // included, 0.49 keeps it apart from the range of 3, which begins at 2.5.
    if (!json.is_array())
        return {name, ReadFloat(json) - 0.5f, ReadFloat(json) + 0.49f};
    if (json.size() != 2)
        Refuse("true, false, a number, or the lowest and the highest", json);
    return {name, ReadFloat(json[0]), ReadFloat(json[1])};
}

ControllerText::Conditions ReadConditions(const Json& json)
{
    if (!json.is_object())
        Refuse("parameters with their values", json);
    ControllerText::Conditions conditions;
    for (const auto& [name, value] : json.items())
        conditions.push_back(ReadCondition(name, value));
    return conditions;
}

ControllerText::Clips ReadClips(const Json& json)
{
    // A lone name is one clip at the origin; it needs no parameters to blend by.
    if (json.is_string())
        return {{json, {}}};
    if (!json.is_object())
        Refuse("a clip, or several with their places", json);
    ControllerText::Clips clips;
    // One number fills the first coordinate, for states that blend by a single parameter: 1.5
    // becomes (1.5, 0). Two numbers fill both.
    for (const auto& [name, at] : json.items())
        if (!at.is_array())
            clips.push_back({name, {ReadFloat(at), 0}});
        else if (at.size() == 2)
            clips.push_back({name, {ReadFloat(at[0]), ReadFloat(at[1])}});
        else
            Refuse("one number or two", at);
    return clips;
}

/// Controllers are read and never written.
template <class V, V (*read)(const Json&)>
const MemberType& GetType()
{
    // There is one such object for each V, made on the first call and kept, so the reference stays
    // valid. Its writing half gives an empty value.
    static const ValueType<V> type(read, [](const V&) { return Json(); });
    return type;
}
} // namespace

const MemberType& TypeFor(TypeTag<ControllerText::Conditions>)
{
    return GetType<ControllerText::Conditions, ReadConditions>();
}
const MemberType& TypeFor(TypeTag<ControllerText::Clips>)
{
    return GetType<ControllerText::Clips, ReadClips>();
}

void ControllerText::Describe(Class<ControllerText>& type)
{
    // The strings are the keys in controller files, so changing one breaks the files that use it,
    // while members can be renamed freely.
    type.Field("skeleton", &ControllerText::skeleton);
    type.Field("clips", &ControllerText::clips);
    type.Field("floats", &ControllerText::floats);
    type.Field("ints", &ControllerText::ints);
    type.Field("bools", &ControllerText::bools);
    type.Field("triggers", &ControllerText::triggers);
    type.Field("patience", &ControllerText::patience);
    type.Field("layers", &ControllerText::layers);
}

void ControllerText::Layer::Describe(Class<Layer>& type)
{
    type.Field("name", &Layer::name);
    type.Field("weight", &Layer::weight);
    type.Field("bones", &Layer::bones);
    type.Field("states", &Layer::states);
    type.Field("transitions", &Layer::transitions);
}

void ControllerText::State::Describe(Class<State>& type)
{
    type.Field("name", &State::name);
    type.Field("clips", &State::clips);
    type.Field("by", &State::by);
    type.Field("walks", &State::walks);
    type.Field("lasts", &State::lasts);
    type.Field("rate", &State::rate);
    type.Field("pace", &State::pace);
    type.Field("bones", &State::bones);
}

void ControllerText::Transition::Describe(Class<Transition>& type)
{
    // Both "from" and "to" name states of the layer that holds the transition.
    type.Field("from", &Transition::from);
    type.Field("to", &Transition::to);
    type.Field("when", &Transition::when);
    type.Field("fade", &Transition::fade);
}
