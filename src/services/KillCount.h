#pragma once

#include "battle/BattleNews.h"
#include "engine/scene/Component.h"

/// Notes what the player achieves in battles: for his tasks, his rank and the online mode.
class KillCount : public Component
{
public:
    void Awake() override;

private:
    static void OnKill(const BattleNews::Kill& kill);
    static void OnWin(int team);
};
