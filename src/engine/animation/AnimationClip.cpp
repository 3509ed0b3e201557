/*
 * Turns the JSON of a clip into one curve for each name, and answers what a curve is worth at a
 * time and which events lie between two times. Read first takes over what a clip named in "like"
 * offers, then lays the written fields over it, checks the times and lets AddKeys turn the key
 * postures into curves. Evaluate and ListEvents work on the finished clip and change nothing.
 */
#include "engine/animation/AnimationClip.h"

#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Class.h"
#include "engine/scene/types/ValueType.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

namespace
{
constexpr float longest = 300; // seconds

/// One number is a bend about x, a weight, a height, or a size in all directions.
Vector3 ReadValue(const std::string& name, const Json& json)
{
    if (!json.is_array())
    {
        const float value = ReadFloat(json);
        return name.ends_with(".size") ? Vector3{value, value, value} : Vector3{value, 0, 0};
    }
    if (json.size() != 3)
        Refuse("one number or three", json);
    return {ReadFloat(json[0]), ReadFloat(json[1]), ReadFloat(json[2])};
}

AnimationClip::Key ReadKey(const Json& json)
{
    if (!json.is_object() || !json.contains("at"))
        Refuse("a posture with its time \"at\"", json);
    AnimationClip::Key key;
    for (const auto& [name, value] : json.items())
        InField(name, [&, &name = name, &value = value] {
            if (name == "at")
                key.at = ReadFloat(value);
            else
                key.values[name] = ReadValue(name, value);
        });
    return key;
}

std::vector<AnimationClip::Event> ReadEvents(const Json& json)
{
    if (!json.is_object())
        Refuse("methods with their seconds", json);
    std::vector<AnimationClip::Event> events;
    for (const auto& [method, seconds] : json.items())
        for (const Json& second : seconds.is_array() ? seconds : Json::array({seconds}))
            events.push_back({ReadFloat(second), method});
    // Methods may come in any order of time: { "ReloadDone": 2, "Step": [0.1, 0.6] } becomes Step,
    // Step, ReloadDone. Equal times keep the order in which they were read.
    std::ranges::stable_sort(events, {}, &AnimationClip::Event::at);
    return events;
}

/// "upperLegR" and "footL.at" have a twin.
std::string OtherSide(std::string name)
{
    // The side is the last letter before the dot, or of the whole name without one: "footL.at" has
    // its L at 4 and becomes "footR.at". Other letters stay, so "hips" is its own twin.
    char& side = name[std::min(name.find('.'), name.size()) - 1];
    side = side == 'R' ? 'L' : side == 'L' ? 'R' : side;
    return name;
}

std::string FindBeside(const std::string& file, const Json& clip)
{
    if (!clip.is_string())
        Refuse("the name of a clip", clip);
    // Without a slash rfind gives npos, and npos + 1 is 0, so the folder is empty.
    return file.substr(0, file.rfind('/') + 1) + clip.get<std::string>();
}

Vector3 Mirror(const std::string& name, const Vector3& value)
{
    // Mirrored at the plane x = 0, a place changes the sign of x, while a turn keeps its part
    // about x and changes the other two: (30, 10, 5) becomes (30, -10, -5).
    return name.ends_with(".at") ? Vector3{-value.x, value.y, value.z} : Vector3{value.x, -value.y, -value.z};
}
} // namespace

const MemberType& TypeFor(TypeTag<AnimationClip::Key>)
{
    static const ValueType<AnimationClip::Key> type(ReadKey,
                                                    [](const AnimationClip::Key&) { return Json(); });
    return type;
}

const MemberType& TypeFor(TypeTag<std::vector<AnimationClip::Event>>)
{
    static const ValueType<std::vector<AnimationClip::Event>> type(
        ReadEvents, [](const std::vector<AnimationClip::Event>&) { return Json(); });
    return type;
}

void AnimationClip::Describe(Class<AnimationClip>& type)
{
    type.Field("like", &AnimationClip::like);
    type.Field("length", &AnimationClip::length);
    type.Field("loop", &AnimationClip::loop);
    type.Field("further", &AnimationClip::further);
    type.Field("backwards", &AnimationClip::backwards);
    type.Field("stride", &AnimationClip::stride);
    type.Field("steps", &AnimationClip::steps);
    type.Field("velocity", &AnimationClip::velocity);
    type.Field("angularVelocity", &AnimationClip::angularVelocity);
    type.Field("events", &AnimationClip::events);
    type.Field("keys", &AnimationClip::keys);
}

AnimationClip& AnimationClip::Read(const std::string& text, const std::string& file)
{
    AnimationClip& clip = *new AnimationClip;
    try
    {
        const Json json = Blueprints::Read(text, file);
        clip.name = std::filesystem::path(file).stem();
        // This must come before ReadFields, so that written fields win over inherited ones. A clip
        // with a length of its own is a new movement; without one it is a variant.
        if (json.is_object() && json.contains("like"))
            clip.StartLike(Content::Get<AnimationClip>(FindBeside(file, json["like"])),
                           !json.contains("length"));
        classOf<AnimationClip>->ReadFields(&clip, {json});
        clip.Check();
        clip.AddKeys();
        return clip;
    }
    catch (ContentError& error)
    {
        delete &clip;
        throw error.InFile(file);
    }
}

