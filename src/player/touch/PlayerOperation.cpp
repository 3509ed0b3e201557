/*
 * Passes each question on to the button or stick concerned and keeps no state of its own. Callers
 * thus needn't know which class holds an answer, or whether it is a flag or a call.
 */
#include "player/touch/PlayerOperation.h"

#include "player/touch/InputButtons.h"
#include "player/touch/InputJoyStick.h"

bool PlayerOperation::IsFirePressed()
{
    return InputFire::IsPressed;
}

bool PlayerOperation::IsJumpPressed()
{
    return InputJump::IsPressed();
}

bool PlayerOperation::IsReloadPressed()
{
    return InputReload::IsPressed();
}

bool PlayerOperation::IsFireStarePressed()
{
    return InputFireStare::isPressed;
}

bool PlayerOperation::IsRunPressed()
{
    return InputRun::IsPressed();
}

bool PlayerOperation::IsCreepPressed()
{
    return InputCreep::IsPressed();
}

bool PlayerOperation::IsSquatPressed()
{
    return InputSquat::IsPressed();
}

float PlayerOperation::StickX()
{
    // Without a stick both axes read 0, as if no thumb were there.
    return InputJoyStick::ins ? InputJoyStick::ins->StickX() : 0;
}

float PlayerOperation::StickY()
{
    return InputJoyStick::ins ? InputJoyStick::ins->StickY() : 0;
}

void PlayerOperation::SetStance(bool crouches, bool lies)
{
    InputSquat::Force(crouches);
    InputProne::Force(lies);
}

void PlayerOperation::Die()
{
    // These outlast a touch, so lifting the finger wouldn't end them.
    InputCreep::ForceEnd();
    SetStance(false, false);
    InputRun::EndRun();
    InputFireStare::isPressed = false;
}
