/*
 * Builds a talking head from an inline template and steps the world at sixty frames a second to
 * see its eyes and mouth move. The eyes are read through a blend shape weight and an offset, the
 * mouth through the texture offset of its material. The checks share one head and build on each
 * other, so their order matters.
 */
#include "support/Project.h"
#include "support/TestWorld.h"

#include "engine/animation/BlendShapes.h"
#include "engine/content/Template.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "ui/dialog/AnimatorDialogActor.h"
#include "ui/dialog/Eyes.h"
#include "ui/dialog/Mouth.h"

#include <gtest/gtest.h>

#include <set>

TEST(Portrait, BlinksGlancesAndTalks)
{
    Game::Start(InProject("content"));
    const TestWorld world;
    auto& head = Instantiate(ReadTemplate(R"({ "name": "Head",
        "components": { "AnimatorDialogActor": { "eyes": "#Face", "mouth": "#Mouth" } }, "children": [
        { "name": "Face", "components": { "Eyes": {}, "BlendShapes": { "shapes": [ { "name": "squint" }, { "name": "closed" } ] } } },
        { "name": "Mouth", "components": { "Mouth": {}, "MeshRenderer": { "mesh": "content:meshes/cube" } } } ] })",
                                          "head"))
                     .GetComponent<AnimatorDialogActor>();
    const auto run = [](int frames) {
        while (frames-- > 0)
            World::RunFrame(1 / 60.0f);
    };
    Eyes& eyes = *head.eyes;
    run(60);
    // Weight 1 is "closed", the second shape in the template; swapping the two names there would
    // test the squint instead.
    EXPECT_EQ(eyes.shapes->GetWeight(1), 0) << "it doesn't blink by itself";
    head.Blink();
    run(4);
    EXPECT_EQ(eyes.shapes->GetWeight(1), 100);
    run(20);
    EXPECT_EQ(eyes.shapes->GetWeight(1), 0);

    eyes.SetLookIKPoint({1, 1, -5}); // beside it: as far as they go
    run(10);
    EXPECT_EQ(eyes.offset, (Vector2{0.3f, -0.17f}));

    // Turns the vertical offset back into a picture number: an offset of 0.375 times 8 gives
    // picture 3.
    const auto getPicture = [&] {
        return static_cast<int>(head.mouth->GetComponent<MeshRenderer>().GetMaterial().textureOffset.y * 8);
    };
    EXPECT_EQ(getPicture(), Mouth::IDLE_PHONEME);
    std::set<int> pictures;
    head.StartTalking();
    // Sixty looks, three frames apart, make three seconds of talk. The set drops repeats, so at
    // least five different pictures have to turn up.
    for (int i = 0; i < 60; ++i)
    {
        run(3);
        pictures.insert(getPicture());
    }
    EXPECT_GT(pictures.size(), 4u);
    head.StopTalking();
    run(30);
    EXPECT_EQ(getPicture(), Mouth::IDLE_PHONEME);
}
