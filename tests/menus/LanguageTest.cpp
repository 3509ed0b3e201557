/*
 * Checks that a change of language reaches the made-up nickname, the news, the title's picture and
 * the labels of the menu. The first test sets languages directly and loads the menu anew for each.
 * The second presses the language buttons and restarts the program to see that the choice is kept.
 */
#include "support/Hands.h"
#include "support/Program.h"

#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "menus/MainMenu.h"
#include "player/Nickname.h"

#include <gtest/gtest.h>

#include <set>

TEST(Language, ReachesGivenNamesNewsAndTheTitle)
{
    const struct
    {
        const char *language, *name, *news;
    } cases[]{{"cn", "玩家", "感谢大家"}, {"en", "Player", "Thank you"}, {"ft", "玩家", "感謝大家"}};
    TestLevel::StartGame();
    Preferences::DeleteAll();
    std::string number;
    std::set<std::uint64_t> pictures;
    for (const auto& [language, name, news] : cases)
    {
        SCOPED_TRACE(language);
        Texts::SetupLanguage(language);
        Scene::Load("MainMenu");
        Engine::Run(0.2f);
        const std::string nickname = GetNickname();
        // Has to stop here on failure, because the number is cut off behind the name. Both are
        // measured in bytes, so this works for Chinese names too.
        ASSERT_TRUE(nickname.starts_with(name)) << nickname;
        // The first language settles the number, and the others must show the same one behind
        // their own word for a player.
        if (number.empty())
            number = nickname.substr(std::string(name).size());
        EXPECT_EQ(nickname, name + number);
        const GameObject& text = *Scene::FindObject("Panels/Notice/Sheet/Pages/View/Content/Text");
        EXPECT_NE(text.GetComponent<Text>().text.find(news), std::string::npos);
        const GameObject& title = *Scene::FindObject("Main Menu/Head/Title/Crest/Versus");
        // insert reports false for a picture that is already in the set, so every language needs
        // one of its own.
        EXPECT_TRUE(pictures.insert(title.GetComponent<Image>().sprite->GetId()).second) << "as before";
    }
    // Starts with the same word as a made-up name, yet must not be translated.
    Preferences::SetText("nickName", "玩家 Mara");
    Texts::SetupLanguage("en");
    EXPECT_EQ(GetNickname(), "玩家 Mara") << "he has chosen it himself";
    Texts::SetupLanguage("cn");
    Preferences::DeleteAll();
}

TEST(Language, IsChosenOnceAndShownEverywhere)
{
    const Program program;
    KeyHands mouse;
    const struct
    {
        const char *button, *motto, *start, *player;
    } languages[]{{"English", "Blue against Red, to the last flag", "Start Battle", "Player"},
                  {"Traditional", "藍隊對紅隊，一戰到底", "開始戰鬥", "玩家"},
                  {"Simplified", "蓝队对红队，一战到底", "开始战斗", "玩家"}};
    for (const auto& [button, motto, start, player] : languages)
    {
        mouse.Press(std::string("Languages/") + button);
        // The first round looks right after the press, the second after a restart. The restart
        // that ends the second round also gives the next language a fresh start.
        for (int restarts = 0; restarts < 2; ++restarts)
        {
            const Transform& menu = MainMenu::instance->GetTransform();
            EXPECT_EQ(menu.FindChild("Head/Title/Motto")->GetComponent<Text>().text, motto);
            EXPECT_EQ(menu.FindChild("Home page/Safe/Battle/Label")->GetComponent<Text>().GetWords(), start);
            const GameObject& name = *Scene::FindObject("Names/Player/Plate/Name");
            EXPECT_TRUE(name.GetComponent<Text>().text.starts_with(player)) << name.GetComponent<Text>().text;
            Program::Restart();
        }
    }
}
