#pragma once

#include "core/TimedAction.h"
#include "player/PlayerSide.h"
#include "player/keys/PlayerActionInput.h"
#include "soldiers/ActorController.h"

#include <string>

/// How he gets about on foot: how tall he is, how fast he goes, and what his steps do to his eyes and ears.
class PlayerMovement : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Awake();
    void Update();
    void UpdateEyeHeight();
    void PlayFootsteps();
    void LoseBalanceInFall();

    void ReadKeys();
    void ResetKeys(); // neither crouching nor lying down
    bool WantsToCrouch() const { return crouchInput.GetInput(); }
    bool WantsToLie() const { return proneInput.GetInput(); }
    static Vector2 GetWay(); // where he wants to go: x right, y ahead
    bool HasJustRun() const { return !sprintCannotFireAction.TrueDone(); }
    bool OwesShot() const { return owesShot; }

    void SetStance(Stance stance);
    void ForceStance(Stance stance); // and he keeps it until he wants another one
    void KeepStance(Stance stance);  // the keys, or the fingers, that he now uses can end it
    void Stand();
    void Settle() { hasNotBeenGroundedAction.Start(); } // on whatever is below him now
    void SetEyeHeight(float metres) { eyeHeight = metres; }
    void SetUsualEyeHeight();
    float GetEyeHeight() const { return eyeHeight; }

private:
    void SetHeight(float height, float eye);
    Vector3 FollowFeet(const Vector3& eye, const Transform& body) const;
    void OfferParachute(bool isOfUse);
    void SetSpeeds();
    void RememberTap();
    void OnJump();
    void OnLand();

    PlayerActionInput crouchInput{KeyBinds::Crouch, OptionToggle::ToggleCrouch}, proneInput{KeyBinds::Prone};
    float eyeHeight = 1.53f, usualEyeHeight = 1.53f; // metres; the latter is what he moves to
    std::string parachuteHint;
    TimedAction hasNotBeenGroundedAction{1}, sprintCannotFireAction{0.2f};
    bool owesShot = false, couldFire = true;
};
