#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <vector>

class Squad;

/// A convoy: close to the enemy the squads around a car keep its pace, and it theirs.
class SquadCluster : public Object
{
public:
    explicit SquadCluster(Squad& host);

    void Update();
    void Destroy(); // everybody goes his own way

    void AddChild(Squad& squad);
    void RemoveChild(Squad& squad);
    float GetRadius() const;
    float GetMaxAllowedSpeed() const { return maxAllowedSpeed; }
    bool ShouldRestrictSpeed() const { return restrictSpeed; }

private:
    void UpdateMembership(const Vector3& heading);
    void UpdateChild(Squad& child, const Vector3& heading);

    Ref<Squad> host;
    std::vector<Ref<Squad>> children;
    float maxAllowedSpeed = 0; // metres per second
    bool restrictSpeed = false;
};
