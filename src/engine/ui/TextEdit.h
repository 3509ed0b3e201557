#pragma once

#include <string>
#include <string_view>

/// A text that is being written, with its caret and what is selected. Places are bytes, always between
/// characters.
class TextEdit
{
public:
    void SetText(const std::string& value); // the caret goes to its end
    const std::string& GetText() const { return text; }

    std::size_t GetCaret() const { return caret; }
    std::size_t GetAnchor() const { return anchor; }                        // where selecting began
    std::size_t GetFrom() const { return caret < anchor ? caret : anchor; } // of the selection
    std::size_t GetTo() const { return caret < anchor ? anchor : caret; }
    bool HasSelection() const { return caret != anchor; }
    std::string GetSelected() const { return text.substr(GetFrom(), GetTo() - GetFrom()); }

    void MoveTo(std::size_t place, bool selects = false); // selects: what it passes is selected
    void SelectWord();
    void SelectAll();
    std::size_t Step(int direction) const;     // the place of the next character, or of the one before
    std::size_t StepWord(int direction) const; // of the next word, or of the beginning of this one

    void Write(std::string_view typed); // in place of what is selected
    void Erase(std::size_t other);      // between the caret and there; or what is selected

    static int Count(std::string_view text); // characters

private:
    std::string text;
    std::size_t caret = 0, anchor = 0;
};
