#pragma once

#include <string>

/// Small values that outlive the program: options, unlocks, counters. What is stored as another kind of value
/// reads as if it weren't there. Several games may be open at once, and each sees what the others have saved.
class Preferences
{
public:
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, const std::string& otherwise = {});
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);

    /// What another game adds at the same moment counts as well.
    static void Add(const std::string& key, int more, int beginning = 0, int most = 0x7fffffff);

    static bool Has(const std::string& key);
    static void Delete(const std::string& key);
    static void DeleteAll();

    static void Save();   // at once, but no frame waits for the disk; a normal end of the program saves too
    static void Reload(); // what was last saved
};
