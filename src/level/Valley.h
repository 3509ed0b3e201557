#pragma once

#include "engine/scene/Behaviour.h"

class Terrain;

/// Ground that feet have worn bare.
struct TroddenWay
{
    static void Describe(Class<TroddenWay>& type);
    float GetDistance(const Vector3& place) const; // metres from its middle

    std::vector<Vector3> points;
    float width = 4; // metres
};

/// Makes the terrain beside it a level meadow that hills surround, with a beach before it, and puts its
/// children on that land. The terrain's layers are earth, sand and rock.
class Valley : public Behaviour
{
public:
    static void Describe(Class<Valley>& type);

    void Awake() override;
    void Start() override;

    float width = 200; // metres of the meadow
    float hills = 30;  // metres
    float beach = -70; // where it ends, along z
    float sea = -1;    // metres above the meadow
    std::vector<TroddenWay> ways;

private:
    float GetHeight(float x, float z) const;
    float GetAway(float x, float z) const; // metres from the meadow
    float GetBank(float x, float z) const; // metres to the water's edge

    void Shape(Terrain& terrain) const;
    void Paint(Terrain& terrain) const;
};
