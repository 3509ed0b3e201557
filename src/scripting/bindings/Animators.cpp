/*
 * Gives scripts the Animator, its controller and the enums that go with them. ExposeAnimators ties
 * script names to members of Animator, to lambdas or to the helpers above it, which turn what
 * scripts pass into what the engine takes: names into hashes, seconds into shares of a clip, and
 * times into bounded ranges. State lengths come from the controller's layers, goals for hands and
 * feet from the animator's wishes. Features that the engine's animators lack either answer with a
 * fixed value, do nothing or throw a ScriptError.
 */
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>

/// Scripts name parameters and states, or give the number that stands for the name.
template <>
struct Crossing<NameHash>
{
    static constexpr Parameter parameter{Takes::Name};
    static NameHash Get(lua_State* lua, int index)
    {
        // The exact type is asked for because lua_isnumber would also accept a text such as "12",
        // which has to be hashed as a name.
        if (lua_type(lua, index) == LUA_TNUMBER)
            return NameHash(ToWhole<int>(lua_tonumber(lua, index)));
        return NameHash(GetText(lua, index));
    }
};

static void Describe(Enum<AvatarIKGoal>& type)
{
    type.Value("LeftFoot", AvatarIKGoal::LeftFoot).Value("RightFoot", AvatarIKGoal::RightFoot);
    type.Value("LeftHand", AvatarIKGoal::LeftHand).Value("RightHand", AvatarIKGoal::RightHand);
}

// Exists for the sake of scripts: the functions that take a hint refuse it or answer 0.
enum class AvatarIKHint
{
    LeftKnee,
    RightKnee,
    LeftElbow,
    RightElbow
};
static void Describe(Enum<AvatarIKHint>& type)
{
    type.Value("LeftKnee", AvatarIKHint::LeftKnee).Value("RightKnee", AvatarIKHint::RightKnee);
    type.Value("LeftElbow", AvatarIKHint::LeftElbow).Value("RightElbow", AvatarIKHint::RightElbow);
}

