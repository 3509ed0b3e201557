/*
 * Makes the types of the mod system known to the engine and adds three kinds of JSON content with
 * their loaders. LoadEntry is the common loader: it creates an entry, fills its described fields
 * from the file and hands back a reference to it.
 */
#include "mods/Register.h"

#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/scene/Register.h"
#include "mods/ContentMods.h"
#include "mods/DataContainer.h"
#include "mods/LoadContentDialog.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "soldiers/body/ActorSkin.h"
#include "weapons/WeaponEntry.h"

namespace
{
template <class Entry>
Object& LoadEntry(const std::string& file)
{
    Entry& entry = *new Entry;
    try
    {
        classOf<Entry>->ReadFields(&entry, {Blueprints::Read(Content::Read(file), file)});
        return entry;
    }
    catch (ContentError& error)
    {
        // The entry was made with new and no caller has seen it yet, so it must be destroyed here
        // before the error goes on with the file's name.
        DestroyNow(entry);
        throw error.InFile(file);
    }
}
} // namespace

void RegisterMods()
{
    Register<ActorSkinContentMod>();
    Register<DataContainer>();
    Register<LoadContentDialog>();
    Register<ModInformation>();
    Register<ModManager>();
    Register<MutatorContentMod>();
    Register<MutatorEntry>();
    Register<VehicleContentMod>();
    Register<WeaponContentMod>();
    Content::AddKind({"catalogue", "catalogue", ".json", LoadEntry<WeaponEntry>});
    Content::AddKind({"mutators", "mutators", ".json", LoadEntry<MutatorEntry>});
    Content::AddKind({"skins", "skins", ".json", LoadEntry<ActorSkin>});
}
