#pragma once

#include "engine/animation/ParameterValues.h"
#include "engine/animation/Puppet.h"
#include "engine/animation/StatePlayer.h"
#include "engine/scene/Component.h"

#include <map>

class Camera;
class MeshRenderer;

enum class AnimatorCullingMode
{
    AlwaysAnimate,
    CullUpdateTransforms, // goes on unseen, but moves nothing; bodies with colliders do move
    CullCompletely        // stands still unseen
};
void Describe(Enum<AnimatorCullingMode>& type);

enum class AnimatorUpdateMode
{
    Normal,
    AnimatePhysics, // in every physics step
    UnscaledTime
};
void Describe(Enum<AnimatorUpdateMode>& type);

/// Components beside an animator that steer looks and limbs. The wishes last for one frame.
class AnimatorIkListener
{
public:
    virtual ~AnimatorIkListener() = default;
    virtual void OnAnimatorIK() = 0;
};

/// Moves the objects below it as its controller says. Events in clips call methods by name, on the components
/// beside it and on those of its owner.
class Animator : public Component
{
public:
    static void Describe(Class<Animator>& type);
    static void UpdateAll();
    static void UpdateInStep();

    void Awake() override;
    void OnDisable() override;

    // Names that the controller doesn't declare are ignored, and read as 0.
    float GetFloat(NameHash parameter) const;
    int GetInteger(NameHash parameter) const;
    bool GetBool(NameHash parameter) const;
    void SetFloat(NameHash parameter, float value);
    void SetFloat(NameHash parameter, float value, float dampTime, float deltaTime);
    void SetInteger(NameHash parameter, int value);
    void SetBool(NameHash parameter, bool value);
    void SetTrigger(NameHash parameter); // until a transition uses it
    void ResetTrigger(NameHash parameter);
    bool HasParameter(NameHash parameter, ParameterType type) const;

    int GetLayerCount() const { return static_cast<int>(layers.size()); }
    int GetLayerIndex(const std::string& layer) const; // -1: none
    const std::string& GetLayerName(int layer) const;
    float GetLayerWeight(int layer) const;
    void SetLayerWeight(int layer, float weight);

    /// Without a layer, the first one that knows the state. Phases run from 0 to 1.
    void Play(NameHash state, int layer = -1, float phase = 0);
    void CrossFade(NameHash state, float seconds, int layer = -1, float phase = 0);
    bool HasState(int layer, NameHash state) const;
    const std::string& GetStateName(int layer = 0) const;
    float GetStatePhase(int layer = 0) const;
    bool IsInTransition(int layer) const;
    void Rebind();              // everything as it was at the beginning
    void Update(float seconds); // goes on by so much at once

    /// Of whoever is moved by the clips, in the world: metres and radians a second.
    Vector3 GetVelocity() const;
    Vector3 GetAngularVelocity() const;

    bool IsHuman();
    Ref<Transform> GetBoneTransform(HumanBodyBones bone); // none: it has no such bone
    void SetLookAtPosition(const Vector3& position) { wishes.lookAt = position; }
    void SetLookAtWeight(float weight, float bodyWeight = 0, float headWeight = 1);
    void SetIKPosition(AvatarIKGoal goal, const Vector3& position);
    void SetIKPositionWeight(AvatarIKGoal goal, float weight);
    void SetIKRotation(AvatarIKGoal goal, const Quaternion& rotation);
    void SetIKRotationWeight(AvatarIKGoal goal, float weight);
    const BodyWishes& GetWishes() const { return wishes; }

    Ref<AnimatorController> controller;
    Ref<GameObject> owner;
    std::map<std::string, float> floats; // with which parameters of this one begin, unlike the controller's
    AnimatorCullingMode cullingMode = AnimatorCullingMode::AlwaysAnimate;
    AnimatorUpdateMode updateMode = AnimatorUpdateMode::Normal;
    float speed = 1;

private:
    void Prepare();
    bool IsFar(const Camera& eye) const;
    void GoOn(float seconds, bool poses);
    void Set(NameHash parameter, ParameterType type, float value);
    void Advance(float seconds);
    void Pose();
    bool IsSeen() const;
    void AskListeners();
    StatePlayer::Travel GetTravel() const;

    struct IkListener
    {
        Ref<Component> component;
        AnimatorIkListener* listener;
    };

    Ref<AnimatorController> played; // the controller for which all this was made
    std::vector<StatePlayer> layers;
    std::vector<float> weights; // of the layers
    ParameterValues values;
    std::unique_ptr<Puppet> puppet;
    std::vector<Ref<MeshRenderer>> renderers; // of what it moves
    bool hasColliders = false;
    bool rests = false; // for a frame, since nobody sees it
    BodyWishes wishes;
    std::vector<IkListener> listeners;
    std::uint64_t newestNeighbour = 0; // the component beside it that was the last one when they were found
};
