/*
 * Fires at a thing, the ground or the sea and checks which hit sounds start within a third of a
 * second. Each row builds its own level, so no sound or object carries over to the next. What is
 * heard is found by comparing the clips now playing with the variants of each named sound.
 */
#include "support/PlayedLevel.h"
#include "support/TestWorld.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/Sounds.h"
#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "level/WaterLevel.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
bool IsPlaying(const std::string& sound)
{
    const auto& variants = Content::Get<AudioClip>("sounds/" + sound).variants;
    return std::ranges::any_of(Sounds::GetAll(), [&](const Sound& playing) {
        return std::ranges::find(variants, playing.clip) != variants.end();
    });
}
} // namespace

TEST(Surface, IsHeardWhenBulletsHitItNearby)
{
    struct Case
    {
        const char* thing; // none: the ground, ahead of him
        float metres;
        float sea; // its height
        std::vector<std::string> heard;
    };
    for (const Case& row :
         {Case{"scenery/crate", 8, -5, {"hit-wood"}}, Case{"scenery/containerA", 8, -5, {"hit-metal"}},
          Case{"scenery/wall", 8, -5, {"hit-ground"}}, Case{"scenery/crate", 70, -5, {}},
          Case{nullptr, 5, -5, {"hit-ground"}}, Case{nullptr, 5, 0.4f, {"hit-water"}}})
    {
        PlayedLevel level;
        TestWorld::Add<WaterLevel>("Sea", {0, row.sea, 0});
        // Stretched to nine times its width and height, the thing can't be missed by a level shot.
        if (row.thing)
            Instantiate(Content::Get<GameObject>(row.thing), {.position = Vector3{0, 0, row.metres}})
                .GetTransform()
                .SetLocalScale({9, 9, 1});
        TestLevel::Run(1);

        Weapon& weapon = *level.soldier->activeWeapon;
        // Without spread the shot goes exactly where the next line aims: level at a thing, or down
        // by 1.5 for every 5 metres ahead when the ground or the sea is meant.
        weapon.configuration.spread = 0;
        weapon.Fire(Normalize(Vector3{0, row.thing ? 0 : -1.5f, row.metres}), false);
        weapon.StopFire();
        std::vector<std::string> heard;
        for (int frame = 0; frame < 20; ++frame)
        {
            TestLevel::Run(1 / 60.0f);
            // A sound may play through several frames, so it is noted only once, in order of its
            // first appearance. An empty list means that none was heard.
            for (const char* sound : {"hit-wood", "hit-metal", "hit-ground", "hit-water"})
                if (IsPlaying(sound) && std::ranges::find(heard, sound) == heard.end())
                    heard.push_back(sound);
        }
        EXPECT_EQ(heard, row.heard) << (row.thing ? row.thing : "ground") << " at " << row.metres << " m";
    }
}
