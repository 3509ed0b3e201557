#pragma once

#include "engine/scene/Routine.h"
#include "modes/GameModeBase.h"

class Image;
class Text;

/// Every death earns the enemy as many points as he holds places. A lead of enough points wins, and so does
/// the last place.
class PointMatch : public GameModeBase
{
public:
    static void Describe(Class<PointMatch>& type);

    void Awake() override;
    void Start() override;
    void Update() override;
    void StartGame() override;
    void PlayerAcceptedLoadoutFirstTime() override;
    void OnSurrender() override;
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    void CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner) override;

    Ref<Text> blueScoreText, redScoreText, blueFlagsText, redFlagsText, gameTimeText;
    Ref<Image> blueBar, redBar, intercept; // the bars have met
    int blueScore = 0, redScore = 0, blueFlags = 0, redFlags = 0;
    int victoryPoints = 1000;

private:
    void AddScore(int blue, int red);
    void UpdateFlags(bool initialOwner);
    void UpdateUi();
    void Tooltip();
    Routine GameTime();
    TimedAction bluePulse{0.5f}, redPulse{0.5f};
};
