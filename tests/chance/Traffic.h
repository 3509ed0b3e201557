#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

#include <cstdint>
#include <map>

class Gambler;
class Seat;
class Vehicle;

/// Looks at everything that has seats, and at those who sit there.
class Traffic
{
public:
    void operator()(Gambler& gambler);

private:
    static void LookAtSeats(Gambler& gambler, const Vehicle& vehicle);
    void LookAtCrew(Gambler& gambler, const Vehicle& vehicle);
    void LookAtPlayer(Gambler& gambler);

    std::map<std::uint64_t, Vector3> stops; // by vehicle: where it was seen last
    Ref<Seat> seat;                         // the player's, as he was seen last
    float health = 0;                       // his
    double lastLook = 0;
};
