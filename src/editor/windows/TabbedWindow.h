#pragma once

#include "editor/windows/WindowBase.h"

class ListView;

/// A window that wants a button for what has been set in it.
class IApplyButtonWindow
{
public:
    virtual ~IApplyButtonWindow() = default;
    virtual void OnApplyClicked() = 0;
};

/// Shows one of several windows at a time, and a list to choose from.
class TabbedWindow : public WindowBase
{
public:
    static void Describe(Class<TabbedWindow>& type);

    void ShowTab(const Ref<WindowBase>& tab); // none: hides them all
    Ref<WindowBase> FindShownTab();
    template <class T>
    void ShowWithTab() // the first one that has such a component, or else the very first
    {
        Show();
        for (const Ref<WindowBase>& tab : tabs)
            if (tab->GetGameObject().FindInChildren<T>(true))
                return ShowTab(tab);
    }

    Ref<WindowFrame> tabPrefab;
    Ref<RectTransform> tabContainer;
    Ref<ListView> tabListView;
    std::vector<Ref<WindowBase>> tabs;
    Ref<Button> applyButton;

protected:
    void OnInitialize() override;
    void OnShow() override { ShowTab(tabs.at(0)); }
    void OnHide() override { ShowTab({}); }

private:
    Ref<IApplyButtonWindow> currentApplyWindow;
    std::vector<Ref<Button>> entries; // one a tab
};
