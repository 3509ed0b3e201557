#pragma once

#include <string>

class Actor;

/// Tells the player of his kills.
class KillIndicatorUi
{
public:
    static void ShowActorMessage(const std::string& /*prefix*/, Actor&) {}
    static void ShowMessage(const std::string&) {}
    static void PlayKillChime() {}
    static void Hide() {}
};
