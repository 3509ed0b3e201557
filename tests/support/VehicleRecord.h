#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

#include <map>

class Vehicle;

/// Counts what each kind of vehicle does in a battle, and how it ends.
class VehicleRecord : public Behaviour
{
public:
    static VehicleRecord& Begin(); // once the level has started

    void Update() override;

    struct Kind
    {
        int waiting = 0;           // where nobody has taken any yet
        int used = 0, kills = 0;   // by whoever sits in it
        int lost = 0, givenUp = 0; // with its crew; because it got no farther
    };
    std::map<std::string, Kind> GetKinds() const;
    std::string PrintTable() const; // how each of them went

private:
    /// One vehicle, from its first driver to its end.
    struct Journey
    {
        Ref<Vehicle> vehicle;
        std::uint64_t spawner = 0; // from which it came
        std::string kind, end;
        Vector3 start, place;
        int kills = 0;
        float seconds = 0, metres = 0, highest = 0; // driven, and above where it stood
        double beganAt = 0, mannedAt = -1;          // game time
        bool isLost = false, isGivenUp = false;
    };

    static void Watch(const Vehicle& vehicle, Journey& journey);

    std::map<std::uint64_t, Journey> journeys; // by vehicle
};
