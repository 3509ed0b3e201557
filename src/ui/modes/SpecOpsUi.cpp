/*
 * Turns the state of the SpecOpsMode on the same object into what the player sees: a fade from
 * black at the start, an insertion mark on the minimap, a darkening after death and a list of
 * objectives. Awake subscribes to the mode's reports, and two of these start timed routines.
 * LateUpdate compares the mode's objectives with the entries made so far, adds the new ones and
 * passes changes on.
 */
#include "ui/modes/SpecOpsUi.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/ColorScheme.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "player/keys/KeyHint.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"

void SpecOpsUi::Describe(Class<SpecOpsUi>& type)
{
    type.Field("insertionBlip", &SpecOpsUi::insertionBlip);
    type.Field("insertionDirectionBlip", &SpecOpsUi::insertionDirectionBlip);
}

void SpecOpsUi::Awake()
{
    mode = GetComponent<SpecOpsMode>();
    mode->onReport.AddListener(*this, [this](const SpecOpsReport& report) {
        if (report.moment == SpecOpsMoment::PlayerDied)
            StartRoutine(CloseEyes());
        else if (report.moment == SpecOpsMoment::PlayerAssumesControl)
            StartRoutine(PointToList());
    });
}

void SpecOpsUi::Start()
{
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Objective;
    // MarkInsertion reads the heading of the minimap camera, so it may only run when there is one.
    if (MinimapCamera::instance)
        MarkInsertion();
    StartRoutine(Reveal());
}

Routine SpecOpsUi::Reveal()
{
    constexpr Color black{0, 0, 0, 1};
    // Zero seconds make the screen black at once, so the wait below is spent in the dark.
    EffectUi::FadeOut(FadeType::FullScreen, 0, black);
    co_await Seconds(0.5f);
    EffectUi::FadeIn(FadeType::FullScreen, 0.2f, black);
}

Routine SpecOpsUi::CloseEyes()
{
    constexpr Color dark{0, 0, 0, 0.8f};
    co_await Seconds(3);
    if (!ActorManager::PlayerIsAlive()) // a script may have woken him up
        EffectUi::FadeOut(FadeType::EyeAndFullScreen, 2, dark);
}

Routine SpecOpsUi::PointToList()
{
    co_await Seconds(2);
    ShowKeyHint(KeyBinds::Scoreboard, "任务目标", "大地图");
}

void SpecOpsUi::MarkInsertion() const
{
    const bool isNight = CurrentBattle::GameParameters().nightMode;
    // At night the colour goes halfway to white, by day 30% of the way to black: a channel of 0.4
    // becomes 0.7 or 0.28.
    const Color team = ColorScheme::TeamColor(mode->attackingTeam),
                tint = isNight ? Lerp(team, Color{1, 1, 1, 1}, 0.5f) : Lerp(team, Color{0, 0, 0, 1}, 0.3f);
    const Vector3& place = mode->attackerSpawnPosition;
    MinimapUi::AddGenericBlipWorld(insertionBlip, place, {32, 32}).color = tint;
    Image& arrow = MinimapUi::AddGenericBlipWorld(insertionDirectionBlip, place, {32, 64});
    arrow.color = tint;
    auto& corners = arrow.GetComponent<RectTransform>();
    // The pivot lies outside the arrow, 0.2 of its height of 64 (12.8 units) beyond the edge. The
    // arrow therefore turns around the insertion point at a distance and does not cover the other
    // blip.
    corners.SetPivot({0.5f, -0.2f});
    const float north = MinimapCamera::instance->camera->GetTransform().GetRotation().GetEuler().y;
    // Only the difference of the two headings counts: 90 for the camera and 30 for the spawn turn
    // the arrow by 60, and equal headings leave it upright.
    corners.SetLocalRotation(Quaternion::Euler({0, 0, north - mode->attackerSpawnRotation.GetEuler().y}));
}

void SpecOpsUi::LateUpdate()
{
    // Equal counts are taken for a full match, which relies on the shown objectives only being
    // added to and holding no duplicates.
    if (entries.size() != mode->shownObjectives.size())
        AddEntries();
    for (const auto& [objective, entry] : entries)
    {
        // Once completed, an entry is left as it is, and later changes of its objective no longer
        // reach it.
        if (entry->isCompleted)
            continue;
        // Text and fixed positions may change, so they are passed on again each time. An objective
        // with a transform was bound to it in AddEntries.
        entry->SetText(objective->text);
        if (objective->isCompleted)
            entry->SetCompleted();
        else if (!objective->targetTransform)
            entry->SetWorldTarget(objective->targetPosition);
    }
}

void SpecOpsUi::AddEntries()
{
    // Objectives that already have an entry are skipped, so a repeated call adds only the
    // newcomers.
    for (const Ref<SpecOpsObjective>& objective : mode->shownObjectives)
        if (!entries.contains(objective))
        {
            ObjectiveEntry& entry = ObjectiveUi::CreateObjective(objective->text, objective->GetTarget());
            if (objective->targetTransform)
                entry.SetWorldTarget(*objective->targetTransform);
            entries[objective] = entry;
        }
    if (MinimapCamera::instance)
        ObjectiveUi::SortEntries();
}
