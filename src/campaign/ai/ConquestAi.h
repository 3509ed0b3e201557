#pragma once

#include "campaign/ai/ConquestAction.h"
#include "campaign/ai/ConquestMove.h"
#include "engine/scene/Behaviour.h"

#include <deque>
#include <optional>

class WorldState;

/// Plays the other team: it buys what it can, then does what seems best, one move after the other, until
/// nothing is worth a move.
class ConquestAi : public Behaviour
{
public:
    static constexpr std::size_t CONSIDER_AHEAD_ACTIONS = 6;
    static constexpr float TIME_BEFORE_FIRST_MOVE = 1, TIME_BETWEEN_MOVES = 1; // seconds of real time

    void NewTurn();

    static std::vector<ConquestAction> FindAndSortActions(const WorldState& world); // the best one first

private:
    using Sequence = std::deque<ConquestMove>;

    Routine Turn();
    Routine UpgradeTech();
    Routine DoMoves();

    bool NewMove(); // false: the turn is over
    bool ChooseAction(const WorldState& world);
    void CarryOutCurrentAction();
    static ConquestAction GenerateAction(const Ref<LevelClickable>& destination, const WorldState& world);
    static Sequence GenerateActionMoves(const ConquestAction& action, const std::vector<ConquestAction>& rest,
                                        const WorldState& world);
    static Sequence FinalizeActionMoves(const ConquestAction& action,
                                        const std::vector<ConquestMove::Source>& sources,
                                        const WorldState& world);

    std::optional<ConquestAction> currentAction;
    Sequence currentSequence; // what is left of it
};
