#pragma once

#include "battle/GameInfoContainer.h"
#include "battle/GameModeType.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Time.h"
#include "weapons/LoadoutSet.h"

#include <memory>

class AudioSource;
class Camera;
struct GameModeParameters;

/// What is being fought right now, or will be next, and what was chosen for it. Soldiers, weapons and modes
/// know the game's manager as this alone.
class CurrentBattle : public Behaviour
{
public:
    static constexpr int SPECTATOR_TEAM = -1;

    CurrentBattle();
    ~CurrentBattle() override;

    static bool IsInCustomLevel();
    static bool IsIngame();
    static bool IsPlayingCampaign() { return instance->isPlayingCampaign; }
    static GameModeParameters& GameParameters() { return *instance->gameModeParameters; }
    static int PlayerTeam();
    static bool IsSpectating() { return PlayerTeam() == SPECTATOR_TEAM; }
    static bool IsConnectedToSteam() { return false; } // then another secret weapon is found
    static bool IsPaused() { return Time::scale == 0; }
    static float ElapsedGameTime() { return static_cast<float>(Time::now - instance->gameStartTime); }

    static std::string GetTeamName(int team); // a key of the text table
    static std::string GetRichTextColorTeamName(int team);

    static Ref<Camera> GetMainCamera() { return instance->FindMainCamera(); } // the player's eye
    static Vector3 GetPlayerCameraPosition();
    static void ShowConfigFlagsScreen();
    static void OnWin(int winner, bool mayGoOn) { instance->End(winner, mayGoOn); }

    static inline Ref<CurrentBattle> instance;
    static inline bool gameOver = false;

    bool ingame = false, isPlayingCampaign = false, isInNoGameplayScene = false;
    bool generateNavCache = false; // nobody plays: only ways are looked for
    std::string levelName;         // as its file is called
    double gameStartTime = 0;      // game time
    const std::unique_ptr<GameModeParameters> gameModeParameters;
    GameInfoContainer teamInfo;
    Ref<GameObject> configureFlagPrefab; // where the player hands out the places
    Ref<AudioSource> secretTapeSound;    // heard by whoever finds the tape
    LoadoutSet loadout;                  // what the player has chosen
    // Who attacks instead of team 1: "Chongzi" are insects.
    bool isZombieMode = false, isDifficultZombieMode = false, isChongziMode = false,
         isDifficultChongziMode = false;

protected:
    virtual Ref<Camera> FindMainCamera() const = 0;
    virtual void End(int winner, bool mayGoOn) = 0;
};
