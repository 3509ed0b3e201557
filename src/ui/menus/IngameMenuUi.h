/*
 * Declares the pause menu, which other code opens, closes and queries through static methods,
 * while its buttons call the member methods.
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

    // What its buttons do
    void Resume();
    void Restart();
    void Menu();
    void ShowOptions();
    void BackToEditor();
    void Surrender();
    void Quit();

    // Set in Awake; Show and Hide need it, IsOpen does without.
    static inline Ref<IngameMenuUi> instance;

    Ref<GameObject> backToEditorButton, surrenderButton;
    std::vector<Ref<GameObject>> unavailableInCampaign;

private:
    Ref<Canvas> canvas;
};
