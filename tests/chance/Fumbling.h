#pragma once

#include "chance/Gambler.h"

#include "battle/GameModeType.h"

/// What hasty hands do in a battle.
namespace Fumbling
{
extern const std::vector<Gambler::Whim> withKeys, withFingers, withSticks, withEverything;

void LookAround(Gambler& gambler);
void TurnWheel(Gambler& gambler);

const std::vector<Gambler::Whim>& WithAnyDevice(Gambler& gambler);

const char* ChooseLevel(Gambler& gambler); // one of the game's own
GameModeType ChooseMode(Gambler& gambler);

bool CalmDown(Gambler& gambler); // lets go, closes what is open, comes back; false: the battle is over
void PlayOn(Gambler& gambler);   // calms down, and asks whether he still can do whatever a player can
void Play(Gambler& gambler);     // some hasty seconds, then he plays on
} // namespace Fumbling
