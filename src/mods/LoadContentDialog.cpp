/*
 * Runs the dialog for loading mods, which shows one panel at a time: progress, errors or the
 * warning about the game's version. The static methods work on the instance that Awake sets, so
 * the dialog has to be awake first. Loading opens the bar, feeds it progress and error lines, and
 * calls Finish, which picks what is shown next.
 */
#include "mods/LoadContentDialog.h"

#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

void LoadContentDialog::Describe(Class<LoadContentDialog>& type)
{
    type.Field("description", &LoadContentDialog::description);
    type.Field("errorText", &LoadContentDialog::errorText);
    type.Field("loadingBar", &LoadContentDialog::loadingBar);
    type.Field("barPanel", &LoadContentDialog::barPanel);
    type.Field("errorPanel", &LoadContentDialog::errorPanel);
    type.Field("versionPanel", &LoadContentDialog::versionPanel);
    type.Method("CloseErrorPanel", &LoadContentDialog::CloseErrorPanel);
    type.Method("CloseVersionPanel", &LoadContentDialog::CloseVersionPanel);
}

void LoadContentDialog::Awake()
{
    // Comes first, with the canvas after it, as Hide works through instance and its canvas.
    instance = *this;
    canvas = GetGameObject().FindComponent<Canvas>();
    Hide();
}

void LoadContentDialog::HidePanels()
{
    for (const Ref<GameObject>& panel : {barPanel, errorPanel, versionPanel})
        panel->SetActive(false);
}

void LoadContentDialog::Show(Ref<GameObject> LoadContentDialog::*panel)
{
    instance->canvas->SetEnabled(true);
    instance->HidePanels();
    ((*instance).*panel)->SetActive(true);
}

void LoadContentDialog::Hide()
{
    instance->HidePanels();
    instance->canvas->SetEnabled(false);
}

void LoadContentDialog::Finish(bool hasErrors, bool isGameTooOld)
{
    // Kept for CloseErrorPanel: with errors and a game too old, the errors come first and the
    // warning follows when they are closed.
    instance->showVersionWarning = isGameTooOld;
    hasErrors ? ShowErrorPanel() : isGameTooOld ? ShowVersionPanel() : Hide();
}

void LoadContentDialog::SetProgress(float progress)
{
    // Only the right anchor moves: at 0.25 the bar covers the left quarter of its parent.
    instance->loadingBar->SetAnchors({0, 0}, {progress, 1});
}

void LoadContentDialog::SetText(const std::string& text)
{
    instance->description->text = text;
}

void LoadContentDialog::ClearErrorPanelText()
{
    instance->errorText->text.clear();
}

void LoadContentDialog::AppendError(const std::string& message)
{
    instance->errorText->text += message + "\n";
}

void LoadContentDialog::CloseErrorPanel()
{
    showVersionWarning ? ShowVersionPanel() : Hide();
}
