/*
 * Checks small interface components one at a time, in a world without menus or a battle. Each test
 * builds an object, mostly inactive until its fields are filled, lets the engine run for a while
 * and reads what the component shows or has created. The world starts the game's content first, so
 * that its own components can be used.
 */
#include "support/Project.h"
#include "support/TestWorld.h"

#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/Game.h"
#include "localisation/LanguageHandlers.h"
#include "localisation/Texts.h"
#include "menus/Splash.h"
#include "ui/motion/HoverMotions.h"
#include "ui/motion/PeriodicMotions.h"
#include "ui/options/OptionHints.h"

#include <gtest/gtest.h>

namespace
{
/// Knows all the game's classes, not only the engine's.
struct GameWorld : TestWorld
{
    // The base is constructed first, so the world already exists when the game starts in it.
    GameWorld() { Game::Start(InProject("content")); }
};
} // namespace

TEST(SliderLabel, RoundsHalvesToEvenPlaces)
{
    const GameWorld world;
    GameObject& object = GameObject::Create("Label");
    object.SetActive(false);
    SliderLabel& label = object.AddComponent<SliderLabel>();
    label.decimalMultiplier = 10;
    // The value is multiplied, rounded and divided again: 0.35 gives 3.5, which becomes 4 and then
    // 0.4, while 0.25 gives 2.5, which becomes 2 and then 0.2. A half goes to the even neighbour.
    EXPECT_EQ(label.GetLabel(0.35f), "0.4");
    EXPECT_EQ(label.GetLabel(0.25f), "0.2");
    label.prefix = "x";
    label.decimalMultiplier = 1;
    EXPECT_EQ(label.GetLabel(80), "x80");
}

TEST(ButtonHoverTransition, ShowsWhereThePointerIsAsSoonAsNobodyElseHasAWish)
{
    const GameWorld world;
    constexpr Color normal{1, 1, 1, 0}, hover{1, 1, 1, 1}, gray{0.5f, 0.5f, 0.5f, 1};
    GameObject& object = Instantiate(ReadTemplate(R"({ "transform": "RectTransform" })", "button"));
    // Inactive until overlay and colours are set, so that the component doesn't begin with empty
    // fields.
    object.SetActive(false);
    Image& overlay = object.AddComponent<Image>();
    ButtonHoverTransition& button = object.AddComponent<ButtonHoverTransition>();
    button.overlayGraphic = overlay;
    button.normalColor = normal;
    button.hoverColor = hover;
    object.SetActive(true);
    Engine::Run(0.1f);
    EXPECT_EQ(overlay.GetFade(), normal);
    // The override wins over the pointer that enters afterwards, but the pointer is remembered:
    // the release shows the hover colour without a second OnPointerEnter.
    button.OverrideColor(gray);
    button.OnPointerEnter({});
    Engine::Run(0.2f);
    EXPECT_EQ(overlay.GetFade(), gray);
    button.ReleaseOverride();
    Engine::Run(0.2f);
    EXPECT_EQ(overlay.GetFade(), hover);
}

TEST(SplashSpawnProps, ThrowsOneThingASecondForItsTime)
{
    const GameWorld world;
    GameObject& prop = GameObject::Create("Prop");
    prop.AddComponent<SplashRotor>();
    GameObject& object = GameObject::Create("Props");
    object.SetActive(false);
    object.AddComponent<SplashSpawnProps>().prefabs = {prop};
    object.SetActive(true);
    // The prop that serves as the prefab is in the world too and has to be taken off.
    const auto count = [] { return World::FindAll<SplashRotor>().size() - 1; };
    // The seconds add up: the checks come at 2.9, 3.4, 5.4 and 35.4, each with one prop of
    // tolerance. 17 after 35.4 seconds means that the throwing has stopped long before.
    for (const auto& [seconds, expected] : {std::pair{2.9f, 0u}, {0.5f, 1u}, {2, 3u}, {30, 17u}})
    {
        Engine::Run(seconds);
        EXPECT_NEAR(static_cast<double>(count()), expected, 1) << Time::now;
    }
    const auto last = count();
    Engine::Run(5);
    EXPECT_EQ(count(), last);
}

TEST(LanguageHandlers, FallBackToWhatEachOfThemHas)
{
    const GameWorld world;
    GameObject& object = Instantiate(ReadTemplate(R"({ "transform": "RectTransform" })", "title"));
    object.SetActive(false);
    Text& text = object.AddComponent<Text>();
    multiLangHandler& handler = object.AddComponent<multiLangHandler>();
    handler.cn = "蓝";
    handler.cnf = "藍";
    handler.en = "BLUE";
    object.SetActive(true);
    // "ft" takes cnf and "cn" takes cn. "fr" has no text of its own here and gets the English one.
    for (const auto& [language, shown] :
         {std::pair{"ft", "藍"}, {"cn", "蓝"}, {"fr", "BLUE"}, {"en", "BLUE"}})
    {
        Texts::SetupLanguage(language);
        EXPECT_EQ(text.text, shown) << language;
    }
    // The language is set for the whole program, so it is put back to "cn" for whatever runs next.
    Texts::SetupLanguage("cn");
}
