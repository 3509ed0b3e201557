#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"
#include "modes/specops/SpecOpsNews.h"

class SpecOpsMode;

/// What is said on the radio during a special operation. Whatever happens last is told at once.
class SpecOpsDialog : public Behaviour
{
public:
    void Awake() override;
    void Update() override;

private:
    struct DialogLine
    {
        std::string actor, text, overrideName = {}; // without a name the pose has one
        float duration = 4;                         // seconds
    };
    using Lines = std::vector<DialogLine>;

    void ChooseVoices();
    void Hear(const SpecOpsReport& report);
    void PlayDialog(const Lines& lines, float delay = 0);
    Routine Play(Lines lines, float delay);

    Lines GetStartLines() const;
    Lines GetPatrolLines(const SpecOpsReport& report) const;
    Lines GetPlaceLines(const SpecOpsReport& report) const;
    Lines GetEndLines(SpecOpsMoment moment) const;
    DialogLine Squad(const std::string& pose, const std::string& text) const;
    DialogLine Eyes(const std::string& text) const { return {eyes, text, "EYES", 6}; }
    DialogLine PraiseFromHq() const;
    std::string GetTalonName() const; // of whoever speaks for the squad

    void WatchDefenders();
    void WatchFire();

    Ref<SpecOpsMode> mode;
    RoutineHandle currentDialog;
    bool muteAllDialog = false, reportedTakingFire = false, playerIsBlue = true;
    std::string actorNeutral, actorFrown, actorGrin, hqNeutral, hqFrown, eyes, exfilActor; // poses
};
