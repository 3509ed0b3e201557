/*
 * Looks up translations in a table that is read from texts.json at the first lookup in a known
 * language and then kept. GetValue wraps Translate and logs Chinese keys that have no row;
 * SetupLanguage tells the listeners and then switches.
 */
#include "localisation/Texts.h"

#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace
{
using Translations = std::array<std::string, 3>; // English, traditional and simplified Chinese

std::unordered_map<std::string, Translations> ReadTable()
{
    std::unordered_map<std::string, Translations> table;
    const std::string file = Folders::GetData() + "/texts.json";
    const Json rows = ParseJson(ReadText(file), file);
    for (const Json& row : rows)
    {
        const Json& simplified = row.at(row.size() > 3 ? 3 : 0); // some keys aren't what players read
        // A repeated key keeps its first row, since emplace doesn't overwrite.
        table.emplace(row.at(0), Translations{row.at(1), row.at(2), simplified});
    }
    return table;
}

void ReportOnce(const std::string& key)
{
    static std::unordered_set<std::string> reported;
    // The test for Chinese comes first, so other keys are neither logged nor remembered.
    if (Texts::HasChinese(key) && reported.insert(key).second)
        Log(LogKind::Info, "没有翻译:" + key);
}
} // namespace

const std::string& Texts::GetValue(const std::string& key)
{
    const std::string& text = Translate(key);
    // Translate returns its own argument when it finds nothing, so equal addresses mean a miss,
    // even where a translation reads the same as its key. The result may thus refer to the key,
    // which must outlive it.
    if (&text == &key && language != "cn")
        ReportOnce(key);
    return text;
}

const std::string& Texts::Translate(const std::string& text)
{
    // The order must match that of Translations, as the position found here picks the column: "ft"
    // is 1.
    static constexpr std::array<std::string_view, 3> languages{"en", "ft", "cn"};
    const auto column = std::ranges::find(languages, language);
    if (column == languages.end())
        return text;
    static const std::unordered_map<std::string, Translations> table = ReadTable();
    const auto row = table.find(text);
    return row == table.end() ? text : row->second[column - languages.begin()];
}

void Texts::SetupLanguage(const std::string& type)
{
    onLanguageChanged.Raise(type);
    language = type;
}

bool Texts::IsChinese(char32_t character)
{
    return character >= 0x4E00 && character <= 0x9FA5;
}

bool Texts::HasChinese(const std::string& text)
{
    for (std::size_t i = 0; i + 2 < text.size(); ++i)
        if ((text[i] & 0xF0) == 0xE0) // all of them take three bytes
            if (IsChinese((text[i] & 0x0Fu) << 12 | (text[i + 1] & 0x3Fu) << 6 | (text[i + 2] & 0x3Fu)))
                return true;
    return false;
}
