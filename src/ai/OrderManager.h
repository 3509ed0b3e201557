#pragma once

#include "engine/scene/Behaviour.h"

/// Tells the squads of both teams what to do.
class OrderManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    void StartGame() {}
    static void RefreshAllOrders() {}

    static inline Ref<OrderManager> instance;
};
