#pragma once

#include "engine/scene/Behaviour.h"

/// Counts the minutes for which the player is there, up to ten.
class SuperMacthMangger : public Behaviour
{
public:
    static constexpr int MOST_MINUTES = 10;

    void Awake() override { instance = *this; }
    void Update() override;

    static inline Ref<SuperMacthMangger> instance;

    int OnlineMin = 0;
    double CountTime = 0; // seconds of game time
};
