#pragma once

#include <string>

/// What a player can send when something has gone wrong: all that was logged, and where the program was when
/// it crashed.
class LogFile
{
public:
    /// Begins "log.txt" in this folder; the last run's becomes "last-log.txt".
    static void Open(const std::string& folder, const std::string& version);
    static void Write(const std::string& line);
};
