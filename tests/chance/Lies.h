#pragma once

class Gambler;

/// Complains when what the player sees isn't true for longer than a glance.
void LookForLies(Gambler& gambler);
