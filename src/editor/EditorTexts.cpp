/*
 * Translates the editor's texts by a table read from a JSON file. While an EditorLanguage exists,
 * the Text class sends its strings through TranslateEditorText. That looks for the whole text
 * first, then splits it into paragraphs or cuts off a bracketed ending, and keeps what it has put
 * together.
 */
#include "editor/EditorTexts.h"

#include "engine/content/Content.h"
#include "engine/files/Json.h"
#include "engine/files/Text.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"

#include <array>
#include <unordered_map>

namespace
{
using Translations = std::array<std::string, 3>; // simplified and traditional Chinese, English or nothing

/// "containerA" and "Container A" name the same thing.
std::string Simplify(std::string name)
{
    std::erase(name, ' ');
    return ToLower(name);
}

std::unordered_map<std::string, Translations> ReadTable()
{
    std::unordered_map<std::string, Translations> table;
    const Json rows = ParseJson(Content::Read("texts-editor.json"), "texts-editor.json");
    // Column 1 is the key; 0 and 2 hold the Chinese texts, and 3, which may be missing, an English
    // one that replaces the key.
    const auto read = [](const Json& row) {
        return Translations{row.at(0), row.at(2), row.size() > 3 ? row.at(3).get<std::string>() : ""};
    };
    // Exact keys go in before the simplified ones. As emplace doesn't overwrite, a simplified name
    // or plural can't displace a text that has its own row.
    for (const Json& row : rows)
        table.emplace(row.at(1), read(row));
    for (const Json& row : rows)
        for (const std::string& name : {row.at(1).get<std::string>(), GetPlural(row.at(1))})
            table.emplace(Simplify(name), read(row));
    return table;
}

/// None: there is no such text, or English shows it as it is.
const std::string* Find(const std::string& text)
{
    static const std::unordered_map<std::string, Translations> table = ReadTable();
    auto row = table.find(text);
    if (row == table.end())
        row = table.find(Simplify(text));
    if (row == table.end())
        return nullptr;
    // The comparison with "ft" gives 1 or 0, so any language but these two reads the simplified
    // column.
    const std::string& found = row->second[Texts::language == "en" ? 2 : Texts::language == "ft"];
    return found.empty() ? nullptr : &found;
}

std::string TranslateCounted(const std::string& text)
{
    // For "Trees (12)" the bracket is at 6: "Trees" is looked up and " (12)" is put back behind
    // it. The lower bound of 1 keeps bracket - 1 from wrapping around if the text begins with the
    // bracket.
    const std::size_t bracket = std::max<std::size_t>(text.find_last_of("(["), 1);
    const std::string* const translated = Find(text.substr(0, bracket - 1));
    return translated ? *translated + text.substr(bracket - 1) : text;
}

/// Messages are put together from several.
std::string TranslateParagraphs(const std::string& text)
{
    const std::size_t end = text.find("\n\n");
    // Splits at the first break only; the second call deals with further ones.
    return TranslateEditorText(text.substr(0, end)) + "\n\n" + TranslateEditorText(text.substr(end + 2));
}
} // namespace

std::string GetPlural(const std::string& name)
{
    const auto endsIn = [&](const char* ending) { return name.ends_with(ending); };
    // Has to come before the last rule, which leaves names in s alone: Glass becomes Glasses.
    if (endsIn("ss") || endsIn("ch") || endsIn("sh"))
        return name + "es";
    if (endsIn("ty") || endsIn("hy")) // Jetty, Dinghy
        return name.substr(0, name.size() - 1) + "ies";
    const bool isOne = name.empty() || (name.back() >= 'a' && name.back() <= 'z' && name.back() != 's');
    return isOne ? name + "s" : name; // not Barrels, Hulk A, Pine 1
}

const std::string& TranslateEditorText(const std::string& text)
{
    if (const std::string* const translated = Find(text))
        return *translated;
    if (Texts::language == "en")
        return Texts::Translate(text);
    const bool hasParagraphs = text.find("\n\n") != std::string::npos;
    // Returns the argument itself, so the result must not outlive the caller's string.
    if (!hasParagraphs && text.find_last_of("([") == std::string::npos)
        return text;
    // Callers get references into this map, which stay valid as it grows. The language is part of
    // the key, so a switch doesn't bring up texts of the former one.
    static std::unordered_map<std::string, std::string> made; // by language and text
    const std::string key = Texts::language + text;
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
    // Hands translation back to the game's own texts.
    Text::translate = Texts::Translate;
}
