#pragma once

#include "engine/scene/Ref.h"

#include <vector>

class MeshRenderer;
class Weapon;

/// What the player sees instead of his weapon while he aims through its scope.
class WeaponScope
{
public:
    explicit WeaponScope(Weapon& weapon) : weapon(weapon) {}

    void Replace(const std::vector<Ref<MeshRenderer>>& renderers); // all of the weapon's
    void Update();
    void Show(bool isSeen);
    void Lower() { aimAmount = 0; }
    bool IsShown() const { return isShown; }

private:
    Weapon& weapon;
    std::vector<Ref<MeshRenderer>> others;
    float aimAmount = 0; // 1: the weapon has reached his eye
    bool isShown = false;
};
