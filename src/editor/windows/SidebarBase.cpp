/*
 * Folds a sidebar's panel away and back, by its button or by code, and lets derived classes
 * refresh themselves in OnShow. Start and Show both lead to Initialize, whichever comes first, and
 * only the first call has an effect.
 */
#include "editor/windows/SidebarBase.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

#include <utility>

void SidebarBase::Describe(Class<SidebarBase>& type)
{
    type.Field("panel", &SidebarBase::panel);
    type.Field("toggleExpandButton", &SidebarBase::toggleExpandButton);
    type.Field("expandIndicatorImage", &SidebarBase::expandIndicatorImage);
}

void SidebarBase::Initialize()
{
    if (std::exchange(isInitialize, true))
        return;
    toggleExpandButton->onClick.AddListener(*this, [this] { Fold(IsExpanded()); });
    DoInitialize();
}

void SidebarBase::Show()
{
    GetGameObject().SetActive(true);
    Initialize();
    OnShow();
}

void SidebarBase::Fold(bool value)
{
    SetEnabled(!value);
    panel->SetActive(!value);
    expandIndicatorImage->GetTransform().SetLocalScale({1, value ? -1.0f : 1.0f, 1});
    // Unfolding before Initialize has run must not reach OnShow, which may rely on DoInitialize.
    if (!value && isInitialize)
        OnShow();
}
