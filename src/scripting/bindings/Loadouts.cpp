/*
 * Lets scripts read weapon entries, fill loadouts, describe what weapon to pick, and put the outer
 * model of a weapon into the scene. The loadout and strategy types are plain values bound field by
 * field, with a text form for printing. Only InstantiateImposter makes objects in the scene, so it
 * also counts towards the running script's steps and notes what it made.
 */
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/bindings/Bindings.h"
#include "weapons/LoadoutSet.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

namespace
{
/// What others see of the weapon, and nothing else of it.
Ref<GameObject> InstantiateImposter(const WeaponEntry& entry, const Vector3& position,
                                    const Quaternion& rotation)
{
    // Counted before anything is made, as one call does far more work than an ordinary step.
    CountSteps(Running::now, 1000);
    Ref<Transform> shown;
    // The call returns the root of what it made and sets shown to the part that is to be seen,
    // which may be the root itself or lie below it.
    const Ref<GameObject> whole = entry.prefab->GetComponent<Weapon>().CreateTpImposter(shown);
    if (!whole)
        return {};
    GameObject& model = shown->GetGameObject();
    if (&model != &*whole)
    {
        // The model must leave its parent first, or it would be destroyed together with the rest.
        shown->SetParent(nullptr);
        DestroyNow(*whole);
    }
    shown->SetPosition(position);
    shown->SetRotation(rotation);
    return Creations::Note(model);
}

std::string ListWeapons(const LoadoutSet& loadout)
{
    std::string names;
    // Empty slots are skipped without leaving a comma: a primary "A" and a gear2 "B" give "A, B".
    for (const Ref<WeaponEntry>& entry :
         {loadout.primary, loadout.secondary, loadout.gear1, loadout.gear2, loadout.gear3})
        if (entry)
            names += (names.empty() ? "" : ", ") + entry->name;
    return names.empty() ? "nothing" : names;
}
} // namespace

void ExposeLoadouts()
{
    Expose<WeaponSlot>("WeaponSlot");
    Expose<LoadoutType>("LoadoutType");
    Expose<WeaponDistance>("Distance");

    Expose<WeaponEntry>("WeaponEntry") = {
        {"const name slot type distance"},
        {"const tags", &WeaponEntry::tags},
        {"const isUsableByAi=usableByAi"},
        {"InstantiateImposter(position, rotation)", InstantiateImposter},
        {"ToString()", [](const WeaponEntry& entry) { return entry.name; }},
    };
    Expose<LoadoutSet>("LoadoutSet") = {
        {"LoadoutSet()", Make<LoadoutSet>},    {"primary", &LoadoutSet::primary},
        {"secondary", &LoadoutSet::secondary}, {"gear1", &LoadoutSet::gear1},
        {"gear2", &LoadoutSet::gear2},         {"gear3", &LoadoutSet::gear3},
        {"ToString()", ListWeapons},
    };
    Expose<LoadoutPickStrategy>("LoadoutPickStrategy") = {
        {"LoadoutPickStrategy()", Make<LoadoutPickStrategy>},
        {"LoadoutPickStrategy(type, distance)", Make<LoadoutPickStrategy, LoadoutType, WeaponDistance>},
        {"type", &LoadoutPickStrategy::type},
        {"distance", &LoadoutPickStrategy::distance},
        {"ToString()",
         [](const LoadoutPickStrategy& strategy) {
             // ToText takes the address of the value, as it belongs to a type known only at run
             // time.
             return TypeFor(TypeTag<LoadoutType>()).ToText(&strategy.type) + " " +
                    TypeFor(TypeTag<WeaponDistance>()).ToText(&strategy.distance);
         }},
    };
}
