/*
 * Holds the text and progress that the loading routines update. Both routines take their arguments
 * by value, so these outlive the caller across suspensions.
 */
#pragma once

#include "engine/scene/Behaviour.h"

struct MapEntry;

/// Loads the level that was chosen.
class LoadingScreen : public Behaviour
{
public:
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

    void SetProgress(float progress) { this->progress = progress; } // 0 to 1
    void SetStatus(const std::string& text) { status = text; }

    std::string status = "Finding Map";
    float progress = 0;

private:
    Routine ConstructMap(MapEntry entry);
    Routine GiveUp(std::string reason);
};
