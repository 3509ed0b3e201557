#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/platform/Log.h"
#include "localisation/Texts.h"

#include <gtest/gtest.h>

TEST(Texts, TextsFollowTheLanguage)
{
    struct Case
    {
        const char *language, *key, *text;
    };
    Engine::Start(InProject("content"));
    LogRecorder log;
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
    EXPECT_EQ(log.texts, (std::vector<std::string>{"没有翻译:没有这个", "没有翻译:获胜"}));
}
