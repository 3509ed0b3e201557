#pragma once

/// What the touch screen says, in one place.
struct PlayerOperation
{
    static bool IsFirePressed();
    static bool IsJumpPressed();
    static bool IsReloadPressed();
    static bool IsFireStarePressed();
    static bool IsRunPressed();
    static bool IsCreepPressed();
    static bool IsSquatPressed();
    static float StickX(); // right
    static float StickY(); // ahead

    static void SetStance(bool crouches, bool lies); // as if he had touched the buttons
    static void Die();                               // nothing that was switched on outlives the soldier
};
