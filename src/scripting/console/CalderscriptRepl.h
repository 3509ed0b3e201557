#pragma once

#include "engine/ui/EscapeHandler.h"

#include <deque>

class ScrollRect;
class Text;

/// The console on the screen: the last words of all scripts. While a mod is tested, it counts the errors that
/// nobody has seen yet.
class CalderscriptRepl : public Behaviour, public EscapeHandler
{
public:
    static constexpr std::size_t MAX_LINES = 100, MAX_CHARS = 5000;

    static void Describe(Class<CalderscriptRepl>& type);

    void Awake() override;
    void LateUpdate() override;

    bool IsVisible() const;
    void Toggle() { IsVisible() ? Hide() : Show(); }
    void Show();
    void Hide();

    void AddEntry(const std::string& message, const std::string& color = "");
    void AddError(const std::string& message);

    static inline Ref<CalderscriptRepl> instance;

    Ref<Text> output, errors;

protected:
    bool CanEscape() const override { return IsVisible(); }
    void Escape() override { Hide(); }

private:
    void RenderText();

    Ref<GameObject> container;
    Ref<ScrollRect> scrollView;
    std::deque<std::string> lines; // the oldest first
    int unseenErrorCount = 0;
};
