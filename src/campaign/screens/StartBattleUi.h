#pragma once

#include "battle/BattleResult.h"
#include "core/TimedAction.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Behaviour.h"

#include <array>

class Button;
class Camera;
class Canvas;
class LevelClickable;
class Particles;
class SoldierMiniature;
class Text;

/// Opens when a team attacks: a camera flies to the level, both sides take their places on a stand, and the
/// player chooses how the battle is to be fought.
class StartBattleUi : public Behaviour
{
public:
    static void Describe(Class<StartBattleUi>& type);

    void Awake() override;
    void Start() override;
    void LateUpdate() override;

    static void ShowBattleUi(LevelClickable& attackedLevel, int attackers, bool canCancel,
                             bool canAutoResolve);
    static void HideBattleUi();
    static bool IsOpen();

    void StartBattle();
    void Cancel() { HideBattleUi(); }
    void AutoResolve();

    static inline Ref<StartBattleUi> instance;

private:
    static constexpr int most = 3; // battalions of a side

    /// One of the two sides on the stand.
    struct Side
    {
        std::array<Ref<SoldierMiniature>, most> soldiers;
        std::array<bool, most> isFighting{};
        int count = 0;
    };

    void Open(LevelClickable& attackedLevel, int attackerCount, bool canCancel, bool canAutoResolve);
    void Close();
    void ShowHelmets(const Ref<GameObject>& row, int count, int team) const;
    void FocusLevel(Layer levelLayer, Layer soldierLayer) const;
    void CopyCamera();

    // AutoBattle.cpp: the battle on the stand
    Routine PlayAutoBattle();
    void BringDefenders();
    void Fall(Side& side, int losses, bool isBeaten);
    void Wobble(const Side& side) const;
    Routine PlayDeathAnimation(Side& side, int place, float delay);
    Routine FireShots();
    void LogResult(const BattleResult& result) const;

    Ref<Transform> focusPoint;
    std::vector<Ref<Transform>> attackerRoots, defenderRoots;
    Ref<Canvas> battleCanvas;
    Ref<GameObject> buttonContainer, attackerHelmets, defenderHelmets;
    Ref<Button> cancelButton, autoResolveButton;
    Ref<Text> battleTitle;
    float autoBattlePositionWobble = 0.01f, autoBattleAngleWobble = 20; // metres, degrees
    Ref<Particles> autoBattleParticles;

    Ref<Camera> camera;
    Ref<LevelClickable> targetLevel;
    Side attackers, defenders;
    TimedAction moveLevelAction{0.3f};
    Vector3 originPosition;
    Quaternion originRotation;
    float originFov = 40, targetFov = 40;
};
