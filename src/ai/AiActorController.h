#pragma once

#include "ai/Squad.h"
#include "core/Actor.h"
#include "core/IdleController.h"

enum class EvaluatedWeaponEffectiveness
{
    No,
    StandardRangePenalty,
    PreferredRangePenalty,
    Standard,
    Preferred
};

/// How well bots fight.
struct AiParameters
{
    float TAKING_FIRE_REACTION_TIME = 0.25f; // seconds
    float LEAD_SWAY_MAGNITUDE = 0.15f, LEAD_NOISE_MAGNITUDE = 0.08f;
};

/// A soldier who thinks for himself: he walks to the nearest place of the enemy, and shoots at whom he sees.
class AiActorController : public IdleController
{
public:
    static void SetupParameters() {}
    static void LoadParameters(int /*difficulty*/) {} // 0 easy, 1 normal, 2 hard

    Vector3 FacingDirection() override { return facingDirectionVector; }
    Vector3 Velocity() override { return hasPath ? facingDirectionVector * movementSpeed : Vector3(); }
    bool IsMoving() override { return hasPath; }
    bool HasPath() override { return hasPath; }
    bool Fire() override { return fire; }
    bool Reload() override;
    Transform& WeaponParent() override;
    LoadoutSet GetLoadout() override { return {}; }
    Ref<Squad> GetSquad() override { return squad; }
    Ref<Actor> GetTarget() override { return target; }

    void TickAiCoroutines(); // five times a second
    void UpdateCanSee(Actor&) {}
    bool CanSeeActorFOV(Actor&) const { return true; }
    bool CanSeeActorFog(Actor&, float /*modifiedDistance*/) const { return true; }
    float GetFocusRange(FocusType) const { return 300; }
    EvaluatedWeaponEffectiveness GetEffectivenessAgainst(Actor&) const
    {
        return EvaluatedWeaponEffectiveness::Standard;
    }
    bool OnlyAllowPreferredOrHighPriorityTargets() const { return false; }
    void SetAlert() {}
    void MarkTakingFireFrom(const Vector3& direction) { takingFireDirection = direction; }
    void FleeAndDiveFrom(const Vector3& /*position*/, float /*diveTime*/, float /*diveRange*/) {}

    static inline AiParameters PARAMETERS;

    Ref<Transform> eyeTransform;
    Ref<Squad> squad;
    Ref<Actor> target;
    bool isSquadLeader = false, slowTargetDetection = false, hasPath = false, fire = false;
    float movementSpeed = 3.6f; // metres per second
    Vector3 facingDirectionVector{0, 0, 1}, takingFireDirection;
};
