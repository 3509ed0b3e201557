/*
 * Registers the named value lists of a mod for its scripts and, on Awake, runs the listed weapons
 * through the same preparation that ModManager gives to weapons from content mods.
 */
#include "mods/DataContainer.h"

#include "engine/audio/AudioClip.h"
#include "engine/render/Material.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/Texture.h"
#include "mods/ModManager.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/WeaponEntry.h"

void DataContainer::Describe(Class<DataContainer>& type)
{
#define FIELD(name) type.Field(#name, &DataContainer::name)
    FIELD(bools);
    FIELD(ints);
    FIELD(floats);
    FIELD(strings);
    FIELD(vectors);
    FIELD(rotations);
    FIELD(textures);
    FIELD(sprites);
    FIELD(audioClips);
    FIELD(materials);
    FIELD(gameObjects);
    FIELD(skins);
    FIELD(weaponEntries);
#undef FIELD
}

/// Weapons that scripts hand out behave like those that can be chosen.
void DataContainer::Awake()
{
    // Entries with a source mod have been prepared already. The empty mod passed here leaves
    // sourceMod empty and keeps the preparation from reporting failures.
    for (const DataEntry<Ref<WeaponEntry>>& entry : weaponEntries)
        if (entry.value && !entry.value->sourceMod)
            ModManager::PreprocessWeaponEntryPrefab(*entry.value, {});
}
