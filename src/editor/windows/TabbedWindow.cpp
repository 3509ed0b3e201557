/*
 * Puts several windows into one container and shows one of them at a time. ShowTab hides every
 * tab, marks the entry of the chosen one and shows the apply button only if that tab can use it.
 */
#include "editor/windows/TabbedWindow.h"

#include "editor/widgets/Lists.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

#include <algorithm>

void TabbedWindow::Describe(Class<TabbedWindow>& type)
{
    type.Field("tabPrefab", &TabbedWindow::tabPrefab);
    type.Field("tabContainer", &TabbedWindow::tabContainer);
    type.Field("tabListView", &TabbedWindow::tabListView);
    type.Field("tabs", &TabbedWindow::tabs);
    type.Field("applyButton", &TabbedWindow::applyButton);
}

/// What stands in the list is the title of its tab.
void TabbedWindow::OnInitialize()
{
    applyButton->onClick.AddListener(*this, [this] {
        if (currentApplyWindow)
            currentApplyWindow->OnApplyClicked();
    });
    for (const Ref<WindowBase>& tab : tabs)
    {
        entries.push_back(tabListView->Add(tab->initialTitle, [this, tab] { ShowTab(tab); }));
        // The parent and the prefab must be set before GetFrame, which creates the tab's frame
        // from that prefab beside the tab, under its parent.
        tab->GetTransform().SetParent(&*tabContainer, false);
        tab->windowPrefab = tabPrefab;
        tab->GetFrame().titleText = entries.back()->GetGameObject().FindInChildren<Text>(true);
    }
}

Ref<WindowBase> TabbedWindow::FindShownTab()
{
    const auto shown = std::ranges::find_if(tabs, [](const auto& tab) { return tab->IsVisible(); });
    return IsVisible() && shown != tabs.end() ? *shown : Ref<WindowBase>();
}

void TabbedWindow::ShowTab(const Ref<WindowBase>& tab)
{
    for (std::size_t i = 0; i < tabs.size(); ++i)
    {
        tabs[i]->Hide();
        // Entries and tabs share their indices, since OnInitialize adds one entry for each tab in
        // order.
        if (Transform* const mark = entries[i]->GetTransform().FindChild("Chosen"))
            mark->GetGameObject().SetActive(tabs[i] == tab);
    }
    if (!tab)
        return;
    tab->Show();
    // The cast gives null for a tab that does not implement the interface, and the button
    // disappears.
    currentApplyWindow = dynamic_cast<IApplyButtonWindow*>(&*tab);
    applyButton->GetGameObject().SetActive(static_cast<bool>(currentApplyWindow));
}
