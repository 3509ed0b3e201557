#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"
#include "mods/MutatorConfiguration.h"

class GameObject;
class ModInformation;
class Texture;

/// A change to the rules that the player can switch on. A copy of its template takes part in the battle.
class MutatorEntry : public Object
{
public:
    static void Describe(Class<MutatorEntry>& type);

    std::string name = "New Mutator", description;
    Ref<Texture> menuImage;
    Ref<GameObject> mutatorPrefab;
    MutatorConfiguration configuration;
    Ref<ModInformation> sourceMod; // none: it belongs to the game
    bool isEnabled = false;
};
