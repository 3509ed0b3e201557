#pragma once

#include <string>

class GameObject;

/// Calls a method that a clip names in passing, on the components beside its player and on those of an owner,
/// each inside the guard. "Bolt.Play" means the object Bolt below the player. Clips may come from a mod, and
/// reach only what mods can be made of.
void CallFromClip(const std::string& method, const GameObject& player, const GameObject* owner = nullptr);
