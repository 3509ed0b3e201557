#pragma once

#include "engine/scene/Routine.h"
#include "modes/GameModeBase.h"

/// Three battalions a side. Each death costs a ticket of the present one, and so does time while the enemy
/// holds twice as many places.
class BattleMode : public GameModeBase
{
public:
    static void Describe(Class<BattleMode>&) {}

    void StartGame() override;
    void Update() override;
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    void PlayerAcceptedLoadoutFirstTime() override;
    void StoreResult(int winningTeam) const override;

    void NewTicketWave(int team);
    void DrainTicket(int team);

    std::array<int, 2> remainingBattalions{3, 3}, tickets{}, ownedFlags{};
    int ticketsPerBattalions = 0, bleedTeam = -1;
    bool noFlagsBleed = false;

private:
    void InitializeMode();
    void AllowBleeding();
    Routine Drain();
    void OnNoTicketsRemaining(int team);

    double allowTicketBleedTime = 1e30; // game time
};
