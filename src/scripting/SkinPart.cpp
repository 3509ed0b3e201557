/*
 * Gives scripts one lasting handle for each mesh of an ActorSkin. Find makes it when first asked
 * and keeps it with the skin under the part's name.
 */
#include "scripting/SkinPart.h"

#include "scripting/Bind.h"
#include "scripting/Creations.h"

namespace
{
const char* NameOf(SkinPart::Part part)
{
    return part == &ActorSkin::characterSkin ? "characterSkin"
           : part == &ActorSkin::armSkin     ? "armSkin"
                                             : "kickLegSkin";
}
} // namespace

Ref<SkinPart> SkinPart::Find(ActorSkin& skin, Part part)
{
    if (skin.*part == MeshSkin())
        return {};
    const auto known = ReadKept(skin, NameOf(part), Ref<SkinPart>());
    if (known)
        return known;
    SkinPart& made = Made(*new SkinPart);
    made.JoinTo(skin, part);
    return made;
}

void SkinPart::Set(ActorSkin& skin, Part part, const Ref<SkinPart>& value)
{
    const MeshSkin wanted = value ? value->Get() : MeshSkin();
    if (const auto former = ReadKept(skin, NameOf(part), Ref<SkinPart>()))
    {
        // Done before the new mesh is written: the handle that loses its place takes the old mesh
        // along.
        former->own = skin.*part;
        former->skin = {};
    }
    skin.*part = wanted;
    WriteKept(skin, NameOf(part), Ref<SkinPart>());
    // A handle that belongs to a skin stays there, and only its mesh was copied.
    if (value && !value->skin)
        value->JoinTo(skin, part);
}

void SkinPart::JoinTo(ActorSkin& owner, Part place)
{
    skin = owner;
    part = place;
    WriteKept(owner, NameOf(place), Ref<SkinPart>(*this));
}
