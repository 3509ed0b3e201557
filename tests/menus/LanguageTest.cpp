#include "support/TestLevel.h"

#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/multiLangConst.h"
#include "player/Nickname.h"

#include <gtest/gtest.h>

#include <set>

TEST(Language, ReachesGivenNamesNewsAndTheTitle)
{
    const struct
    {
        const char *language, *name, *news;
    } cases[]{{"cn", "玩家", "感谢大家"}, {"en", "Player", "Thank you"}, {"ft", "玩家", "感謝大家"}};
    TestLevel::GetParameters();
    Preferences::DeleteAll();
    std::string number;
    std::set<std::uint64_t> pictures;
    for (const auto& [language, name, news] : cases)
    {
        SCOPED_TRACE(language);
        multiLangConst::SetupLanguage(language);
        Scene::Load("MainMenu");
        Engine::Run(0.2f);
        const std::string nickname = GetNickname();
        ASSERT_TRUE(nickname.starts_with(name)) << nickname;
        if (number.empty())
            number = nickname.substr(std::string(name).size());
        EXPECT_EQ(nickname, name + number);
        const GameObject& text = *Scene::FindObject("Panels/Notice/Sheet/Pages/View/Content/Text");
        EXPECT_NE(text.GetComponent<Text>().text.find(news), std::string::npos);
        const GameObject& title = *Scene::FindObject("Main Menu/Head/Title/Crest/Versus");
        EXPECT_TRUE(pictures.insert(title.GetComponent<Image>().sprite->GetId()).second) << "as before";
    }
    Preferences::SetText("nickName", "玩家 Mara");
    multiLangConst::SetupLanguage("en");
    EXPECT_EQ(GetNickname(), "玩家 Mara") << "he has chosen it himself";
    multiLangConst::SetupLanguage("cn");
    Preferences::DeleteAll();
}
