/*
 * Declares the holder of the shared flash light, which callers reach through static methods
 * without needing the object.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

class Actor;
class Light;

/// The one light that shows shots and explosions: the player's own, else the nearest.
class MuzzleFlashManager : public Behaviour
{
public:
    void Awake() override;
    void Update() override;

    static void RegisterMuzzleFlash(const Vector3& position, Actor& source, bool isMountedWeapon);
    static void RegisterLightFlash(const Vector3& position, float distance, bool isPlayerSource, float range);
    static void SetBrightness(float value); // 0: none

    static inline Ref<MuzzleFlashManager> instance;

private:
    static constexpr float MAX_DISTANCE = 300, RANGE_INFANTRY = 10, RANGE_MOUNTED = 20; // metres

    Ref<Light> light;
    // Starting at the maximum makes it a limit too: a bot's flash from 300 metres on never lights
    // up.
    float closestDistance = MAX_DISTANCE;
    bool isPlayer = false;
    // At 0 both Register methods return early.
    static inline float brightness = 1.05f;
    TimedAction lightStayOnAction{1 / 60.0f, true};
};
