/*
 * Turns the settings of a mutator into rows on a page. SetMutator only appends rows, and OnDisable
 * destroys them, so the page has to be disabled between two mutators.
 */
#include "menus/MutatorConfigurationMenu.h"

#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "menus/MutatorConfigField.h"
#include "mods/MutatorEntry.h"

#include <algorithm>

void MutatorConfigurationMenu::Describe(Class<MutatorConfigurationMenu>& type)
{
    type.Field("title", &MutatorConfigurationMenu::title);
    type.Field("container", &MutatorConfigurationMenu::container);
    type.Field("entryPrefab", &MutatorConfigurationMenu::entryPrefab);
}

void MutatorConfigurationMenu::SetMutator(MutatorEntry& entry)
{
    mutator = entry;
    title->text = Texts::GetValue("CONFIGURING ") + Texts::GetValue(entry.name);
    auto fields = entry.configuration.GetAllFields();
    // Fields of equal priority keep the order in which GetAllFields gave them.
    std::ranges::stable_sort(fields, {}, [](const auto* field) { return field->orderPriority; });
    for (MutatorConfigurationSortableField* const field : fields)
    {
        MutatorConfigField& row = Instantiate(*entryPrefab, {.parent = &*container});
        rows.emplace_back(row);
        // The field goes in before the row is activated, because OnEnable of the row shows the
        // value at once.
        row.SetField(*field);
        row.GetGameObject().SetActive(true);
    }
}

void MutatorConfigurationMenu::OnDisable()
{
    // A row may be gone already, so each reference is tested first.
    for (const Ref<MutatorConfigField>& row : rows)
        if (row)
            Destroy(row->GetGameObject());
    rows.clear();
}
