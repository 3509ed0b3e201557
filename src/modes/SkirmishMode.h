#pragma once

#include "engine/scene/Routine.h"
#include "modes/GameModeBase.h"

class AirdropAnimation;
class AudioClip;
class AudioSource;
class RectTransform;
class Text;

/// Everybody fights from the start, and the dead come back in a few waves only, by parachute. Whoever holds
/// more places pushes the bar to his end.
class SkirmishMode : public GameModeBase
{
public:
    static void Describe(Class<SkirmishMode>& type);

    void Awake() override;
    void StartGame() override;
    void SetupOrders() override;
    int ModifyOrderPriority(Order& order, int currentPriority) override;
    void Update() override;
    void LateUpdate() override;
    void OnSurrender() override;
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    void CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner) override;
    void PlayerAcceptedLoadoutFirstTime() override;
    void Win(int winningTeam) override;

    void SpawnEveryone();
    void SetupFlags(); // one place for each team, as far apart as can be
    void UpdateActorUI();
    bool UpdateFlagUI(); // whether nobody else than before is in the lead
    bool AllowDomination() const { return gameStarted && lockDominationAction.TrueDone(); }
    float GetNormalizedDominationForTeam(int team) const { return team == 0 ? domination : 1 - domination; }
    void SpawnReinforcementWave(int team) { StartRoutine(SpawnReinforcementsCoroutine(team)); }

    Ref<Text> blueInfantry, redInfantry, blueFlags, redFlags, info;
    Ref<GameObject> blueArrow, redArrow, padlock, airdropPrefab;
    Ref<RectTransform> arrowParent, blueBar;
    Ref<AudioSource> audioSource;
    Ref<AudioClip> satelliteAudio, controlBotAudio;
    std::vector<Ref<GameObject>> blueReinforcements, redReinforcements;

    Ref<SpawnPoint> blueStart, redStart;
    int dominatingTeam = -1;
    float domination = 0.5f; // 1: blue has won, 0: red
    bool fastDomination = false, fullDomination = false, gameStarted = false;
    std::array<int, 2> reinforcementWavesRemaining{};
    std::array<bool, 2> spawningReinforcements{};

private:
    void MoveBar();
    void StoreResult(int winningTeam) const;

    // SkirmishReinforcements.cpp
    bool NeedsReinforcements(int team) const;
    static Ref<SpawnPoint> FindAirfield(int team);
    void ShowAirdrop(int team, const SpawnPoint& airfield, const Vector3& direction);
    Routine SpawnReinforcementsCoroutine(int team);
    void Drop(int team, const Ref<SpawnPoint>& airfield, const Vector3& direction);

    // SkirmishTakeOver.cpp: the dead player becomes one of his comrades
    Routine PlayerTakeOverBot();
    Routine ActivateAirdropCamera();
    void StopTakeOver();
    void ShowFromAbove(Actor& bot);

    std::array<bool, 2> speedupDomination{}; // the enemy is nearly beaten
    TimedAction lockDominationAction{180}, takeOverTargetAction{4.2f};
    Ref<Actor> takeOverTarget;
    RoutineHandle takeOverCoroutine;
    Ref<AirdropAnimation> playerAirdopAnimation;
};
