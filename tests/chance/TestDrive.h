#pragma once

class Gambler;

/// Whoever sits at a wheel closes what is open, and asks whatever a driver asks.
void TestDrive(Gambler& gambler);
