#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/PointerHandlers.h"

class Button;
class Graphic;
class Image;
class RectTransform;
class TechTree;
class Text;

/// The card of a technology: what it is, what it costs, and whether the player has it.
class TechTreeEntryPanel : public Behaviour, public HoverHandler
{
public:
    static void Describe(Class<TechTreeEntryPanel>& type);

    void Awake() override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

    void SetEntry(TechTree& shownTree, int shownEntry);
    void OnAvailable();
    void OnUnlocked();
    Vector2 GetArrowInputPosition() const;  // the middle of its upper edge
    Vector2 GetArrowOutputPosition() const; // and of its lower one
    void SetupHoverPanelPosition();         // at the side with more room

    Ref<Text> title, description;
    Ref<Image> icon;
    Ref<Button> unlockButton;
    Ref<RectTransform> hoverPanel;
    bool automaticHoverPanelPosition = true;
    Color lockedColor{0.1f, 0.1f, 0.1f, 0.4f}, availableColor{0.1f, 0.1f, 0.1f, 1}, unlockedColor{0, 0, 1, 1};
    Color tooDearColor; // of the price

private:
    void OnUnlockClicked();

    Ref<Text> unlockText;
    Color payableColor; // of this text
    Ref<Graphic> background;
    Ref<TechTree> tree;
    int entry = 0;
};