namespace
{
// A negative layer means the first one that has the state: if layers 1 and 2 both have it, -1
// gives that of layer 1. Otherwise the given layer alone counts. The result is null without a
// controller, for an unknown state or for a layer out of range. It points into the controller's
// own list, so don't keep it beyond a change of the controller.
const AnimatorController::State* FindState(const Animator& animator, int layer, NameHash state)
{
    if (!animator.controller)
        return nullptr;
    for (int i = 0; i < animator.GetLayerCount(); ++i)
    {
        const AnimatorController::Layer& known = animator.controller->layers.at(i);
        if (const int number = known.FindState(state); number >= 0 && (layer < 0 || layer == i))
            return &known.states[number];
    }
    return nullptr;
}
// Looks the layer's state up again by its name, because the clips are listed in the controller's
// description of the state.
const AnimatorController::State* GetState(const Animator& animator, int layer)
{
    return FindState(animator, layer, NameHash(animator.GetStateName(layer)));
}
float GetLength(const AnimatorController::State* state)
{
    return state && !state->clips.empty() ? std::max(state->clips[0].motion->GetClip().length, 0.01f) : 1;
}

// The phase is a share of the state, from 0 at its start to 1 at its end. Values beyond are cut
// off rather than wrapped: 1.25 becomes 1.
void Play(Animator& animator, NameHash state, int layer, float phase)
{
    animator.Play(state, layer, std::clamp(phase, 0.0f, 1.0f));
}
// Half a second into a state of 2 seconds is phase 0.25; 3 seconds would be 1.5, which Play cuts
// to 1.
void PlayAt(Animator& animator, NameHash state, int layer, float seconds)
{
    Play(animator, state, layer, seconds / GetLength(FindState(animator, layer, state)));
}
/// The duration is a share of the present state's.
void CrossFade(Animator& animator, NameHash state, float share, int layer, float phase)
{
    // The default layer of -1 has no present state of its own, so layer 0 gives the length then.
    // Without layers the upper bound would be -1, below the lower one, which std::clamp doesn't
    // allow; hence the check of the count.
    const float length =
        animator.GetLayerCount()
            ? GetLength(GetState(animator, std::clamp(layer, 0, animator.GetLayerCount() - 1)))
            : 1;
    // A share of 0.25 with a present state of 2 seconds fades for 0.5 seconds. The layer goes on
    // unclamped, so that -1 keeps its meaning for the animator.
    animator.CrossFade(state, std::clamp(share * length, 0.0f, 60.0f), layer, std::clamp(phase, 0.0f, 1.0f));
}
// Here the duration is in seconds already and needs no state. The start is measured against the
// state that fades in, not the present one: 1 second into a state of 4 seconds is phase 0.25.
void CrossFadeFor(Animator& animator, NameHash state, float seconds, int layer, float start)
{
    animator.CrossFade(state, std::clamp(seconds, 0.0f, 60.0f), layer,
                       std::clamp(start / GetLength(FindState(animator, layer, state)), 0.0f, 1.0f));
}

// A layer whose state isn't found has 0 clips.
int CountClips(const Animator& animator, int layer)
{
    const AnimatorController::State* const state = GetState(animator, layer);
    return state ? static_cast<int>(state->clips.size()) : 0;
}
int CountNextClips(const Animator& animator, int layer)
{
    return animator.IsInTransition(layer) ? CountClips(animator, layer) : 0;
}

// Indexed by the number of an AvatarIKGoal, so the order here must follow that enum's values.
constexpr HumanBodyBones ends[] = {HumanBodyBones::LeftFoot, HumanBodyBones::RightFoot,
                                   HumanBodyBones::LeftHand, HumanBodyBones::RightHand};

// The animator's wishes are indexed by the same numbers as the ends above. The reference leads
// into the animator itself and shows later changes.
const BodyWishes::Goal& GetGoal(const Animator& animator, AvatarIKGoal goal)
{
    return animator.GetWishes().goals[static_cast<int>(goal)];
}
/// Where it shall reach, or where it is while nobody wants anything.
Vector3 GetGoalPosition(Animator& animator, AvatarIKGoal goal)
{
    const Ref<Transform> bone = animator.GetBoneTransform(ends[static_cast<int>(goal)]);
    const BodyWishes::Goal& wish = GetGoal(animator, goal);
    // A weight of 0 means that nobody asks for a position, and the bone's own is the honest
    // answer. Without such a bone the stored wish is the one thing left to return, whatever its
    // weight.
    return wish.positionWeight > 0 || !bone ? wish.position : bone->GetPosition();
}
// Works as GetGoalPosition does but goes by the weight of the rotation. With a position weight of
// 1 and a rotation weight of 0, the position comes from the wish and the rotation from the bone.
Quaternion GetGoalRotation(Animator& animator, AvatarIKGoal goal)
{
    const Ref<Transform> bone = animator.GetBoneTransform(ends[static_cast<int>(goal)]);
    const BodyWishes::Goal& wish = GetGoal(animator, goal);
    return wish.rotationWeight > 0 || !bone ? wish.rotation : bone->GetRotation();
}

/// Of the hips, or of the whole object if it has none.
Transform& GetBody(Animator& animator)
{
    // The setters of bodyPosition and bodyRotation write to this transform too: with hips they
    // move that bone, without them the object as a whole.
    const Ref<Transform> hips = animator.GetBoneTransform(HumanBodyBones::Hips);
    return hips ? *hips : animator.GetTransform();
}

// Ends the script's call with an error such as "animators here have no recorder". Because it is
// marked as not returning, GetHint needs no value to return.
[[noreturn]] void Refuse(const char* what)
{
    throw ScriptError(std::string("animators here have no ") + what);
}
Vector3 GetHint(const Animator&, AvatarIKHint)
{
    Refuse("hints for knees and elbows");
}
void SetHint(Animator&, AvatarIKHint, const Vector3&)
{
    Refuse("hints for knees and elbows");
}
void SetHintWeight(Animator&, AvatarIKHint, float)
{
    Refuse("hints for knees and elbows");
}
// Recording and playback share this one refusal, both for starting and for stopping.
void Record(Animator&)
{
    Refuse("recorder");
}

// Serves the properties that the engine has no measure for, so that scripts which read them go on
// instead of failing.
float Zero(const Animator&)
{
    return 0;
}
// The same for questions whose answer here is no, such as isMatchingTarget.
bool No(const Animator&)
{
    return false;
}
} // namespace

