#pragma once

#include "engine/scene/Behaviour.h"

class Button;
class Image;

/// A panel at the edge of the screen that folds into its title. Folded, it does nothing.
class SidebarBase : public Behaviour
{
public:
    static void Describe(Class<SidebarBase>& type);

    void Start() override { Initialize(); }

    void Show();
    void Hide() { GetGameObject().SetActive(false); }
    bool IsExpanded() const { return panel->IsActiveSelf(); }
    void Expand() { Fold(false); }
    void Collapse() { Fold(true); }

    Ref<GameObject> panel;
    Ref<Button> toggleExpandButton;
    Ref<Image> expandIndicatorImage;

protected:
    virtual void DoInitialize() {}
    virtual void OnShow() {}

private:
    void Initialize();
    void Fold(bool value);

    bool isInitialize = false;
};
