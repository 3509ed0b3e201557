/*
 * Gives each editor window a frame made from a prefab, and shows or hides the window by switching
 * that frame. Nearly everything goes through GetFrame, which creates the frame on first use, so
 * the order of Start and Show does not matter.
 */
#include "editor/windows/WindowBase.h"

#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "maps/properties/Utils.h"

void WindowFrame::Describe(Class<WindowFrame>& type)
{
    type.Field("titleText", &WindowFrame::titleText);
    type.Field("closeButton", &WindowFrame::closeButton);
    type.Field("containerRect", &WindowFrame::containerRect);
}

void WindowFrame::Awake()
{
    // The content is looked up at the click, so SetContent may come after Awake.
    if (closeButton)
        closeButton->onClick.AddListener(*this, [this] { content->Hide(); });
}

/// It takes the window's place, and the window keeps its size.
void WindowFrame::SetContent(WindowBase& window)
{
    RectTransform &inside = RectOf(window), &outside = RectOf(*this);
    outside.SetAnchors(inside.GetAnchors().min, inside.GetAnchors().max);
    outside.SetPivot(inside.GetPivot());
    outside.SetAnchoredPosition(inside.GetAnchoredPosition());
    outside.SetSiblingIndex(inside.GetSiblingIndex());
    // What the prefab holds as filling must go before the window moves in, or the window would be
    // destroyed with it.
    Utils::DestroyChildren(containerRect->GetGameObject());
    inside.SetParent(&*containerRect, false);
    inside.GetGameObject().SetActive(true);
    content = window;
    GetGameObject().name = window.GetGameObject().name + " Frame";
    SetTitle(window.initialTitle);
}

void WindowFrame::SetTitle(const std::string& text)
{
    if (titleText) // tabs get theirs later
        titleText->text = text;
}

void WindowBase::Describe(Class<WindowBase>& type)
{
    type.Field("windowPrefab", &WindowBase::windowPrefab);
    type.Field("initialTitle", &WindowBase::initialTitle);
}

void WindowBase::Initialize()
{
    // The frame doubles as the sign that this has run. It is set before OnInitialize, so overrides
    // can call GetFrame without starting over.
    if (frame)
        return;
    frame = Instantiate(*windowPrefab, {.parent = GetTransform().GetParent()});
    frame->SetContent(*this);
    frame->GetGameObject().SetActive(false);
    OnInitialize();
}

WindowFrame& WindowBase::GetFrame()
{
    Initialize();
    return *frame;
}

bool WindowBase::IsVisible()
{
    return GetFrame().GetGameObject().IsActive();
}

void WindowBase::Show()
{
    // IsVisible has created the frame if there was none, so it can be used directly below. A
    // window already visible gets no second OnShow.
    if (IsVisible())
        return;
    frame->GetGameObject().SetActive(true);
    OnShow();
}

void WindowBase::Hide()
{
    if (!IsVisible())
        return;
    OnHide();
    frame->GetGameObject().SetActive(false);
    OnHidden();
}
