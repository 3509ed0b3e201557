/*
 * Lets mission triggers start conversations, radio lines and objectives. A conversation waits
 * until no other is heard, then lends its dialog to the canvas; when the canvas has none left, it
 * closes it and fires the trigger that carries the mission on. Radio lines and objectives act at
 * once and do not wait for a turn.
 */
#include "ui/modes/MissionTalk.h"

#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "modes/missions/ScriptedMode.h"
#include "ui/dialog/DialogCanvas.h"
#include "ui/dialog/IngameDialog.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/hud/ScoreboardUi.h"

#include <algorithm>

void MissionConversation::Describe(Class<MissionConversation>& type)
{
    type.Field("canvas", &MissionConversation::canvas);
    type.Field("dialog", &MissionConversation::dialog);
    type.Field("triggerWhenDone", &MissionConversation::triggerWhenDone);
}

void MissionConversation::OnTrigger(int)
{
    // A trigger during its own talk is dropped, not saved for later.
    isWaiting = !isTalking;
    BeginInTurn();
}

/// A canvas that merely stands open keeps nobody waiting.
void MissionConversation::BeginInTurn()
{
    const auto isHeard = [](const Ref<MissionConversation>& other) {
        return other->isTalking && other->canvas->GetGameObject().IsActive();
    };
    // Update asks again every frame, so a waiting conversation starts once the others are through.
    if (!isWaiting || std::ranges::any_of(World::FindAll<MissionConversation>(), isHeard))
        return;
    isWaiting = false;
    isTalking = true;
    canvas->dialog = dialog;
    canvas->GetGameObject().SetActive(true);
}

void MissionConversation::Update()
{
    BeginInTurn();
    if (!isTalking || canvas->HasDialog())
        return;
    // Both the flag and the canvas are cleared before the trigger. The next conversation may start
    // right inside it, perhaps on the same canvas, and would otherwise find this one still talking
    // or be switched off again.
    isTalking = false;
    canvas->GetGameObject().SetActive(false);
    ScriptedMode::Trigger(triggerWhenDone);
}

void MissionRadio::Describe(Class<MissionRadio>& type)
{
    type.Field("pose", &MissionRadio::pose);
    type.Field("text", &MissionRadio::text);
    type.Field("speaker", &MissionRadio::speaker);
    type.Field("seconds", &MissionRadio::seconds);
}

void MissionRadio::OnTrigger(int)
{
    IngameDialog::PrintActorText(pose, text, speaker);
    IngameDialog::HideAfter(seconds);
}

void MissionObjective::Describe(Class<MissionObjective>& type)
{
    type.Field("text", &MissionObjective::text);
}

void MissionObjective::OnTrigger(int triggerIndex)
{
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Objective;
    // Index 0 creates the entry and any other index completes it; without an entry nothing
    // happens.
    if (triggerIndex == 0)
        entry = ObjectiveUi::CreateObjective(text, GetTransform().GetPosition());
    else if (entry)
        entry->SetCompleted();
}