// A row with parentheses in its name is a method, and the text after an equals sign is the default
// of that argument. A row without them is a property, where a second function is the setter. The
// parameter names belong to the script's side; the C++ functions take the arguments in the same
// order.
void ExposeAnimators()
{
    Expose<AvatarIKGoal>("AvatarIKGoal");
    Expose<AvatarIKHint>("AvatarIKHint");
    Expose<AnimatorCullingMode>("AnimatorCullingMode");
    Expose<AnimatorUpdateMode>("AnimatorUpdateMode");
    Expose<HumanBodyBones>("HumanBodyBones");

    // Scripts know AnimatorController under this other name, and ToString answers with it as well.
    Expose<AnimatorController>("RuntimeAnimatorController") = {
        {"RuntimeAnimatorController()", MakeNowhere<AnimatorController>},
        {"name", Kept<std::string>()},
        {"GetHashCode()", [](const AnimatorController& controller) { return controller.GetId(); }},
        {"Equals(other)", AreSame},
        {"ToString()", [](const AnimatorController&) { return "RuntimeAnimatorController"; }},
    };

    // Rows with Kept name no member of Animator, so setting them doesn't steer it. The root is the
    // object's own transform, which rootPosition, pivotPosition and targetPosition share. Two rows
    // named SetFloat differ in their number of arguments.
    Expose<Animator>("Animator") = {
        {"Animator()", MakeNowhere<Animator>},
        {"StringToHash(name)", NumberName},

        {"velocity", &Animator::GetVelocity},
        {"angularVelocity", &Animator::GetAngularVelocity},
        {"deltaPosition", [](const Animator& animator) { return animator.GetVelocity() * Time::delta; }},
        {"deltaRotation",
         [](const Animator& animator) {
             // The vector's direction is the axis and its length the angle in radians. A speed of
             // (0, 2, 0) over a frame of 0.02 seconds gives 0.04 radians, about 2.3 degrees around
             // y.
             const Vector3 turn = animator.GetAngularVelocity() * Time::delta;
             return Quaternion::AngleAxis(Length(turn) * degreesPerRadian, turn);
         }},
        {"pivotPosition", [](const Animator& animator) { return animator.GetTransform().GetPosition(); }},
        {"targetPosition", [](const Animator& animator) { return animator.GetTransform().GetPosition(); }},
        {"targetRotation", [](const Animator& animator) { return animator.GetTransform().GetRotation(); }},
        {"gravityWeight", Zero},
        {"pivotWeight", Zero},
        {"leftFeetBottomHeight", Zero},
        {"rightFeetBottomHeight", Zero},
        {"humanScale", [](const Animator&) { return 1.0f; }},
        {"layerCount", &Animator::GetLayerCount},
        {"parameterCount",
         [](const Animator& animator) {
             // Scripts may ask before a controller is set, and then there are 0 parameters.
             return animator.controller ? static_cast<int>(animator.controller->parameters.size()) : 0;
         }},
        {"hasBoundPlayables", No},
        {"hasRootMotion", No},
        {"hasTransformHierarchy", [](const Animator&) { return true; }},
        {"isHuman", &Animator::IsHuman},
        {"isInitialized", [](const Animator& animator) { return animator.GetLayerCount() > 0; }},
        {"isMatchingTarget", No},
        {"isOptimizable", No},

        {"speed", &Animator::speed},
        {"cullingMode", &Animator::cullingMode},
        {"updateMode", &Animator::updateMode},
        {"runtimeAnimatorController", &Animator::controller},
        {"bodyPosition", [](Animator& animator) { return GetBody(animator).GetPosition(); },
         [](Animator& animator, const Vector3& value) { GetBody(animator).SetPosition(value); }},
        {"bodyRotation", [](Animator& animator) { return GetBody(animator).GetRotation(); },
         [](Animator& animator, const Quaternion& value) { GetBody(animator).SetRotation(value); }},
        {"rootPosition", [](const Animator& animator) { return animator.GetTransform().GetPosition(); },
         [](Animator& animator, const Vector3& value) { animator.GetTransform().SetPosition(value); }},
        {"rootRotation", [](const Animator& animator) { return animator.GetTransform().GetRotation(); },
         [](Animator& animator, const Quaternion& value) { animator.GetTransform().SetRotation(value); }},
        {"applyRootMotion", Kept<bool>()},
        {"fireEvents", Kept<bool, true>()},
        {"layersAffectMassCenter", Kept<bool>()},
        {"linearVelocityBlending", Kept<bool>()},
        {"logWarnings", Kept<bool, true>()},
        {"stabilizeFeet", Kept<bool>()},
        {"feetPivotActive", Kept<float, 1.0f>()},
        {"playbackTime", Kept<float, -1.0f>()},
        {"recorderStartTime", Kept<float, -1.0f>()},
        {"recorderStopTime", Kept<float, -1.0f>()},

        {"GetBool(name)", &Animator::GetBool},
        {"SetBool(name, value)", &Animator::SetBool},
        {"GetFloat(name)", &Animator::GetFloat},
        {"SetFloat(name, value)",
         [](Animator& animator, NameHash name, float value) { animator.SetFloat(name, value); }},
        {"SetFloat(name, value, dampTime, deltaTime)",
         [](Animator& animator, NameHash name, float value, float damp, float delta) {
             // This form passes the damping time and the time step on, while the shorter one
             // leaves them out.
             animator.SetFloat(name, value, damp, delta);
         }},
        {"GetInteger(name)", &Animator::GetInteger},
        {"SetInteger(name, value)", &Animator::SetInteger},
        {"SetTrigger(name)", &Animator::SetTrigger},
        {"ResetTrigger(name)", &Animator::ResetTrigger},
        {"IsParameterControlledByCurve(name)", [](const Animator&, NameHash) { return false; }},

        {"Play(stateName, layer = -1, normalizedTime = 0)", Play},
        {"PlayInFixedTime(stateName, layer = -1, fixedTime = 0)", PlayAt},
        {"CrossFade(stateName, transitionDuration, layer = -1, normalizedTime = 0)", CrossFade},
        {"CrossFadeInFixedTime(stateName, transitionDuration, layer = -1, fixedTime = 0)", CrossFadeFor},
        {"HasState(layerIndex, stateID)", &Animator::HasState},
        {"IsInTransition(layerIndex)", &Animator::IsInTransition},
        {"GetCurrentAnimatorClipInfoCount(layerIndex)", CountClips},
        {"GetNextAnimatorClipInfoCount(layerIndex)", CountNextClips},
        {"GetLayerIndex(layerName)", &Animator::GetLayerIndex},
        {"GetLayerName(layerIndex)", &Animator::GetLayerName},
        {"GetLayerWeight(layerIndex)", &Animator::GetLayerWeight},
        {"SetLayerWeight(layerIndex, weight)", &Animator::SetLayerWeight},

        {"GetBoneTransform(humanBoneId)", &Animator::GetBoneTransform},
        {"SetBoneLocalRotation(humanBoneId, rotation)",
         [](Animator& animator, HumanBodyBones bone, const Quaternion& rotation) {
             animator.GetBoneTransform(bone)->SetLocalRotation(rotation);
         }},
        {"GetIKPosition(goal)", GetGoalPosition},
        {"SetIKPosition(goal, goalPosition)", &Animator::SetIKPosition},
        {"GetIKPositionWeight(goal)",
         [](const Animator& animator, AvatarIKGoal goal) { return GetGoal(animator, goal).positionWeight; }},
        {"SetIKPositionWeight(goal, value)", &Animator::SetIKPositionWeight},
        {"GetIKRotation(goal)", GetGoalRotation},
        {"SetIKRotation(goal, goalRotation)", &Animator::SetIKRotation},
        {"GetIKRotationWeight(goal)",
         [](const Animator& animator, AvatarIKGoal goal) { return GetGoal(animator, goal).rotationWeight; }},
        {"SetIKRotationWeight(goal, value)", &Animator::SetIKRotationWeight},
        {"GetIKHintPosition(hint)", GetHint},
        {"SetIKHintPosition(hint, hintPosition)", SetHint},
        {"GetIKHintPositionWeight(hint)", [](const Animator&, AvatarIKHint) { return 0.0f; }},
        {"SetIKHintPositionWeight(hint, value)", SetHintWeight},
        {"SetLookAtPosition(lookAtPosition)", &Animator::SetLookAtPosition},
        {"SetLookAtWeight(weight, bodyWeight = 0, headWeight = 1, eyesWeight = 0, clampWeight = 0.5)",
         [](Animator& animator, float weight, float body, float head, float, float) {
             // The weights for eyes and clamping are accepted so that calls with five arguments
             // fit, but they have no effect.
             animator.SetLookAtWeight(weight, body, head);
         }},

        {"InterruptMatchTarget(completeMatch = true)", [](Animator&, bool) {}}, // it never begins
        {"StartRecording(frameCount)", [](Animator& animator, int) { Record(animator); }},
        {"StopRecording()", Record},
        {"StartPlayback()", Record},
        {"StopPlayback()", Record},
        {"ApplyBuiltinRootMotion()", [](Animator&) {}}, // whoever moves it does
        {"Rebind()", &Animator::Rebind},
        {"Update(deltaTime)",
         [](Animator& animator, float seconds) { animator.Update(std::clamp(seconds, 0.0f, 10.0f)); }},
    };
}
