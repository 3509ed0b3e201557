/*
 * Copies the battle mode's state to the screen each frame: flags, battalions, tickets and the
 * bleeding side. Tickets are written every time, whereas battalion panels and flashing change only
 * when their remembered state differs, since repeating those calls would restart fades. Battalions
 * come before bleeding, so a lost panel is dead before the flashing moves on.
 */
#include "ui/modes/BattleUi.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "modes/BattleMode.h"
#include "ui/modes/BattleInfantryPanel.h"

void BattleUi::Describe(Class<BattleUi>& type)
{
    type.Field("blueInfantryPanels", &BattleUi::blueInfantryPanels);
    type.Field("redInfantryPanels", &BattleUi::redInfantryPanels);
    type.Field("blueFlagLabel", &BattleUi::blueFlagLabel);
    type.Field("redFlagLabel", &BattleUi::redFlagLabel);
    type.Field("centerLabel", &BattleUi::centerLabel);
}

void BattleUi::Awake()
{
    mode = GetComponent<BattleMode>();
}

void BattleUi::LateUpdate()
{
    blueFlagLabel->text = std::to_string(mode->ownedFlags[0]);
    redFlagLabel->text = std::to_string(mode->ownedFlags[1]);
    for (const int team : {0, 1})
    {
        if (shownBattalions.at(team) != mode->remainingBattalions.at(team))
            ShowBattalions(team);
        ShowTickets(team);
    }
    ShowBleeding();
}

const std::vector<Ref<BattleInfantryPanel>>& BattleUi::GetPanels(int team) const
{
    return team == 0 ? blueInfantryPanels : redInfantryPanels;
}

void BattleUi::ShowBattalions(int team)
{
    const int left = shownBattalions.at(team) = mode->remainingBattalions.at(team);
    for (int number = 1; const Ref<BattleInfantryPanel>& panel : GetPanels(team))
    {
        // Panels count from 1 and are lost from the end: with 2 of 3 left, the third dies, the
        // second is lit and the first is dimmed in reserve.
        number > left ? panel->Die() : panel->SetActive(number == left);
        ++number;
    }
}

void BattleUi::ShowTickets(int team) const
{
    const int left = mode->remainingBattalions.at(team);
    // Only the last remaining battalion is being worn down. With 3 left, 40 tickets and 100 per
    // battalion, the panels read 100, 100, 40. There must be at least as many panels as
    // battalions, or at() throws.
    for (int number = 1; number <= left; ++number)
        GetPanels(team)
            .at(number - 1)
            ->SetTicketCount(number == left ? mode->tickets.at(team) : mode->ticketsPerBattalions);
}

/// The battalion that bleeds flashes.
void BattleUi::ShowBleeding()
{
    // A negative team means nobody bleeds; that, or no battalions left, gives an empty panel.
    const int team = mode->bleedTeam, left = team < 0 ? 0 : mode->remainingBattalions.at(team);
    const Ref<BattleInfantryPanel> panel =
        left > 0 ? GetPanels(team).at(left - 1) : Ref<BattleInfantryPanel>();
    centerLabel->text = team == 1 ? ">" : team == 0 ? "<" : "-";
    if (panel == bleeding)
        return;
    if (bleeding)
        bleeding->StopFlashing();
    if (panel)
        panel->StartFlashing();
    bleeding = panel;
}
