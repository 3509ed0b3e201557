#pragma once

#include "engine/math/Vector2.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"
#include "player/MouseLook.h"

#include <functional>
#include <optional>

class CharacterController;

/// Walks the player's capsule over the ground and through the water, as his controller tells it.
class FirstPersonMover : public Behaviour
{
public:
    static void Describe(Class<FirstPersonMover>& type);

    void Awake() override;
    void Update() override;

    void EnableCharacterController();
    void DisableCharacterController();
    void ResetVelocity() { velocity = {}; }
    bool OnGround() const;
    std::optional<RaycastHit> FindGround() const; // below his feet
    bool IsWalking() const;                       // the capsule is in use
    Vector3 Velocity() const { return velocity; }
    float StepCycle() const { return stepCycle; }
    /// Metres, in his own space: his eye follows his feet up a step, or out of what has rolled over him.
    Vector3 GetEyeLag() const { return GetTransform().InverseTransformVector(eyeLag); }

    Vector2 input; // where he wants to go: x right, y ahead
    bool wantsJump = false;
    bool inputEnabled = false, movementEnabled = true, canJump = true, sprinting = false, inWater = false;
    float m_WalkSpeed = 3.7f, m_RunSpeed = 6.5f; // metres per second
    float waterHeight = 0;
    bool playFootStepAudio = false; // a step is due; whoever plays it takes it back
    MouseLook mouseLook;
    std::function<void()> onJump, onLand; // before the velocity changes

    Ref<Transform> head; // turns up and down

private:
    void Walk(const Vector3& wanted);
    void Swim(const Vector3& wanted);
    void Move();
    void MakeSteps();
    void SmoothStairs(const Vector3& way);
    void SmoothLeaps(const Vector3& way);

    Ref<CharacterController> capsule;
    Vector3 velocity;
    Vector3 eyeLag;                  // in the world
    float stepCycle = 0, stride = 0; // of his eyes' sway, and of each step: from 0 to 1
    bool wasGrounded = true, wantedJump = false;
};
