/*
 * Lets scripts build a skin and change it part by part. New objects are allocated here and passed
 * through Made before the script gets them. The rows of MeshSkin edit the value behind Get(),
 * while the part rows of ActorSkin go through SkinPart::Find and SkinPart::Set.
 */
#include "engine/render/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/SkinPart.h"
#include "scripting/bindings/Bindings.h"

namespace
{
SkinPart& MakePart(const Ref<Mesh>& mesh, const std::vector<Ref<Material>>& materials, int teamMaterial)
{
    SkinPart& made = Made(*new SkinPart);
    // Fills all fields in one assignment; the last one has no script argument and starts out
    // empty.
    made.Get() = {mesh, materials, teamMaterial, {}};
    return made;
}

// The part is a template argument, so both lambdas know it without capturing anything.
template <SkinPart::Part part>
Row PartOf(const char* name)
{
    return {name, [](ActorSkin& skin) { return SkinPart::Find(skin, part); },
            [](ActorSkin& skin, const Ref<SkinPart>& value) { SkinPart::Set(skin, part, value); }};
}
} // namespace

void ExposeSkins()
{
    Expose<SkinPart>("MeshSkin") = {
        {"MeshSkin(mesh, materials, teamMaterial)", MakePart},
        {"mesh", [](SkinPart& part) { return part.Get().mesh; },
         [](SkinPart& part, const Ref<Mesh>& mesh) { part.Get().mesh = mesh; }},
        {"materials", [](SkinPart& part) { return part.Get().materials; },
         [](SkinPart& part, const std::vector<Ref<Material>>& materials) {
             // Replaces the whole list. The getter returns a copy, so changes to a list that was
             // read count only once it is assigned back.
             part.Get().materials = materials;
         }},
        {"teamMaterial", [](SkinPart& part) { return part.Get().teamMaterial; },
         [](SkinPart& part, int index) { part.Get().teamMaterial = index; }},
        {"ToString()", [](const SkinPart&) { return "a part of a skin"; }},
    };
    Expose<ActorSkin>("ActorSkin") = {
        {"ActorSkin()", []() -> ActorSkin& { return Made(*new ActorSkin); }},
        {"name"},
        PartOf<&ActorSkin::characterSkin>("characterSkin"),
        PartOf<&ActorSkin::armSkin>("armSkin"),
        PartOf<&ActorSkin::kickLegSkin>("kickLegSkin"),
        {"ToString()", [](const ActorSkin& skin) { return skin.name; }},
    };
}
