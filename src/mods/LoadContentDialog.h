/*
 * Gives the code that loads mods a static interface to the dialog held in instance. Each public
 * method that shows a panel passes a pointer to that panel's member, so the private Show can hide
 * all panels and turn on that one.
 */
#pragma once

#include "engine/scene/Behaviour.h"

class Canvas;
class RectTransform;
class Text;

/// Shows how far the mods are loaded, and what was wrong with them.
class LoadContentDialog : public Behaviour
{
public:
    static void Describe(Class<LoadContentDialog>& type);

    void Awake() override;

    static void ShowBarPanel() { Show(&LoadContentDialog::barPanel); }
    static void ShowErrorPanel() { Show(&LoadContentDialog::errorPanel); }
    static void ShowVersionPanel() { Show(&LoadContentDialog::versionPanel); }
    static void Hide();
    static void Finish(bool hasErrors, bool isGameTooOld); // with whatever the player should know
    static void SetProgress(float progress);
    static void SetText(const std::string& text);
    static void ClearErrorPanelText();
    static void AppendError(const std::string& message);

    void CloseErrorPanel();
    void CloseVersionPanel() { Hide(); }

    // Set in Awake, which has to run before the static methods are used.
    static inline Ref<LoadContentDialog> instance;

    Ref<Text> description, errorText;
    Ref<RectTransform> loadingBar;
    Ref<GameObject> barPanel, errorPanel, versionPanel;
    // Set by Finish, read when the error panel closes.
    bool showVersionWarning = false;

private:
    static void Show(Ref<GameObject> LoadContentDialog::*panel);
    void HidePanels();

    Ref<Canvas> canvas;
};
