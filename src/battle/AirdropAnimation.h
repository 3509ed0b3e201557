#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class AudioSource;
class Camera;
class Particles;

/// A transport flies over the place where it stands, and marks it with smoke.
class AirdropAnimation : public Behaviour
{
public:
    static void Describe(Class<AirdropAnimation>& type);

    void Start() override;
    void Update() override;
    void LateUpdate() override;

    void TurnCamera(); // towards the place, for the player who waits to jump
    float GetSecondsToJump() const { return arriveAction.Remaining(); }

    Ref<Transform> flightParent, cameraParent;
    Ref<GameObject> smokePuffPrefab;
    Ref<Particles> fireSmokeParticles, smokePuffParticles;
    Ref<AudioSource> smokeDeployAudio;
    Ref<Camera> camera;

private:
    Routine DeploySmoke();

    TimedAction flightAction{30}, arriveAction{10}, cameraAction{3};
    bool controlCamera = false;
};
