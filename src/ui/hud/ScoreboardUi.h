#pragma once

#include "engine/ui/EscapeHandler.h"

#include <array>

class Fighter;
class Canvas;
class RectTransform;
class ScoreboardActorEntry;

enum class ActiveScoreboardUI
{
    Scoreboard,
    Objective,
    None
};

/// Lists every soldier with what he has done, the best of each team first, while its key is held.
class ScoreboardUi : public Behaviour, public EscapeHandler
{
public:
    static void Describe(Class<ScoreboardUi>& type);

    void Awake() override;
    void Update() override;

    void Tap() { isTapped = true; } // fingers have no key to hold: it stays until the next touch or key
    static void AddEntryForActor(Fighter& actor);
    static bool IsOpen();

    static inline Ref<ScoreboardUi> instance;
    static inline ActiveScoreboardUI activeScoreboardType = ActiveScoreboardUI::Scoreboard;

    Ref<ScoreboardActorEntry> scoreboardEntryPrefab;
    Ref<RectTransform> team0Panel, team1Panel; // the rows
    Ref<RectTransform> team0Sheet, team1Sheet; // all around them
    Ref<GameObject> veil;
    std::array<std::vector<Ref<ScoreboardActorEntry>>, 2> entriesOfTeam;

protected:
    bool CanEscape() const override { return isTapped && IsOpen(); }
    void Escape() override { isTapped = false; }

private:
    void DropMissing();
    void Arrange() const;
    void Update(Fighter& actor);
    void ShowPlayer() const;

    Ref<Canvas> canvas;
    bool isTapped = false;
};
