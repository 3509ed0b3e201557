/*
 * Keeps a sorted list of rows for each of two teams and shows them while the scoreboard button is
 * held. AddEntryForActor builds a row from the prefab and files it under the soldier's team; later
 * a row calls Sort when its score has changed. The static calls work through instance, which Awake
 * sets, and without it adding and sorting do nothing.
 */
#include "ui/ScoreboardUi.h"

#include "core/soldier/Actor.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "player/TamberInput.h"
#include "ui/ScoreboardActorEntry.h"

#include <algorithm>

void ScoreboardUi::Describe(Class<ScoreboardUi>& type)
{
    type.Field("scoreboardEntryPrefab", &ScoreboardUi::scoreboardEntryPrefab);
    type.Field("team0Panel", &ScoreboardUi::team0Panel);
    type.Field("team1Panel", &ScoreboardUi::team1Panel);
}

void ScoreboardUi::Awake()
{
    instance = *this;
    canvas = FindComponent<Canvas>();
    canvas->SetEnabled(false);
}

void ScoreboardUi::Update()
{
    canvas->SetEnabled(activeScoreboardType == ActiveScoreboardUI::Scoreboard &&
                       TamberInput::GetButton(KeyBinds::Scoreboard));
}

bool ScoreboardUi::IsOpen()
{
    return instance && instance->canvas->IsEnabled();
}

void ScoreboardUi::AddEntryForActor(Actor& actor)
{
    // Other team numbers get no row, so actor.scoreboardEntry stays as it was.
    if (!instance || actor.team < 0 || actor.team > 1)
        return;
    const Ref<RectTransform>& panel = actor.team == 1 ? instance->team1Panel : instance->team0Panel;
    ScoreboardActorEntry& entry = Instantiate(*instance->scoreboardEntryPrefab, {.parent = &*panel});
    entry.GetGameObject().SetActive(true);
    entry.SetActor(actor);
    if (!actor.aiControlled)
        entry.EnableHighlight();
    actor.scoreboardEntry = entry;
    instance->entriesOfTeam.at(actor.team).emplace_back(entry);
}

/// Only this entry moves.
void ScoreboardUi::Sort(const ScoreboardActorEntry& entry)
{
    if (!instance)
        return;
    for (auto& entries : instance->entriesOfTeam)
    {
        const auto isIt = [&](const Ref<ScoreboardActorEntry>& other) { return other && &*other == &entry; };
        if (std::ranges::none_of(entries, isIt))
            continue;
        // Stable, so rows with equal scores keep their order. Scores 5, 3, 3 with the last raised
        // to 4 give 5, 4, 3, and that row gets sibling index 1.
        std::ranges::stable_sort(entries, std::ranges::greater(),
                                 [](const auto& other) { return other->sortScore; });
        entry.GetTransform().SetSiblingIndex(
            static_cast<int>(std::ranges::find_if(entries, isIt) - entries.begin()));
    }
}
