#pragma once

#include "chance/Gambler.h"

#include "battle/GameModeType.h"

/// What hasty hands do in a battle.
namespace Fumbling
{
const char* ChooseLevel(Gambler& gambler); // one of the game's own
GameModeType ChooseMode(Gambler& gambler);

void LookAround(Gambler& gambler);
void TurnWheel(Gambler& gambler);
void PushStick(Gambler& gambler);
void PressStickButton(Gambler& gambler);
void Fumble(Gambler& gambler, float seconds); // with any device, or with all of them

bool CalmDown(Gambler& gambler); // lets go, closes what is open, comes back; false: the battle is over
void PlayOn(Gambler& gambler);   // calms down, and asks whether he still can do whatever a player can
void Play(Gambler& gambler);     // some hasty seconds, then he plays on
} // namespace Fumbling
