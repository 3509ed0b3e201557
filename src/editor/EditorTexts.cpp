#include "editor/EditorTexts.h"

#include "engine/content/Content.h"
#include "engine/files/Json.h"
#include "engine/ui/Text.h"
#include "localisation/multiLangConst.h"

#include <array>
#include <unordered_map>

namespace
{
using Translations = std::array<std::string, 2>; // simplified and traditional Chinese

std::unordered_map<std::string, Translations> ReadTable()
{
    std::unordered_map<std::string, Translations> table;
    for (const Json& row : ParseJson(Content::Read("texts-editor.json"), "texts-editor.json"))
        table.emplace(row.at(1), Translations{row.at(0), row.at(2)});
    return table;
}

/// None: there is no such text.
const std::string* Find(const std::string& text)
{
    static const std::unordered_map<std::string, Translations> table = ReadTable();
    const auto row = table.find(text);
    return row == table.end() ? nullptr : &row->second[multiLangConst::language == "ft"];
}

/// Many things of a kind have an "s" behind their name.
std::string TranslateCounted(const std::string& text)
{
    const std::size_t bracket = std::max<std::size_t>(text.find_last_of("(["), 1);
    std::string name = text.substr(0, bracket - 1);
    if (!Find(name) && name.ends_with('s'))
        name.pop_back();
    const std::string* const translated = Find(name);
    return translated ? *translated + text.substr(bracket - 1) : text;
}

/// Messages are put together from several.
std::string TranslateParagraphs(const std::string& text)
{
    const std::size_t end = text.find("\n\n");
    return TranslateEditorText(text.substr(0, end)) + "\n\n" + TranslateEditorText(text.substr(end + 2));
}
} // namespace

const std::string& TranslateEditorText(const std::string& text)
{
    if (multiLangConst::language == "en")
        return multiLangConst::Translate(text);
    if (const std::string* const translated = Find(text))
        return *translated;
    const bool hasParagraphs = text.find("\n\n") != std::string::npos;
    if (!hasParagraphs && text.find_last_of("([") == std::string::npos)
        return text;
    static std::unordered_map<std::string, std::string> made; // by language and text
    const std::string key = multiLangConst::language + text;
    if (const auto known = made.find(key); known != made.end())
        return known->second;
    const std::string translated = hasParagraphs ? TranslateParagraphs(text) : TranslateCounted(text);
    return made.emplace(key, translated).first->second;
}

void EditorLanguage::Awake()
{
    Text::translate = TranslateEditorText;
}

void EditorLanguage::OnDestroy()
{
    Text::translate = multiLangConst::Translate;
}
