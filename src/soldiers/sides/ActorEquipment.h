#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Ref.h"

#include <utility>
#include <vector>

class Actor;
class MeshRenderer;
class Transform;
class Weapon;
class WeaponEntry;

/// What a soldier gets to carry, and what fills it up again.
class ActorEquipment
{
public:
    explicit ActorEquipment(Actor& actor) : actor(actor) {}

    void PutInHand(Weapon& weapon);
    void NoteGear(const WeaponEntry& entry, int slot);

    std::vector<std::pair<Ref<Weapon>, std::vector<Ref<MeshRenderer>>>> imposters; // the player's
    TimedAction justResuppliedAmmoAction{3.5f}, justResuppliedHealthAction{3.5f}, atCrateAction{3.5f};

private:
    Ref<Transform> AddImposter(Weapon& weapon);

    Actor& actor;
};
