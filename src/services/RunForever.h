#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"

/// Fetches what the publisher sets, and keeps the player's progress across all battles. It is there from the
/// first scene to the last.
class RunForever : public Behaviour
{
public:
    static constexpr int HIGHEST_LEVEL = 30, MOST_PRIMARY_KILLS = 20, MOST_BOMB_KILLS = 10;

    static constexpr char VERSION = '2'; // settings for later ones say that there is a new one

    static constexpr const char* SETTINGS_OPTION = "-settings"; // of the program

    static void Describe(Class<RunForever>& type);

    void Awake() override;
    void Start() override;

    static void CheckWeaponConfig(); // asks for the publisher's settings again
    static void CheckNetCondition();
    static bool HasConsent(); // or needs none: then networks and counters may hear of the player
    bool HasServer() const { return !resourceHost.empty(); }
    std::string GetServerCopy() const; // the address of the settings

    // Experience, and the rank that comes with it
    static int GetExperience();
    static void SetExperience(int more);
    static int GetLevel();
    static std::string GetLevelTitle();

    // What daily tasks count, and what matches bring
    static void SetPrimaryKillCount(int more);
    static int GetPrimaryKillCount();
    static void SetBombKillCount(int more);
    static int GetBombKillCount();
    static void SetMatchExp(int more);
    static int GetMatchExp();
    static void SetMatchWeapon(const std::string& name);
    static bool GetMacthWeapon(const std::string& name);
    static void DeleteUpdateTaskData(); // the daily tasks begin anew

    static inline Ref<RunForever> ins;
    static inline bool VersionOut = false, // this version is too old
        NetError = false, IsFirstGameLogin = true;
    static inline Event<> onNetLost;               // the probe has found nothing
    static inline Event<std::string> onConfigured; // hears the settings, as they were written

    std::string resourceHost, probeHost; // nobody is asked while they are empty
    std::string TipWord, Url;            // what to say to those who need a new version, and where it is
    bool logged = false;                 // he has already played today

private:
    Routine CheckWeapon();
    Routine CheckNetError();
    static bool Take(const std::string& settings);  // false: they can't be used
    static bool Apply(const std::string& settings); // and tells everybody
    static std::string GetScheme(const std::string& host);
};
