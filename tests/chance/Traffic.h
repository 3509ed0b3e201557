#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

#include <cstdint>
#include <map>

class AiActorController;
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
    void LookAtBot(Gambler& gambler, const AiActorController& bot);
    void LookAtPlayer(Gambler& gambler);

    struct Stop
    {
        Vector3 place;
        double since = 0;
    };
    std::map<std::uint64_t, Stop> stops;    // by vehicle
    std::map<std::uint64_t, double> chases; // by soldier: since when
    Ref<Seat> seat;                         // the player's, as he was seen last
    float health = 0;                       // his
    double lastLook = 0;
};