/// A variant takes over the other's whole movement.
void AnimationClip::StartLike(const AnimationClip& other, bool isVariant)
{
    // The curves are no described field, so CopyFields wouldn't bring them. None of them is empty,
    // since AddKeys makes a curve only together with a key; the first posture below relies on
    // that.
    curves = other.curves;
    if (isVariant)
        classOf<AnimationClip>->CopyFields(this, &other);
    else
        for (auto& [name, curve] : curves)
            curve = {{0.0f, curve.begin()->second}};
}

void AnimationClip::Check() const
{
    // Written as a negation so that NaN is refused too, as in isOutside.
    if (!(length > 0 && length <= longest))
        throw ContentError("must last from 0 to " + std::to_string(static_cast<int>(longest)) + " seconds")
            .InField("length");
    const auto isOutside = [&](float at) { return !(at >= 0 && at <= length); };
    for (const Event& event : events)
        if (isOutside(event.at))
            throw ContentError("is outside the clip").InField(event.method).InField("events");
    for (std::size_t i = 0; i < keys.size(); ++i)
        if (isOutside(keys[i].at))
            throw ContentError("is outside the clip")
                .InField("at")
                .InField("[" + std::to_string(i) + "]")
                .InField("keys");
}

void AnimationClip::AddKeys()
{
    // Collected apart from the inherited curves, so that a curve written here replaces the old one
    // whole instead of mixing with its keys.
    std::map<std::string, Curve> own;
    for (const Key& key : keys)
        for (const auto& [name, value] : key.values)
            own[name][key.at] = value;
    for (const Key& key : keys)
        for (const auto& [name, value] : key.values)
            if (stride && !name.starts_with("weapon") && name != "leftGrip")
            {
                // With a length of 1, "footL.at" at 0.2 also gives "footR.at" at 0.7, and a key at
                // 0.7 comes round to 0.2.
                const float at = key.at + length / 2; // a key that is written there comes first
                own[OtherSide(name)].emplace(at < length ? at : at - length, Mirror(name, value));
            }
    for (auto& [name, curve] : own)
        curves[name] = std::move(curve);
}

Vector3 AnimationClip::Evaluate(const std::string& name, float time, const Vector3& otherwise) const
{
    const auto found = curves.find(name);
    if (found == curves.end())
        return otherwise;
    const Curve& curve = found->second;
    struct Point
    {
        float at;
        Vector3 value;
    };
    // The first key later than the time, or count if there is none. The time isn't wrapped here:
    // in a loop it has to lie between 0 and length.
    const int count = static_cast<int>(curve.size()),
              next = static_cast<int>(std::distance(curve.begin(), curve.upper_bound(time)));
    const auto get = [&](int index) -> Point { // in a loop the first key follows the last one
        // With length 1, keys at 0.2 and 0.7 and a time of 0.9, next is 2: round 1, key 0, at 1.2.
        // Index -1 is the last key one round earlier, at -0.3.
        const int round = loop ? (index + count) / count - 1 : 0;
        const auto& [at, value] =
            *std::next(curve.begin(), loop ? index - round * count : std::clamp(index, 0, count - 1));
        return {at + static_cast<float>(round) * length, value};
    };
    const Point before = get(next - 1), then = get(next);
    // Outside the keys of a clip that doesn't loop, both are the same key. In a loop, keys at 0
    // and at length meet here. Going on would divide by zero.
    if (then.at <= before.at)
        return before.value;

    // A smooth curve through four keys.
    const Point first = get(next - 2), last = get(next + 1);
    const float span = then.at - before.at, t = (time - before.at) / span, tt = t * t, ttt = tt * t;
    // The slope at a key is that between its two neighbours, scaled to this span, so that
    // adjoining pieces meet without a kink.
    const Vector3 leave = (then.value - first.value) * (span / (then.at - first.at)),
                  arrive = (last.value - before.value) * (span / (last.at - before.at));
    return before.value * (2 * ttt - 3 * tt + 1) + leave * (ttt - 2 * tt + t) +
           then.value * (3 * tt - 2 * ttt) + arrive * (ttt - tt);
}

void AnimationClip::ListEvents(float before, float after, std::vector<const std::string*>& methods) const
{
    if (events.empty() || (!loop && before >= length))
        return; // or it has ended, and stands still
    for (float round = 0; round <= (loop ? std::floor(after / length) : 0); ++round)
        for (const Event& event : events)
        {
            const float at = event.at + round * length;
            // An event counts from its own time up to, but not including, the end of the step, so
            // successive steps neither lose nor repeat it. One at the very end of a clip that
            // doesn't loop would never be passed, and is let in here; the early return above keeps
            // it from coming twice.
            const bool isLast = !loop && at >= length && after >= length;
            if (before <= at && (at < after || isLast))
                methods.push_back(&event.method);
        }
}
