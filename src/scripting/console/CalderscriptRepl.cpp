/*
 * Keeps the latest lines in a queue and turns them into one text for the screen. AddError counts a
 * message and hands it to AddEntry, which cleans, splits and stores it even while the console is
 * hidden. RenderText then runs at once if the console is visible, or else when Show is called.
 * LateUpdate shows how many errors were added since the console was last seen.
 */
#include "scripting/console/CalderscriptRepl.h"

#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "player/keys/TamberInput.h"

#include <fmt/format.h>

namespace
{
std::string Trim(const std::string& text)
{
    constexpr const char* blank = " \t\n";
    const std::size_t start = text.find_first_not_of(blank);
    return start == std::string::npos ? "" : text.substr(start, text.find_last_not_of(blank) + 1 - start);
}
} // namespace

void CalderscriptRepl::Describe(Class<CalderscriptRepl>& type)
{
    type.Field("container", &CalderscriptRepl::container);
    type.Field("output", &CalderscriptRepl::output);
    type.Field("errors", &CalderscriptRepl::errors);
    type.Field("scrollView", &CalderscriptRepl::scrollView);
}

void CalderscriptRepl::Awake()
{
    instance = *this;
    Hide();
}

bool CalderscriptRepl::IsVisible() const
{
    return container->IsActive();
}

void CalderscriptRepl::Show()
{
    container->SetActive(true);
    RenderText();
    scrollView->SetNormalizedPosition({});
}

void CalderscriptRepl::Hide()
{
    container->SetActive(false);
}

void CalderscriptRepl::AddError(const std::string& message)
{
    ++unseenErrorCount;
    AddEntry("Error: " + message, "red");
}

// Each line gets colour tags of its own, so dropping or leaving out old lines cannot part an
// opening tag from its closing one. A red message of two lines becomes two entries, both wrapped
// in red.
void CalderscriptRepl::AddEntry(const std::string& message, const std::string& color)
{
    std::string text = message;
    std::erase(text, '\r');
    for (std::size_t tab; (tab = text.find('\t')) != std::string::npos;) // no font has a picture of it
        text.replace(tab, 1, "    ");
    text = " " + Trim(text);
    for (std::size_t start = 0, end = 0; end != std::string::npos; start = end + 1)
    {
        end = text.find('\n', start);
        const std::string line = text.substr(start, end == std::string::npos ? end : end - start);
        lines.push_back(color.empty() ? line : "<color=" + color + ">" + line + "</color>");
    }
    while (lines.size() > MAX_LINES)
        lines.pop_front();
    if (IsVisible())
        RenderText();
}

void CalderscriptRepl::RenderText()
{
    // Measured before the text changes. Whoever has scrolled up to read is not pulled down; only a
    // view that was at the end, or had nothing to scroll, follows new lines.
    const float hidden =
        scrollView->content->GetRect().GetSize().y - RectOf(*scrollView).GetRect().GetSize().y;
    const bool isAtEnd = hidden <= 0 || scrollView->GetNormalizedPosition().y < 0.1f;
    std::string text;
    // Walks back from the newest line and stops at the first that does not fit, so it is the
    // oldest lines that are left out.
    for (auto line = lines.rbegin(); line != lines.rend() && line->size() + text.size() <= MAX_CHARS; ++line)
        text = *line + (text.empty() ? "" : "\n") + text;
    if (TamberInput::IsInitialized())
        text += "\n<i><color=grey>Press " + TamberInput::GetInput(KeyBinds::Console).PositiveLabel() +
                " to close the console</color></i>";
    output->text = Trim(text);
    Arrange(RectOf(*scrollView));
    if (isAtEnd)
        scrollView->SetNormalizedPosition({});
}

void CalderscriptRepl::LateUpdate()
{
    if (IsVisible())
        unseenErrorCount = 0;
    errors->SetEnabled(unseenErrorCount > 0 && GameManager::IsTestingContentMod());
    if (errors->IsEnabled())
        errors->text = fmt::format("{} Errors ({} to view)",
                                   unseenErrorCount > 999 ? "1000+" : std::to_string(unseenErrorCount),
                                   TamberInput::GetInput(KeyBinds::Console).PositiveLabel());
}
