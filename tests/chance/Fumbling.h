#pragma once

#include "chance/Gambler.h"

/// What hasty hands do in a battle.
namespace Fumbling
{
extern const std::vector<Gambler::Whim> withKeys, withFingers, withSticks, withEverything;

void LookAround(Gambler& gambler);
void TurnWheel(Gambler& gambler);

const std::vector<Gambler::Whim>& WithAnyDevice(Gambler& gambler);

/// Some hasty seconds, after which he lets go and must be able to play on.
void Play(Gambler& gambler);
} // namespace Fumbling
