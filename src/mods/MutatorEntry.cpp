/*
 * Names the members of a mutator that its data can fill in; sourceMod and isEnabled are not among
 * them.
 */
#include "mods/MutatorEntry.h"

#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/drawing/Texture.h"

void MutatorEntry::Describe(Class<MutatorEntry>& type)
{
    type.Field("name", &MutatorEntry::name);
    type.Field("description", &MutatorEntry::description);
    type.Field("menuImage", &MutatorEntry::menuImage);
    type.Field("mutatorPrefab", &MutatorEntry::mutatorPrefab);
    type.Field("configuration", &MutatorEntry::configuration);
}
