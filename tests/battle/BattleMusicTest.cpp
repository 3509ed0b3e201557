/*
 * Measures in decibels what a player would hear, to compare music, steps and shots. Sound is
 * rendered into memory in step with the game's frames, so the fixture opens the loopback before a
 * level exists and closes it afterwards. HearOnly leaves one of two mixers audible, then Hear
 * advances the game and returns the loudest and quietest moment.
 */
#include "support/TestLevel.h"

#include "battle/BattleMusic.h"
#include "battle/CurrentBattle.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Voices.h"
#include "engine/content/Content.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "soldiers/Fighter.h"
#include "soldiers/body/FootstepAudio.h"
#include "ui/options/Options.h"
#include "weapons/Weapon.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace
{
class BattleMusicTest : public testing::Test
{
protected:
    void SetUp() override { Voices::OpenLoopback(); }
    void TearDown() override
    {
        Voices::Close();
        // The mixers belong to the shared Content, so a muted one would stay silent for later
        // tests.
        for (const char* const mixer : {"mixers/world", "mixers/music"})
            Content::Get<AudioMixer>(mixer).SetFloat("volume", 0);
    }

    /// Only sounds or only music, as loud as a new player hears them.
    static void HearOnly(const std::string& mixer)
    {
        // Applied first, so that the player's volume can't overwrite the muting that follows.
        Options::instance->RealtimeApply();
        const std::string other = mixer == "music" ? "world" : "music";
        Content::Get<AudioMixer>("mixers/" + other).SetFloat("volume", -90);
    }

    struct Range
    {
        // Start values lie at the wrong ends, so the first window replaces both.
        float loudest = -200, quietest = 0; // eighth of a second, in decibels
    };
    static Range Hear(float seconds)
    {
        constexpr float window = 0.125f;
        Range range;
        for (float passed = 0; passed < seconds; passed += window)
        {
            float power = 0;
            int count = 0;
            // Eight frames of 1/64 s fill one window. The small margin keeps rounding from adding
            // a ninth.
            for (float part = 0; part < window - 0.001f; part += 1 / 64.0f)
            {
                World::RunFrame(1 / 64.0f);
                for (const float sample : Voices::Render(1 / 64.0f))
                    power += sample * sample, ++count;
            }
            // The tiny addend avoids the logarithm of zero: full silence gives -200.
            const float level = 10 * std::log10(power / static_cast<float>(count) + 1e-20f);
            range = {std::max(range.loudest, level), std::min(range.quietest, level)};
        }
        return range;
    }
};

TEST_F(BattleMusicTest, LeavesRoomForStepsAndShots)
{
    TestLevel level;
    const Vector3 ears = CurrentBattle::GetPlayerCameraPosition(), near = ears + Vector3(10, 0, 0);
    Weapon& rifle = *TestLevel::Arm(TestLevel::AddSoldier(0, near), "ak47");

    HearOnly("world");
    Hear(1);
    FootstepAudio::Play(near, FootstepType::Terrain, false, true, {});
    const float step = Hear(0.5f).loudest;
    rifle.Fire(Vector3::up, false);
    const float shot = Hear(0.25f).loudest;
    rifle.StopFire();
    Hear(10); // the music calms down again

    HearOnly("music");
    const Range calm = Hear(20);
    BattleMusic::HearShot(near);
    // Skips the change, so that the tense range holds none of the calm music.
    Hear(2);
    const Range tense = Hear(4);
    for (const Range& music : {calm, tense})
    {
        // The music has to stay at about half the amplitude of a step and a quarter of that of a
        // shot.
        EXPECT_LT(music.loudest, step - 6);
        EXPECT_LT(music.loudest, shot - 12);
        EXPECT_GT(music.quietest, -75) << "there is always some";
    }
}

TEST_F(BattleMusicTest, EverySoundFollowsThePlayersVolume)
{
    TestLevel level;
    // Has no mixer assigned, yet must still obey the slider for sound effects.
    AudioSource& source = GameObject::Create("Without a mixer").AddComponent<AudioSource>();
    source.spatialBlend = 0;
    for (const float volume : {1.0f, 0.0f})
    {
        Options::SetSlider(OptionSlider::SfxVolume, volume);
        HearOnly("world");
        source.PlayOneShot(Content::Get<AudioClip>("sounds/victory"));
        Hear(0.125f); // what played before still fades
        EXPECT_EQ(Hear(0.5f).loudest > -60, volume > 0);
    }
    Options::SetSlider(OptionSlider::SfxVolume, 1);
}
} // namespace
