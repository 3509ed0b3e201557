/*
 * Checks the lookup of translations by key and language, then walks all JSON templates of the
 * content to see that each Chinese text on a screen has an English one. The language is static, so
 * both tests set it back to "cn" when they are done.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/platform/Log.h"
#include "localisation/Texts.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(Texts, TextsFollowTheLanguage)
{
    struct Case
    {
        const char *language, *key, *text;
    };
    Engine::Start(InProject("content"));
    LogRecorder log;
    // Keys are matched to the letter, spaces included: "装备 " and "装备" have different translations.
    // A key that isn't found comes back unchanged.
    for (const Case& row :
         {Case{"cn", "没有这个", "没有这个"}, Case{"en", " 击败", ""}, Case{"en", "装备 ", "select"},
          Case{"en", "装备", "Equipment"}, Case{"ft", "98k_Sights 1", "98k_Sights 1"},
          Case{"en", "Rifle 7", "Rifle 7"}, Case{"cn", "Finding Map", "寻找地图"},
          Case{"en", "没有这个", "没有这个"}, Case{"en", "没有这个", "没有这个"}, Case{"fr", "获胜", "获胜"}})
    {
        Texts::language = row.language;
        EXPECT_EQ(Texts::GetValue(row.key), row.text) << row.language;
    }
    Texts::language = "cn";
    // "没有这个" is asked for three times but logged once, and keys without Chinese, such as "Rifle
    // 7", are not reported at all.
    EXPECT_EQ(log.texts, (std::vector<std::string>{"没有翻译:没有这个", "没有翻译:获胜"}));
}

namespace
{
/// Whatever a template writes: its texts, and what lists offer.
void Collect(const Json& value, std::vector<std::string>& texts)
{
    // Members of other names are searched at any depth, and so is a "text" that isn't a string or
    // an "options" that isn't a list.
    if (value.is_object())
        for (const auto& [name, member] : value.items())
            if (name == "text" && member.is_string())
                texts.push_back(member);
            else if (name == "options" && member.is_array())
                texts.insert(texts.end(), member.begin(), member.end());
            else
                Collect(member, texts);
    else if (value.is_array())
        for (const Json& member : value)
            Collect(member, texts);
}
} // namespace

TEST(Texts, EverythingOnAScreenHasATranslation)
{
    const std::filesystem::path content = InProject("content");
    Engine::Start(content);
    Texts::language = "en";
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(content))
    {
        const std::string file = entry.path().lexically_relative(content);
        if (entry.path().extension() != ".json" || file == "ui/gallery.json") // shows widgets to their makers
            continue;
        std::vector<std::string> texts;
        Collect(ParseJson(ReadText(entry.path()), file), texts);
        for (const std::string& text : texts)
            if (Texts::HasChinese(text) && !text.starts_with("击败 <")) // a sample that nobody sees
            {
                // Translate hands back its own argument if it finds nothing, so the addresses are
                // compared and not the letters.
                EXPECT_NE(&Texts::Translate(text), &text) << file << ": " << text;
                ++count;
            }
    }
    Texts::language = "cn";
    // Shows that the walk really found texts, as an empty one would pass the loop.
    EXPECT_GT(count, 100);
}
