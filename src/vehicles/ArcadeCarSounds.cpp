/*
 * Turns the state of an arcade car into sound: engine pitch and throttle, gear shifts, suspension
 * knocks and brakes. A knock also reaches the engine, since UpdateEngine lowers the pitch while
 * the cooldown that PlayHighLoad starts is running.
 */
#include "core/SoundBank.h"
#include "soldiers/ActorController.h"
#include "vehicles/ArcadeCar.h"

#include <algorithm>
#include <cmath>

void ArcadeCar::ChangeGear(bool forwardGear)
{
    inReverseGear = !forwardGear;
    changeGearAction.Start();
    engine.PlayOnce(forwardGear ? engine.shiftForwardClip : engine.shiftReverseClip);
}

void ArcadeCar::UpdateEngine()
{
    const float throttle = GetDriverController().CarInput().y, strength = std::abs(throttle);
    // These idle values stand during a gear change. Full throttle in forward gear gives pitch 1.1,
    // full reverse 0.7 with a throttle of -0.8.
    engine.targetPitch = 0.5f;
    engine.targetThrottle = 0;
    if (!IsChangingGears() && throttle > 0.1f && !inReverseGear)
    {
        engine.targetPitch += 0.6f * strength;
        engine.targetThrottle = throttle;
    }
    else if (!IsChangingGears() && throttle < 0.1f && inReverseGear)
    {
        engine.targetPitch += 0.2f * strength;
        engine.targetThrottle = 0.8f * throttle;
    }
    // A knock dips the pitch by up to 0.3 but not below idle: 1.1 falls to 0.8, 0.7 to 0.5.
    if (!highSuspensionLoadCooldown.TrueDone())
        engine.targetPitch = Lerp(std::max(0.5f, engine.targetPitch - 0.3f), engine.targetPitch,
                                  highSuspensionLoadCooldown.Ratio());
}

/// While one still sounds, a harder knock only makes it louder.
void ArcadeCar::PlayHighLoad(float load)
{
    // Loads of 0.4, 0.9 and 0.6 within one cooldown give volumes 0.4, 0.9 and 0.9.
    if (highSuspensionLoadCooldown.TrueDone())
    {
        highSuspensionLoadCooldown.Start();
        loudestLoad = 0;
        if (suspensionShiftSounds)
            suspensionShiftSounds->PlayRandom();
    }
    loudestLoad = std::max(loudestLoad, load);
    if (suspensionShiftSounds)
        suspensionShiftSounds->SetVolume(loudestLoad);
}

void ArcadeCar::PlayBrakes()
{
    if (!brakeSounds)
        return;
    // At 6 of 10 metres per second the sound starts at 0.6 and moves towards 0.9. Below half speed
    // none starts, but one that already plays goes on.
    const float speed = std::abs(cachedLocalVelocity.z) / topSpeed;
    if (brakeSounds->IsPlaying())
        brakeSounds->MoveVolume(applyBrakes ? Clamp01(speed + 0.3f) : 0, 2);
    else if (applyBrakes && speed > 0.5f)
    {
        brakeSounds->SetVolume(Clamp01(speed));
        brakeSounds->PlayRandom();
    }
}

void ArcadeCar::OnPlayerEntered()
{
    Vehicle::OnPlayerEntered();
    if (brakeSounds)
        brakeSounds->SetPriority(2);
    if (suspensionShiftSounds)
        suspensionShiftSounds->SetPriority(3);
}

void ArcadeCar::OnPlayerExited()
{
    constexpr float rammingSpeed = 8; // whoever bails out faster lets the car roll on
    if (std::abs(cachedLocalVelocity.z) > rammingSpeed)
        ramExitAction.Start();
    for (const Ref<SoundBank>& sounds : {brakeSounds, suspensionShiftSounds})
        if (sounds)
            sounds->ResetPriority();
    Vehicle::OnPlayerExited();
}
