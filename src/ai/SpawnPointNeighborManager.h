#pragma once

#include "engine/scene/Behaviour.h"

#include <vector>

class SpawnPoint;

struct SpawnPointNeighbor
{
    Ref<SpawnPoint> a, b;
    bool landConnection = true, waterConnection = false, oneWay = false; // from a to b
};

/// Knows which spawn points are linked.
class SpawnPointNeighborManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    void StartGame(); // tells the points; without any link they are all neighbours

    static inline Ref<SpawnPointNeighborManager> instance;

    std::vector<SpawnPointNeighbor> neighbors;
};
