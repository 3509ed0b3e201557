#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class AudioSource;
class LevelClickable;
class Material;
class MeshRenderer;

/// A battalion, as a figure on the map. All its motion follows from a few timers that may run at once.
class SoldierMiniature : public Behaviour
{
public:
    static constexpr float PICK_UP_FLOAT_HEIGHT = 0.1f, PICK_UP_FLOAT_WOBBLE_HEIGHT = 0.02f,
                           PICK_UP_FLOAT_WOBBLE_FREQUENCY = 2.5f, // radians per second
        TRANSITION_ARC_HEIGHT = 0.25f, DROP_HEIGHT = 1, DROP_BOUNCE_HEIGHT = 0.12f;

    static void Describe(Class<SoldierMiniature>& type);

    void Awake() override;
    void LateUpdate() override;

    void SetTeam(int newTeam);
    bool SetLevel(LevelClickable& newLevel); // false: it is full, and nothing has changed
    void TransitionToLevel(LevelClickable& newLevel, bool inAnArc);
    void TransitionToRootTransform(bool inAnArc);
    void TransitionToLocalOffset(const Vector3& position, const Quaternion& rotation);
    void SetRootTransform(Transform& place) { rootTransform = place; }
    void ResetTransform();

    void PickUp() { Lift(true); }
    void SetDown() { Lift(false); }
    void SetTapped(bool hasActed);
    void PlayDropAnimation(float seconds);
    void PlayWakeUpAnimation();
    float PlayDeathAnimation(); // how long it takes, in seconds
    void Die();

    Ref<LevelClickable> level;
    int team = 0;
    bool isPickedUp = false;
    bool isTapped = false; // it has acted in this turn

private:
    struct Pose
    {
        Vector3 position;
        Quaternion rotation;
    };

    void Lift(bool isUp);
    void StartTransition();
    Pose GetRestingPose() const;
    float GetFloatHeight() const;
    float GetDropHeight() const;
    void FallOver(Pose& pose);
    void Shake(Pose& pose) const;
    Pose ComeFromOrigin(const Pose& pose) const;

    Ref<Transform> rootTransform; // where it stands on its level
    Ref<Material> tapMaterial, originalMaterial;
    Ref<MeshRenderer> renderer;
    Ref<AudioSource> knock; // when it lands
    Pose transitionOrigin;
    Vector3 positionOffset; // in the root's frame
    Quaternion rotationOffset;
    bool useArcTransition = false;
    TimedAction transitionAction{0.5f}, pickupAction{0.1f}, dropAction{0.5f}, wakeUpAction{0.3f},
        dieAction{1};
};
