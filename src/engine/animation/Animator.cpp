/*
 * Runs the layers of a controller and shows their mixed posture on the objects below. UpdateAll
 * and UpdateInStep choose the animators by update mode and lead to GoOn, which advances the
 * layers, calls clip events, lets listeners state their wishes and then poses. Whatever needs the
 * layers calls Prepare first, which builds everything anew when the controller has changed.
 * Layers, weights and parameter values belong to the controller in played, and Rebind resets them
 * together.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipEvents.h"
#include "engine/math/Maths.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Active.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/types/MapType.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

void Describe(Enum<AnimatorCullingMode>& type)
{
    type.Value("AlwaysAnimate", AnimatorCullingMode::AlwaysAnimate)
        .Value("CullUpdateTransforms", AnimatorCullingMode::CullUpdateTransforms)
        .Value("CullCompletely", AnimatorCullingMode::CullCompletely);
}

void Describe(Enum<AnimatorUpdateMode>& type)
{
    type.Value("Normal", AnimatorUpdateMode::Normal)
        .Value("AnimatePhysics", AnimatorUpdateMode::AnimatePhysics)
        .Value("UnscaledTime", AnimatorUpdateMode::UnscaledTime);
}

void Animator::Describe(Class<Animator>& type)
{
    type.Field("controller", &Animator::controller);
    type.Field("owner", &Animator::owner);
    type.Field("floats", &Animator::floats);
    type.Field("cullingMode", &Animator::cullingMode);
    type.Field("updateMode", &Animator::updateMode);
    type.Field("speed", &Animator::speed);
    type.Method("Rebind", &Animator::Rebind);
}

void Animator::UpdateAll()
{
    const Ref<Camera> eye = Camera::FindMain();
    EachActive<Animator>([&](Animator& animator) {
        // For a distant animator this flips from frame to frame, so it poses in every other one.
        // Time still advances by the full delta, so that transitions and events aren't late.
        // Without a main camera nobody rests.
        animator.rests = eye && !animator.rests && animator.IsFar(*eye);
        if (animator.updateMode == AnimatorUpdateMode::Normal)
            animator.GoOn(Time::delta, !animator.rests);
        else if (animator.updateMode == AnimatorUpdateMode::UnscaledTime)
            animator.Update(Time::realDelta);
    });
}

void Animator::UpdateInStep()
{
    EachActive<Animator>([](Animator& animator) {
        if (animator.updateMode == AnimatorUpdateMode::AnimatePhysics)
            animator.Update(Time::delta);
    });
}

void Animator::Awake()
{
    Prepare();
}

/// Whatever was under way when its object was switched off must not go on later.
void Animator::OnDisable()
{
    // Still enabled here means that its object was switched off. A component that was disabled
    // itself keeps its state.
    if (IsEnabled())
        Rebind();
}

/// Others may set parameters before it wakes, or give it another controller.
void Animator::Prepare()
{
    // Two empty references are equal as well. Layers that are left over then belong to a
    // controller that has gone, and must be cleared.
    if (played == controller && (played || layers.empty()))
        return;
    played = controller;
    puppet.reset();
    Rebind();
    if (!controller)
        return;
    Guard(*this, "Awake", [&] { puppet = controller->rig->Bind(GetGameObject()); });
    // Found once for each controller: renderers and colliders that are added below later don't
    // count.
    renderers = GetGameObject().FindAllInChildren<MeshRenderer>(true);
    hasColliders = static_cast<bool>(GetGameObject().FindInChildren<Collider>(true));
}

void Animator::Rebind()
{
    layers.clear();
    weights.clear();
    values.Reset(played, floats);
    if (!played)
        return;
    for (const AnimatorController::Layer& layer : played->layers)
    {
        layers.emplace_back(layer, Random::Value());
        weights.push_back(layer.weight);
    }
}

float Animator::GetFloat(NameHash parameter) const
{
    // The getters don't call Prepare, so after a change of controller they answer from the old
    // values until something else does.
    return values.Get(parameter, ParameterType::Float);
}
int Animator::GetInteger(NameHash parameter) const
{
    return RoundToInt(values.Get(parameter, ParameterType::Int));
}
bool Animator::GetBool(NameHash parameter) const
{
    return values.Get(parameter, ParameterType::Bool) > 0;
}

void Animator::Set(NameHash parameter, ParameterType type, float value)
{
    // Preparing later would reset the values and lose this one.
    Prepare();
    values.Set(parameter, type, value);
}
void Animator::SetFloat(NameHash parameter, float value)
{
    Set(parameter, ParameterType::Float, value);
}
void Animator::SetFloat(NameHash parameter, float value, float dampTime, float deltaTime)
{
    const float now = GetFloat(parameter);
    // From 0 towards 1, with a dampTime of 0.1 and a deltaTime of 0.02, this goes 0.02 / 0.12,
    // about 0.17 of the way. A dampTime of 0 arrives at once. No time leaves the value alone,
    // which also avoids 0 / 0.
    SetFloat(parameter, deltaTime > 0 ? now + (value - now) * deltaTime / (dampTime + deltaTime) : now);
}
void Animator::SetInteger(NameHash parameter, int value)
{
    Set(parameter, ParameterType::Int, static_cast<float>(value));
}
void Animator::SetBool(NameHash parameter, bool value)
{
    Set(parameter, ParameterType::Bool, value ? 1.0f : 0.0f);
}
void Animator::SetTrigger(NameHash parameter)
{
    Set(parameter, ParameterType::Trigger, 1);
}
void Animator::ResetTrigger(NameHash parameter)
{
    Set(parameter, ParameterType::Trigger, 0);
}
bool Animator::HasParameter(NameHash parameter, ParameterType type) const
{
    // Asks the controller itself, so the answer fits a new one even before Prepare.
    return controller && controller->FindValue(parameter, type) >= 0;
}

int Animator::GetLayerIndex(const std::string& layer) const
{
    for (int i = 0; i < GetLayerCount(); ++i)
        if (GetLayerName(i) == layer)
            return i;
    return -1;
}

const std::string& Animator::GetLayerName(int layer) const
{
    return controller->layers.at(layer).name;
}

float Animator::GetLayerWeight(int layer) const
{
    return weights.at(layer);
}

void Animator::SetLayerWeight(int layer, float weight)
{
    // Otherwise a later Prepare would put the controller's weight back.
    Prepare();
    if (layer >= 0 && layer < GetLayerCount())
        weights[layer] = Clamp01(weight);
}

void Animator::Play(NameHash state, int layer, float phase)
{
    CrossFade(state, 0, layer, phase);
}

void Animator::CrossFade(NameHash state, float seconds, int layer, float phase)
{
    Prepare();
    // Only the first fitting layer starts the state. If none knows it, nothing happens.
    for (int i = 0; i < GetLayerCount(); ++i)
        if ((layer < 0 || layer == i) && HasState(i, state))
            return layers[i].Start(played->layers[i].FindState(state), seconds, phase);
}

bool Animator::HasState(int layer, NameHash state) const
{
    return layer >= 0 && layer < GetLayerCount() && played->layers[layer].FindState(state) >= 0;
}

const std::string& Animator::GetStateName(int layer) const
{
    return layers.at(layer).GetState().name;
}

float Animator::GetStatePhase(int layer) const
{
    return layers.at(layer).GetPhase();
}

bool Animator::IsInTransition(int layer) const
{
    return layers.at(layer).IsFading();
}

/// Small on the picture, limbs move in every other frame.
bool Animator::IsFar(const Camera& eye) const
{
    constexpr float far = 80, usualView = 60; // metres, degrees
    const Vector3 way = GetTransform().GetPosition() - eye.GetTransform().GetPosition();
    // Distance times view angle stands for smallness: at 60 degrees the limit is 80 metres, zoomed
    // in to 20 degrees it is 240.
    return Length(way) * eye.fieldOfView > far * usualView;
}

void Animator::Update(float seconds)
{
    GoOn(seconds, true);
}

void Animator::GoOn(float seconds, bool poses)
{
    Guard(*this, "Update", [&] {
        Prepare();
        // Here time itself stands still. The other modes go on unseen, and at most leave out the
        // posing below.
        if (layers.empty() || (cullingMode == AnimatorCullingMode::CullCompletely && !IsSeen()))
            return;
        // An infinite or NaN speed would spoil the times in the layers for good, so it counts as
        // 0.
        Advance(std::isfinite(speed) ? seconds * speed : 0);
        if (!poses || !IsActiveAndEnabled() || layers.empty())
            return; // an event may have ended it
        // Asked after the layers have moved and before posing, so that wishes answer the new state
        // and show in the same frame.
        AskListeners();
        if (puppet && (hasColliders || // shots must find a body where it is
                       cullingMode == AnimatorCullingMode::AlwaysAnimate || IsSeen()))
            Pose();
        // Dropped even if nothing was posed. A frame of rest returns earlier and keeps them.
        wishes = {};
    });
}

void Animator::Advance(float seconds)
{
    StateStep step{seconds, values.numbers};
    for (StatePlayer& layer : layers)
        layer.Advance(step);
    // Used triggers are cleared when all layers have advanced, but before the events are called,
    // so that a trigger set by an event isn't wiped out.
    for (const int trigger : step.usedTriggers)
        values.numbers[trigger] = 0;
    values.ForgetTriggers(seconds);
    // Called after the loop over the layers, since a method may call Rebind, which clears them.
    for (const std::string* event : step.events)
        CallFromClip(*event, GetGameObject(), owner ? &*owner : nullptr);
}

void Animator::AskListeners()
{
    const std::vector<Component*>& components = GetGameObject().GetComponents();
    // There is a last component, as the animator is one itself. An added component changes the
    // last id and brings a new search; one that has been removed is noticed by its empty reference
    // below.
    if (const std::uint64_t newest = components.back()->GetId(); newest != newestNeighbour)
    {
        newestNeighbour = newest;
        listeners.clear();
        for (Component* component : components)
            if (auto* const listener = dynamic_cast<AnimatorIkListener*>(component))
                listeners.push_back({*component, listener});
    }
    // Goes by index and copies the entry, so that it survives a listener that makes the list be
    // built anew, for instance through Update.
    for (std::size_t i = 0; i < listeners.size(); ++i)
        if (const auto [component, listener] = listeners[i]; component && component->IsActiveAndEnabled())
            Guard(*component, "OnAnimatorIK", [&] { listener->OnAnimatorIK(); });
}

void Animator::Pose()
{
    // Shared by all animators to save allocations, so two of them can't pose at the same time.
    static std::vector<StatePlayer::Sample> samples;
    samples.clear();
    for (std::size_t i = 0; i < layers.size(); ++i)
        if (weights[i] > 0)
            layers[i].Collect(weights[i], samples);

    alignas(16) float posture[PostureLayout::mostNumbers];
    const Rig& rig = *played->rig;
    // Starting from rest gives a value to whatever no sample moves. The samples then follow in the
    // order of the layers, so later ones work on the result of earlier ones.
    std::ranges::copy(rig.rest, posture);
    for (const auto& [motion, mask, seconds, weight] : samples)
        if (weight > 0)
            (motion->GetClip().further ? Add : MixFrames)(posture, motion->At(seconds), *mask, weight,
                                                          rig.layout);
    puppet->Show(posture, wishes);
}

bool Animator::IsSeen() const
{
    // With no renderers at all it counts as seen, or an animator that moves only bare objects
    // would be culled.
    return renderers.empty() || std::ranges::any_of(renderers, [](const Ref<MeshRenderer>& renderer) {
               return renderer && renderer->IsVisible();
           });
}

StatePlayer::Travel Animator::GetTravel() const
{
    StatePlayer::Travel sum;
    for (std::size_t i = 0; i < layers.size(); ++i)
    {
        const StatePlayer::Travel travel = layers[i].GetTravel();
        // Still in the animator's own directions; the callers turn it into the world. At a weight
        // of 1 and a speed of 1.5, 2 metres a second become 3.
        sum.velocity += travel.velocity * (weights[i] * speed);
        sum.angularVelocity += travel.angularVelocity * (weights[i] * speed);
    }
    return sum;
}

Vector3 Animator::GetVelocity() const
{
    return GetTransform().GetRotation() * GetTravel().velocity;
}

Vector3 Animator::GetAngularVelocity() const
{
    return GetTransform().GetRotation() * GetTravel().angularVelocity;
}

bool Animator::IsHuman()
{
    // Having hips is what counts as human here.
    return static_cast<bool>(GetBoneTransform(HumanBodyBones::Hips));
}

Ref<Transform> Animator::GetBoneTransform(HumanBodyBones bone)
{
    Prepare();
    return puppet ? puppet->Find(bone) : Ref<Transform>();
}

void Animator::SetLookAtWeight(float weight, float bodyWeight, float headWeight)
{
    // Clamped after multiplying: 0.5 with a bodyWeight of 0.4 gives 0.2.
    wishes.bodyLook = Clamp01(weight * bodyWeight);
    wishes.headLook = Clamp01(weight * headWeight);
}

void Animator::SetIKPosition(AvatarIKGoal goal, const Vector3& position)
{
    wishes.goals[static_cast<int>(goal)].position = position;
}
void Animator::SetIKPositionWeight(AvatarIKGoal goal, float weight)
{
    wishes.goals[static_cast<int>(goal)].positionWeight = Clamp01(weight);
}
void Animator::SetIKRotation(AvatarIKGoal goal, const Quaternion& rotation)
{
    wishes.goals[static_cast<int>(goal)].rotation = rotation;
}
void Animator::SetIKRotationWeight(AvatarIKGoal goal, float weight)
{
    wishes.goals[static_cast<int>(goal)].rotationWeight = Clamp01(weight);
}
