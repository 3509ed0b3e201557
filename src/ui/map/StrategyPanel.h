#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"
#include "ui/KeyPlaces.h"

/// The strategy map under the pointer: a tap sends the squad there, any other button asks what to do.
class StrategyPanel : public Behaviour, public PressHandler, public KeyPlaces
{
public:
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override {}
    std::vector<Rect> GetKeyPlaces() const override; // squares
};
