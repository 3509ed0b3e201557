#include "ui/ScoreboardUi.h"

#include "core/Actor.h"
#include "engine/scene/World.h"

void ScoreboardUi::AddEntryForActor(Actor& actor)
{
    auto& entry = *new ScoreboardActorEntry;
    entry.actor = actor;
    entries.emplace_back(entry);
    actor.scoreboardEntry = entry;
}

void ScoreboardUi::Clear()
{
    for (const Ref<ScoreboardActorEntry>& entry : entries)
        DestroyNow(*entry);
    entries.clear();
}
