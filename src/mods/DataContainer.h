#pragma once

#include "engine/files/Text.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Class.h"
#include "engine/scene/Component.h"

class ActorSkin;
class AudioClip;
class Material;
class Sprite;
class Texture;
class WeaponEntry;

/// A value that scripts find by its name.
template <class T>
struct DataEntry
{
    static void Describe(Class<DataEntry>& type)
    {
        type.Field("id", &DataEntry::id);
        type.Field("value", &DataEntry::value);
    }
    bool operator==(const DataEntry&) const = default;

    std::string id;
    T value{};
};

/// Hands values and assets of a mod to its scripts. Upper and lower case are the same, and the first one of a
/// name counts.
class DataContainer : public Component
{
public:
    template <class T>
    using Entries = std::vector<DataEntry<T>>;

    static void Describe(Class<DataContainer>& type);

    void Awake() override;

    template <class T>
    static const T* Find(const Entries<T>& entries, const std::string& id)
    {
        for (const DataEntry<T>& entry : entries)
            if (ToLower(entry.id) == ToLower(id))
                return &entry.value;
        return nullptr;
    }

    /// "ammo" gives ammo0, if there is one, ammo1, ammo2, and so on up to the first that is missing.
    template <class T>
    static std::vector<T> FindAll(const Entries<T>& entries, const std::string& baseId)
    {
        constexpr int last = 1023;
        std::vector<T> values;
        for (int i = Find(entries, baseId + "0") ? 0 : 1; i <= last; ++i)
        {
            const T* const value = Find(entries, baseId + std::to_string(i));
            if (!value)
                break;
            values.push_back(*value);
        }
        return values;
    }

    Entries<bool> bools;
    Entries<int> ints;
    Entries<float> floats;
    Entries<std::string> strings;
    Entries<Vector3> vectors;
    Entries<Quaternion> rotations;
    Entries<Ref<Texture>> textures;
    Entries<Ref<Sprite>> sprites;
    Entries<Ref<AudioClip>> audioClips;
    Entries<Ref<Material>> materials;
    Entries<Ref<GameObject>> gameObjects;
    Entries<Ref<ActorSkin>> skins;
    Entries<Ref<WeaponEntry>> weaponEntries;
};
