#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

class Graphic;
class Order;

/// An order on the battle plan. Whoever wipes over it with the right mouse button takes it back.
class TacticsOrderIndicator : public Behaviour, public HoverHandler
{
public:
    static void Describe(Class<TacticsOrderIndicator>& type);

    void Update() override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent&) override {}

    Ref<Graphic> graphic;
    Ref<Order> order;
};
