/*
 * Darkens glowing materials and interface graphics when the battle is set at night; by day Start
 * leaves at once. Materials are swapped for tinted copies so that the shared originals keep their
 * colours, while graphics are tinted in place.
 */
#include "level/ChangeEmissionAtNight.h"

#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/render/Material.h"
#include "engine/scene/Class.h"
#include "engine/ui/Graphic.h"

#include <unordered_map>

void ChangeEmissionAtNight::Describe(Class<ChangeEmissionAtNight>& type)
{
    type.Field("uiTargets", &ChangeEmissionAtNight::uiTargets);
    type.Field("targets", &ChangeEmissionAtNight::targets);
    type.Field("multiplyEmissionColor", &ChangeEmissionAtNight::multiplyEmissionColor);
}

/// Whoever shares a material by day shares its copy at night.
Material& ChangeEmissionAtNight::GetNightVersion(Material& material) const
{
    // Kept for the whole run and shared by the components, so the multiplier of whichever asks
    // first shapes a material's copy.
    static std::unordered_map<Ref<Material>, Ref<Material>> tweakedMaterials;
    // A new key gets an empty entry, and writing to copy fills it.
    Ref<Material>& copy = tweakedMaterials[material];
    if (copy)
        return *copy;
    copy = material.Copy();
    copy->name = material.name + " night tweak";
    // The first property found is the one tinted: a material with both has only its _TintColor
    // changed.
    for (const char* const property : {"_TintColor", "_EmissionColor"})
        if (copy->HasProperty(property))
        {
            copy->SetColor(property, multiplyEmissionColor * material.GetColor(property));
            break;
        }
    return *copy;
}

void ChangeEmissionAtNight::Start()
{
    if (!CurrentBattle::GameParameters().nightMode)
        return;
    for (MaterialTarget& target : targets)
    {
        const Ref<Material> material = target.GetSharedMaterial();
        if (!material)
            return;
        target.SetMaterial(GetNightVersion(*material));
    }
    for (const Ref<Graphic>& graphic : uiTargets)
        graphic->color = graphic->color * multiplyEmissionColor;
}
