#pragma once

#include "engine/scene/Behaviour.h"

#include <functional>
#include <string>

class Button;
class RectTransform;
class Text;
class WindowBase;

/// What lies around a window: its title, and a button to close it.
class WindowFrame : public Behaviour
{
public:
    static void Describe(Class<WindowFrame>& type);

    void Awake() override;

    void SetContent(WindowBase& window);
    void SetTitle(const std::string& text);

    Ref<Text> titleText;
    Ref<Button> closeButton; // some have none
    Ref<RectTransform> containerRect;

private:
    Ref<WindowBase> content;
};

/// A window of the editor. It gets its frame when somebody first wants to see it, or at its start.
class WindowBase : public Behaviour
{
public:
    static void Describe(Class<WindowBase>& type);

    void Start() override { Initialize(); }

    void Initialize();
    virtual void Show();
    void Hide();
    bool IsVisible();
    void SetTitle(const std::string& text) { GetFrame().SetTitle(text); }
    WindowFrame& GetFrame();

    Ref<WindowFrame> windowPrefab;
    std::string initialTitle;

protected:
    virtual void OnInitialize() {}
    virtual void OnShow() {} // it has just appeared
    virtual void OnHide() {} // it is still there
    virtual void OnHidden() {}

private:
    Ref<WindowFrame> frame;
};
