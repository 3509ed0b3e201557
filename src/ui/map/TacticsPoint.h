#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

class Graphic;
class SpawnPoint;

/// A spawn point on the battle plan. Orders are dragged from one to another.
class TacticsPoint : public Behaviour, public PressHandler, public HoverHandler
{
public:
    void Awake() override;
    void Start() override { UpdateColor(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

    void UpdateColor();

    Ref<SpawnPoint> spawnPoint;
    Ref<Graphic> graphic;
};
