#pragma once

#include "engine/scene/Behaviour.h"

class Canvas;
class RectTransform;
class TechTree;
class TechTreeEntryPanel;

/// Shows a tree of technologies as cards, with an arrow from each to those that build on it.
class TechTreeUi : public Behaviour
{
public:
    static void Describe(Class<TechTreeUi>& type);

    void Start() override;
    void Update() override;
    void Show();
    void Hide();
    void UpdateState();

    Ref<TechTree> techTree;

private:
    void CreateCard(int entry);
    Routine ConnectCards();
    void CreateArrow(const TechTreeEntryPanel& from, const TechTreeEntryPanel& to) const;

    Ref<RectTransform> panelContainer;
    Ref<GameObject> entryPanelPrefab, arrowPrefab;
    std::vector<Ref<TechTreeEntryPanel>>
        entryPanels; // in the order of the tree's entries; none: that one is faulty
    Ref<Canvas> canvas;
};
