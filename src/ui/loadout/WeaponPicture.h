#pragma once

#include "engine/scene/Ref.h"

#include <string>

class Sprite;
class Weapon;
class WeaponEntry;

/// How a weapon is shown and called on the display.
class WeaponPicture
{
public:
    static Sprite& Find(const Weapon& weapon);
    static Sprite& Find(const WeaponEntry& entry);
    static std::string GetName(const Weapon& weapon); // in the current language
};
