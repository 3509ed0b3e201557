/*
 * Puts the player into a running battle and lets a test hold his keys. The base class starts the
 * level first, because the soldier is taken from its ActorManager. Keys are held for a span of
 * game time and then released, with a short run after it.
 */
#include "support/PlayedLevel.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/input/Input.h"
#include "player/FpsActorController.h"
#include "weapons/WeaponManager.h"

#include <stdexcept>

PlayedLevel::PlayedLevel(const std::string& scene, const Vector3& place)
    : TestLevel(scene, GetPlayedParameters()), soldier(ActorManager::instance->player)
{
    Hold(KeyCode::Menu, 0.05f); // he starts, and uses his keyboard
    FpsActorController::instance->CloseLoadout();
    soldier->SpawnAt(place, {});
    Run(1);
}

void PlayedLevel::LetGo()
{
    // Input is global and outlasts the level, so a key left down would still be held in the next
    // one.
    for (const KeyCode key : Input::GetKeyCodes())
        if (Input::GetKey(key))
            Input::Release(key);
    Run(0.1f);
}

GameModeParameters PlayedLevel::GetPlayedParameters()
{
    GameModeParameters parameters = GetParameters();
    parameters.playerTeam = 0;
    parameters.respawnTime = 3;
    return parameters;
}

void PlayedLevel::Hold(KeyCode key, float seconds)
{
    Input::Press(key);
    Run(seconds);
    Input::Release(key);
    Run(0.05f);
}

Ref<WeaponEntry> PlayedLevel::FindWeapon(WeaponSlot slot, int index)
{
    // The index counts down only at entries of the right slot: index 1 skips the first of them and
    // returns the second.
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (entry->slot == slot && index-- == 0)
            return entry;
    throw std::runtime_error("too few weapons");
}
