#pragma once

#include <string>

/// Where everything goes that scripts have to say: onto the console on the screen, and to the log what must
/// not be missed.
struct ScriptConsole
{
    static void LogInfo(const std::string& message);
    static void LogError(const std::string& message);
    static void LogException(const std::string& message); // a script has failed, or the game in its service

    static inline bool hasNoReader = false; // nobody sits before the screen: the log gets everything
};
