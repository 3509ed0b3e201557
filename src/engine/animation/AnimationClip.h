#pragma once

#include "engine/animation/body/Steps.h"
#include "engine/scene/Object.h"
#include "engine/scene/types/MemberType.h"

#include <map>
#include <string>
#include <vector>

/// A movement written as a few key postures. A key names only what matters then; everything follows a smooth
/// curve of its own through the keys that name it.
class AnimationClip : public Object
{
public:
    static void Describe(Class<AnimationClip>& type);

    /// Degrees, metres or weights, by seconds.
    using Curve = std::map<float, Vector3>;

    struct Key
    {
        bool operator==(const Key&) const = default;
        float at = 0; // seconds
        std::map<std::string, Vector3> values;
    };
    struct Event
    {
        bool operator==(const Event&) const = default;
        float at = 0; // seconds
        std::string method;
    };

    static AnimationClip& Read(const std::string& json, const std::string& file);

    /// Before the first key of a curve and after its last it stands still, or goes round in a loop.
    Vector3 Evaluate(const std::string& curve, float time, const Vector3& otherwise = {}) const;
    bool Has(const std::string& curve) const { return curves.contains(curve); }
    /// The methods to call between two times, which run on through the rounds of a loop.
    void ListEvents(float before, float after, std::vector<const std::string*>& methods) const;

    std::string name; // its file's
    std::map<std::string, Curve> curves;
    std::vector<Event> events; // in order
    Steps steps;
    float length = 0; // seconds
    bool loop = false;
    bool further = false;              // turns that are added to another posture
    bool backwards = false;            // played from its end
    Vector3 velocity, angularVelocity; // of whoever is moved by it: metres and radians a second

private:
    void StartLike(const AnimationClip& other, bool isVariant);
    void AddKeys();
    void Check() const;

    std::vector<Key> keys; // as they are written
    std::string like;      // a clip in the same folder: what isn't mentioned is as in its first posture
    bool stride = false;   // the second half is the first with left and right exchanged
};

const MemberType& TypeFor(TypeTag<AnimationClip::Key>);
/// { "ReloadDone": 2, "Step": [0.1, 0.6] }
const MemberType& TypeFor(TypeTag<std::vector<AnimationClip::Event>>);
