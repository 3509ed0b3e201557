#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Ref.h"

class Actor;

/// How a soldier dies, and what is left of him.
class ActorDeath
{
public:
    explicit ActorDeath(Actor& actor) : actor(actor) {}

    void Die(const Ref<Actor>& killer, bool isSilentKill);

    TimedAction staysAwakeAction{5}; // his limbs may not sleep
    bool wakesAlive = false;         // once he is back in the game, as he was when he was taken out of it

private:
    Actor& actor;
};
