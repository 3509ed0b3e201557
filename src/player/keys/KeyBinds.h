#pragma once

template <class E>
class Enum;

// Everything that a key, a mouse button or an axis can be bound to. Files keep the names.
// clang-format off
#define EACH_KEY_BIND(BIND) \
    BIND(Horizontal) BIND(Vertical) BIND(Fire) BIND(Aim) BIND(Lean) BIND(Reload) BIND(Use) BIND(Crouch) \
    BIND(Sprint) BIND(Jump) BIND(Weapon1) BIND(Weapon2) BIND(Weapon3) BIND(Weapon4) BIND(Weapon5) \
    BIND(NextWeapon) BIND(OpenLoadout) BIND(Map) BIND(AimX) BIND(AimY) BIND(Kick) BIND(Slowmotion) \
    BIND(CarSteer) BIND(CarThrottle) BIND(HeliPitch) BIND(HeliYaw) BIND(HeliRoll) BIND(HeliThrottle) \
    BIND(PlanePitch) BIND(PlaneYaw) BIND(PlaneRoll) BIND(PlaneThrottle) BIND(PreviousWeapon) BIND(Call) \
    BIND(SquadLeaderKit) BIND(Goggles) BIND(ThirdPersonToggle) BIND(Countermeasures) BIND(Scoreboard) \
    BIND(Prone) BIND(FireMode) BIND(NextScope) BIND(PreviousScope) BIND(ScopeModifier) BIND(Console) \
    BIND(ReloadScripts) BIND(AutoHover)
// clang-format on

/// What the player can do. On axes that turn or move him sideways, left is positive.
enum class KeyBinds
{
#define LIST_KEY_BIND(name) name,
    EACH_KEY_BIND(LIST_KEY_BIND)
#undef LIST_KEY_BIND
        Count
};
void Describe(Enum<KeyBinds>& type);
