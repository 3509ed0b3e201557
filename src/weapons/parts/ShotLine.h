#pragma once

#include "core/TimedAction.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Ref.h"

class LineRenderer;
class Weapon;

/// The bright line that some of the player's shots leave.
class ShotLine
{
public:
    explicit ShotLine(const Weapon& weapon) : weapon(weapon) {}

    void Draw(const Vector3& direction);
    void Update();
    void Clear();
    void Remove();

private:
    const Weapon& weapon;
    Ref<LineRenderer> line;
    TimedAction action{0.05f};
};
