#pragma once

#include "engine/scene/Behaviour.h"

/// Ends the battle, and shows who has won.
class VictoryUi : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    static void EndGame(int winner, bool allowContinueBattle); // only the first call counts
    static bool GameHasEnded() { return instance->gameEnded; }

    static inline Ref<VictoryUi> instance;

    int winner = -1;

private:
    bool gameEnded = false;
};
