/*
 * Checks that the editor's texts are translated, for one thing as well as for a counted group, and
 * that English plurals are formed properly. The language is shared by the whole program, so it is
 * put back after the English part.
 */
#include "support/Project.h"

#include "editor/EditorTexts.h"
#include "engine/Engine.h"
#include "localisation/Texts.h"

#include <gtest/gtest.h>

#include <utility>

TEST(EditorTexts, KnowOneThingAndManyOfThem)
{
    Engine::Start(InProject("content"));
    // The number in brackets is kept, while the plural before it finds the translation of the
    // single thing. Case counts: Play and PLAY are different texts.
    for (const auto& [text, translated] : {std::pair{"Bench", "长椅"},
                                           {"Benches (8)", "长椅 (8)"},
                                           {"Barrels (2)", "木桶 (2)"},
                                           {"Jetties (3)", "栈桥 (3)"},
                                           {"containerA", "集装箱 A"},
                                           {"Play", "试玩"},
                                           {"PLAY", "开始"}})
        EXPECT_EQ(TranslateEditorText(text), translated);

    Texts::language = "en";
    EXPECT_EQ(TranslateEditorText("Rhib"), "Rubber Boat");
    EXPECT_EQ(TranslateEditorText("After Destroyed"), "After Destroyed");
    Texts::language = "cn";

    // A y after a consonant turns into ies, after a vowel it just gains an s.
    for (const auto& [one, many] : {std::pair{"House", "Houses"},
                                    {"Barrels", "Barrels"},
                                    {"Bush", "Bushes"},
                                    {"Dinghy", "Dinghies"},
                                    {"Quay", "Quays"},
                                    {"Hulk A", "Hulk A"}})
        EXPECT_EQ(GetPlural(one), many);
}
