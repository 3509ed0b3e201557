#pragma once

class Gambler;

/// Complains about words that are cut off, lie beside the screen or aren't in the player's language.
void LookForScrawl(Gambler& gambler);
