/*
 * Fires three weapons in turn in a test level and expects an echo to play from a point 30 ahead of
 * each.
 */
#include "battle/SoundRouting.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Transform.h"
#include "soldiers/Fighter.h"
#include "support/Recruit.h"
#include "support/TestLevel.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
// True if one of the echo sources is playing within 1 of the place; a silent one standing there
// does not count.
bool IsHeardFrom(const Vector3& place)
{
    const GameObject& echoes = SoundRouting::instance->reflectionAudioSourceParent->GetGameObject();
    return std::ranges::any_of(echoes.FindAllInChildren<AudioSource>(), [&](const Ref<AudioSource>& echo) {
        return echo->IsPlaying() && Distance(echo->GetTransform().GetPosition(), place) < 1;
    });
}
} // namespace

TEST(Echo, FollowsEveryLoudShot)
{
    const TestLevel level;
    for (const char* const weapon : {"ak47", "usp", "rpg7"})
    {
        Recruit& recruit = Recruit::Add(0, {0, 0, 0}, 0, weapon);
        TestLevel::Run(2);
        recruit.fires = true;
        TestLevel::Run(0.2f);
        EXPECT_TRUE(IsHeardFrom(recruit.GetFighter().activeWeapon->GetTransform().GetPosition() +
                                Vector3::forward * 30))
            << weapon;
        // Otherwise this shooter's echoes could pass for those of the next weapon.
        recruit.fires = false;
    }
}
