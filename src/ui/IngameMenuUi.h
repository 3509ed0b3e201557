/*
 * Static calls reach the one menu through instance, which Awake sets; the three non-static
 * handlers are registered by name in Describe.
 */
#pragma once

#include "engine/scene/Behaviour.h"

class Canvas;

/// The menu that interrupts a battle.
class IngameMenuUi : public Behaviour
{
public:
    static void Describe(Class<IngameMenuUi>& type);

    void Awake() override;

    static void Show();
    static void Hide();
    static bool IsOpen();

    void Resume();
    void Restart();
    void Quit();

    static inline Ref<IngameMenuUi> instance;

private:
    Ref<Canvas> canvas;
};
