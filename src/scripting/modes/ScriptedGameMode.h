#pragma once

#include "modes/GameModeBase.h"

class ScriptedBehaviour;
class SgmModifyRulesArgs;

/// A game mode of a mod. The script beside it may decide what happens; whatever it leaves alone happens as
/// in every other battle.
class ScriptedGameMode : public GameModeBase
{
public:
    static void Describe(Class<ScriptedGameMode>& type);

    void Awake() override;
    void Update() override { SpawnDeadActors(); }
    void OnDestroy() override;

    void StartGame() override;
    bool FitsLevel() const override { return true; }
    void PlayerAcceptedLoadoutFirstTime() override;
    void SpawnActorList(ActorList actorsToSpawn, int team) override;
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    void CapturePointChangedOwner(CapturePoint& capturePoint, int oldOwner, bool initialOwner) override;

    Ref<ScriptedBehaviour> script;
    Ref<SgmModifyRulesArgs> rules; // as the script has left them

private:
    void OfferFunctions();
    void ModifyRules();
};
