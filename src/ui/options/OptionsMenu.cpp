/*
 * Opens, closes and fills the settings menu. Show and Hide work on the single instance, and the
 * canvas being enabled is what IsOpen reports, so no separate flag must be kept. Show asks whether
 * a level runs and sets the background, the menu button and the widgets locked in a level
 * accordingly.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "game/GameManager.h"
#include "player/keys/TamberInput.h"
#include "player/keys/TamberInputBinder.h"
#include "ui/options/Options.h"

#include <algorithm>

void Options::Show()
{
    Options& menu = *instance;
    const bool isIngame = GameManager::IsIngame();
    menu.canvas->SetEnabled(true);
    menu.OpenTab(TAB_GAME);
    menu.background->SetEnabled(isIngame);
    menu.menuButton->SetActive(isIngame && !GameManager::IsPlayingCampaign());
    for (const Ref<Selectable>& widget : menu.disableIngameSelectables)
        widget->interactable = !isIngame;
}

void Options::Hide()
{
    instance->canvas->SetEnabled(false);
    // Tabs have canvases of their own, which are switched off as well; Show opens the first one
    // again.
    for (const Ref<Canvas>& tab : instance->tabCanvases)
        tab->SetEnabled(false);
}

bool Options::IsOpen()
{
    return instance && instance->canvas->IsEnabled();
}

void Options::OpenTab(int tabIndex)
{
    for (int tab = 0; tab <= MAX_TABS; ++tab)
    {
        tabCanvases.at(tab)->SetEnabled(tab == tabIndex);
        for (const Ref<Graphic>& graphic :
             tabButtons.at(tab)->GetGameObject().FindAllInChildren<Graphic>(true))
            graphic->CrossFadeAlpha(tab == tabIndex ? 1 : 0.3f, 0, true);
    }
}

void Options::Menu()
{
    GameManager::ReturnToMenu();
    Hide();
}

void Options::LoadInputPreset(int index)
{
    if (index == 0)
        return;
    // Entry 0 of the dropdown is no preset, so entry 1 is the first in the list.
    TamberInput::LoadPreset(*inputPresets.at(index - 1));
    for (const Ref<TamberInputBinder>& row : GetGameObject().FindAllInChildren<TamberInputBinder>(true))
        row->RefreshLabels();
    // Back to the empty entry, so the same preset can be chosen again. Without notifying, this
    // doesn't call the listener anew.
    inputPresetDropdown->SetValueWithoutNotify(0);
}

/// Switching one off changes nothing: another one is on by then.
void Options::ChooseQuality(int quality, bool isSwitch)
{
    if (isSwitch)
        qualityIndex = quality;
}
