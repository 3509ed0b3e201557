#pragma once

#include "engine/scene/Routine.h"
#include "modes/GameModeBase.h"

class BattleInfantryPanel;
class Text;

/// Three battalions a side. Each death costs a ticket of the present one, and so does time while the enemy
/// holds twice as many places.
class BattleMode : public GameModeBase
{
public:
    static void Describe(Class<BattleMode>& type);

    void StartGame() override;
    void Update() override;
    void OnSurrender() override;
    void ActorDied(Actor& actor, const Vector3& position, bool wasSilentKill) override;
    void PlayerAcceptedLoadoutFirstTime() override;
    void Win(int winningTeam) override;

    void NewTicketWave(int team);
    void DrainTicket(int team);

    std::vector<Ref<BattleInfantryPanel>> blueInfantryPanels, redInfantryPanels;
    Ref<Text> blueFlagLabel, redFlagLabel, centerLabel;

    std::array<int, 2> remainingBattalions{3, 3}, tickets{}, ownedFlags{};
    int ticketsPerBattalions = 0, bleedTeam = -1;
    bool noFlagsBleed = false;

private:
    void InitializeMode();
    void AllowBleeding();
    Routine Drain();
    void StartBleeding(int team);
    void StopBleeding(int team);
    void OnNoTicketsRemaining(int team);
    void UpdateTicketLabel(int team);
    void UpdateInfantryPanels(int team);
    const std::vector<Ref<BattleInfantryPanel>>& GetInfantryPanels(int team) const;
    Ref<BattleInfantryPanel> GetActivePanel(int team) const;

    double allowTicketBleedTime = 1e30; // game time
};
