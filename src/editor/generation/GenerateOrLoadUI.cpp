/*
 * Connects the first window's buttons with the two dialogs. Loading opens its dialog and leaves
 * this window as it is. Generating hides both and shows the other dialog, and cancelling there
 * runs the same lambda the other way round.
 */
#include "editor/generation/GenerateOrLoadUI.h"

#include "editor/generation/GenerateMapUI.h"
#include "editor/windows/LoadMapUI.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "game/GameManager.h"

void GenerateOrLoadUI::Describe(Class<GenerateOrLoadUI>& type)
{
    type.Field("generateDialog", &GenerateOrLoadUI::generateDialog);
    type.Field("loadDialog", &GenerateOrLoadUI::loadDialog);
    type.Field("buttonLoad", &GenerateOrLoadUI::buttonLoad);
    type.Field("buttonGenerate", &GenerateOrLoadUI::buttonGenerate);
    type.Field("buttonExit", &GenerateOrLoadUI::buttonExit);
}

void GenerateOrLoadUI::Awake()
{
    buttonLoad->onClick.AddListener(*this, [this] { loadDialog->Show(); });
    const auto choose = [this](bool generates) {
        loadDialog->Hide();
        GetGameObject().SetActive(!generates);
        generates ? generateDialog->Show() : generateDialog->Hide();
    };
    // The listeners are called after Awake has returned, so each holds its own copy of the lambda.
    buttonGenerate->onClick.AddListener(*this, [choose] { choose(true); });
    generateDialog->onCancel.AddListener(*this, [choose] { choose(false); });
    buttonExit->onClick.AddListener(*this, [] { GameManager::ReturnToMenu(); });
}
