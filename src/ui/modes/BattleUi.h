/*
 * Declares the battle display, which reads a BattleMode on the same object and remembers what it
 * last showed.
 */
#pragma once

#include "engine/scene/Behaviour.h"

#include <array>

class BattleInfantryPanel;
class BattleMode;
class Text;

/// The battalions of both sides with their tickets, and who is bleeding.
class BattleUi : public Behaviour
{
public:
    static void Describe(Class<BattleUi>& type);

    void Awake() override;
    void LateUpdate() override;

    std::vector<Ref<BattleInfantryPanel>> blueInfantryPanels, redInfantryPanels;
    Ref<Text> blueFlagLabel, redFlagLabel, centerLabel;

private:
    const std::vector<Ref<BattleInfantryPanel>>& GetPanels(int team) const;
    void ShowBattalions(int team);
    void ShowTickets(int team) const;
    void ShowBleeding();

    Ref<BattleMode> mode;
    // No real count is -1, so the first frame sets up both sides.
    std::array<int, 2> shownBattalions{-1, -1};
    // The panel now flashing, empty if none.
    Ref<BattleInfantryPanel> bleeding;
};
