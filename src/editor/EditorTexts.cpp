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
} // namespace

const std::string& TranslateEditorText(const std::string& text)
{
    if (multiLangConst::language == "en")
        return multiLangConst::Translate(text);
    if (const std::string* const translated = Find(text))
        return *translated;
    if (text.find_last_of("([") == std::string::npos)
        return text;
    static std::unordered_map<std::string, std::string> counted; // by language and text
    const std::string key = multiLangConst::language + text;
    const auto known = counted.find(key);
    return known != counted.end() ? known->second
                                  : counted.emplace(key, TranslateCounted(text)).first->second;
}

void EditorLanguage::Awake()
{
    Text::translate = TranslateEditorText;
}

void EditorLanguage::OnDestroy()
{
    Text::translate = multiLangConst::Translate;
}
