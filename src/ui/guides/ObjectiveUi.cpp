/*
 * Keeps the list of objectives and shows it on request. The static methods work through instance,
 * so Awake must have run before an objective is created or sorted. Creating one adds it to entries
 * but does not sort, so SortEntries has to be called separately.
 */
#include "ui/guides/ObjectiveUi.h"

#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "player/keys/TamberInput.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"

#include <algorithm>

void ObjectiveUi::Describe(Class<ObjectiveUi>& type)
{
    type.Field("entryPrefab", &ObjectiveUi::entryPrefab);
    type.Field("container", &ObjectiveUi::container);
}

void ObjectiveUi::Awake()
{
    instance = *this;
    canvas = FindComponent<Canvas>();
    canvas->SetEnabled(false);
}

/// Fingers have no key to hold: they open the large map.
void ObjectiveUi::Update()
{
    const bool isWanted = TamberInput::UsesFingers() ? MinimapUi::instance && !MinimapUi::instance->isSmallMap
                                                     : TamberInput::GetButton(KeyBinds::Scoreboard);
    // Both must hold: the objective scoreboard is the active one, and the player asks for it.
    canvas->SetEnabled(ScoreboardUi::activeScoreboardType == ActiveScoreboardUI::Objective && isWanted);
}

ObjectiveEntry& ObjectiveUi::CreateObjective(const std::string& text)
{
    ObjectiveEntry& entry = Instantiate(*instance->entryPrefab, {.parent = &*instance->container});
    entry.GetGameObject().SetActive(true);
    entry.SetText(text);
    instance->entries.emplace_back(entry);
    return entry;
}

ObjectiveEntry& ObjectiveUi::CreateObjective(const std::string& text, Transform& target)
{
    ObjectiveEntry& entry = CreateObjective(text);
    entry.SetWorldTarget(target);
    return entry;
}

ObjectiveEntry& ObjectiveUi::CreateObjective(const std::string& text, const Vector3& target)
{
    ObjectiveEntry& entry = CreateObjective(text);
    entry.SetWorldTarget(target);
    return entry;
}

float ObjectiveUi::GetSortValue(const Vector3& worldPosition)
{
    const Vector3 point = MinimapCamera::WorldToNormalizedPosition(worldPosition);
    // Height counts twice as much as the way to the right: (0.2, 0.8) gives 0.9 and (0.9, 0.5)
    // gives 0.95, so the second comes first.
    return point.y + 0.5f * point.x;
}

void ObjectiveUi::SortEntries()
{
    auto& entries = instance->entries;
    // Empty references must go before the sort, since getKey and the loop below dereference each
    // one.
    std::erase_if(entries, [](const Ref<ObjectiveEntry>& entry) { return !entry; });
    const auto getKey = [](const Ref<ObjectiveEntry>& entry) {
        constexpr float last = -1000;
        return entry->hasWorldTarget ? GetSortValue(entry->GetTargetWorldPosition()) : last;
    };
    // Greatest key first; entries without a target share the key -1000 and, the sort being stable,
    // keep their order among themselves.
    std::ranges::stable_sort(entries, std::ranges::greater(), getKey);
    for (std::size_t i = 0; i < entries.size(); ++i)
        entries[i]->SetSortIndex(static_cast<int>(i));
}
