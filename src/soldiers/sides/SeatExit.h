#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

#include <optional>
#include <vector>

class Collider;
class Seat;

/// Finds the place where somebody stands when he has left his seat: beside the vehicle, free, and on this
/// side of every wall.
class SeatExit
{
public:
    explicit SeatExit(const Seat& seat);

    Vector3 Find() const;

private:
    struct Place
    {
        Vector3 feet;
        float detour; // metres from where one usually gets out; worse ground counts as farther
    };

    std::vector<Place> ListPlaces() const;
    std::optional<Vector3> FindGround(const Vector3& place) const;
    bool HasRoom(const Vector3& feet) const;
    bool IsWithinReach(const Vector3& feet) const;

    Vector3 usual, chest, knees; // of whoever sits there
    bool hasGround;              // or else it flies or floats
    std::vector<Ref<Collider>> hull;
};
