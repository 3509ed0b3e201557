/*
 * Plays sounds through a loopback whose output the tests can read, or with no sound card at all,
 * and checks both what sources report and what reaches the ears. Time moves in fixed frames: each
 * one first updates the world and then renders as much sound, so results don't hang on a real
 * clock. The mixer is content shared by all tests, hence each test puts its snapshot and
 * parameters back at the end. Loudness is compared as a mean over many samples, clicks and
 * clipping sample by sample.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Sounds.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>

namespace
{
class AudioTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { Engine::Start(InProject("content")); }
    // Without a listener nothing at all is heard, so each test starts with one at the origin.
    void SetUp() override { GameObject::Create("Ears").AddComponent<AudioListener>(); }
    void TearDown() override
    {
        World::Clear();
        Voices::Close();
        // With a time of 0 the snapshot holds at once, and nothing of a fade is left for the next
        // test.
        mixer.GetSnapshot("default").TransitionTo(0);
        mixer.SetFloat("pitch", 1);
        mixer.SetFloat("volume", 0);
    }

    static AudioClip& Clip(const std::string& name)
    {
        // A cast to a reference throws if the content is something other than a clip, instead of
        // giving a null to trip over later.
        return dynamic_cast<AudioClip&>(*Content::Find("sounds/" + name));
    }
    // The source goes through the mixer's "world" group, so the mixer's parameters and snapshots
    // act on it.
    AudioSource& Add(const std::string& clip, float x = 0)
    {
        AudioSource& source =
            Instantiate(
                ReadTemplate(R"({"name":"Source","components":{"AudioSource":{"clip":"content:sounds/)" +
                                 clip + R"(","output":"content:mixers/world/world"}}})",
                             "test"))
                .GetComponent<AudioSource>();
        source.GetTransform().SetPosition({x, 0, 0});
        return source;
    }

    /// What both ears hear, as the root of the mean square.
    std::pair<float, float> Run(float seconds)
    {
        double left = 0, right = 0;
        int count = 0;
        // The millisecond taken off absorbs rounding in the sum: 0.1 s has to give two frames and
        // not a third one. The time asked for must be longer than that, or the mean would divide
        // by zero.
        for (float passed = 0; passed < seconds - 0.001f; passed += 0.05f)
        {
            World::RunFrame(0.05f);
            // Without a card two zeros take the place of the sound, so the mean is still defined
            // and comes out silent.
            const std::vector<float> heard = Voices::IsOpen() ? Voices::Render(0.05f) : std::vector<float>(2);
            // Samples alternate between left and right, so each step takes two and counts them
            // once.
            for (std::size_t i = 0; i < heard.size(); i += 2, ++count)
            {
                left += heard[i] * heard[i];
                right += heard[i + 1] * heard[i + 1];
            }
        }
        return {std::sqrt(left / count), std::sqrt(right / count)};
    }

    AudioMixer& mixer = dynamic_cast<AudioMixer&>(*Content::Find("mixers/world"));
};
} // namespace

TEST_F(AudioTest, SourcesKeepTheSameStateWithAndWithoutASoundCard)
{
    struct Case
    {
        const char* what;
        std::function<void(AudioSource&)> act;
        float seconds;
        // Whether IsPlaying must still be true once the seconds are over.
        bool plays;
    };
    // At double pitch 1.1 s shrink to 0.55, so 0.7 s are past the end. A delay of 1 s moves the
    // end to 2.1 s, so at 2 s it still plays. The one started over itself at 0.5 s lasts until 1.6
    // s; at 1.4 s the first has ended but the second keeps the source playing, and the empty clip
    // adds nothing. A paused source counts as playing however long it waits.
    const std::vector<Case> cases = {
        {"a clip of 1.1 s", [](AudioSource& s) { s.Play(); }, 1, true},
        {"to its end", [](AudioSource& s) { s.Play(); }, 1.2f, false},
        {"looped", [](AudioSource& s) { s.loop = true, s.Play(); }, 3, true},
        {"twice as high", [](AudioSource& s) { s.pitch = 2, s.Play(); }, 0.7f, false},
        {"delayed", [](AudioSource& s) { s.PlayDelayed(1); }, 2, true},
        {"once over itself",
         [&](AudioSource& s) { s.Play(), Run(0.5f), s.PlayOneShot(s.clip), s.PlayOneShot({}); }, 0.9f, true},
        {"stopped", [](AudioSource& s) { s.loop = true, s.Play(), s.Stop(); }, 0.1f, false},
        {"paused", [](AudioSource& s) { s.Play(), s.Pause(); }, 5, true},
        {"paused with its mixer", [&](AudioSource& s) { s.Play(), mixer.SetFloat("pitch", 0); }, 5, true},
        {"switched off", [](AudioSource& s) { s.Play(), s.SetEnabled(false); }, 0.1f, false},
        {"played by being switched on",
         [](AudioSource& s) { s.playOnAwake = true, s.SetEnabled(false), s.SetEnabled(true); }, 0.1f, true},
        {"without a clip", [](AudioSource& s) { s.clip = {}, s.Play(); }, 0.1f, false},
    };
    // The same table runs twice, because game logic that asks IsPlaying must get the same answer
    // on a machine without sound.
    for (const bool hasCard : {false, true})
    {
        hasCard ? Voices::OpenLoopback() : Voices::Close();
        for (const Case& row : cases)
        {
            AudioSource& source = Add("shot-launcher");
            row.act(source);
            Run(row.seconds);
            EXPECT_EQ(source.IsPlaying(), row.plays) << row.what << (hasCard ? " with a card" : " without");
            // One row stops the mixer with a pitch of 0, which would also hold up the sources of
            // the rows after it.
            mixer.SetFloat("pitch", 1);
            DestroyNow(source.GetGameObject());
        }
    }
}

TEST_F(AudioTest, EarsHearWhereAndHowLoud)
{
    Voices::OpenLoopback();
    struct Case
    {
        const char* what;
        std::function<void(AudioSource&)> change;
        float left, right; // as shares of the same sound right at the ears
    };
    // The distances count against the range of 0 to 100 set below, so 50 is the middle and 101 is
    // just outside. The turned listener faces along x, which puts a source on the z axis to the
    // left. A volume of -20 dB is a factor of 10 to the power of -1, hence 0.1.
    const std::vector<Case> cases = {
        {"at the ears", [](AudioSource&) {}, 1, 1},
        {"half as loud", [](AudioSource& s) { s.volume = 0.5f; }, 0.5f, 0.5f},
        {"half way to silence, on the right",
         [](AudioSource& s) {
             s.GetTransform().SetPosition({50, 0, 0});
         },
         0, 0.84f}, // one ear gets more than half of what both had
        {"behind, turned",
         [](AudioSource& s) {
             s.GetTransform().SetPosition({0, 0, 50});
             AudioListener::Find()->GetTransform().SetRotation(Quaternion::Euler({0, 90, 0}));
         },
         0.84f, 0},
        {"too far",
         [](AudioSource& s) {
             s.GetTransform().SetPosition({101, 0, 0});
         },
         0, 0},
        {"far, but not spatial",
         [](AudioSource& s) {
             s.GetTransform().SetPosition({999, 0, 0}), s.spatialBlend = 0;
         },
         1, 1},
        {"turned down", [&](AudioSource&) { mixer.SetFloat("volume", -20); }, 0.1f, 0.1f},
        {"through a closed door", [&](AudioSource&) { mixer.GetSnapshot("deaf").TransitionTo(0); }, 0.05f,
         0.05f},
    };
    float left = 0;
    for (const Case& row : cases)
    {
        AudioSource& source = Add("engine-car");
        // The range is set before the row's change, so that a row could still replace it.
        source.minDistance = 0;
        source.maxDistance = 100;
        source.loop = true;
        row.change(source);
        source.Play();
        // The first moments are thrown away, so that neither the start nor the row before colours
        // the measurement.
        Run(0.2f);
        const auto heard = Run(2);
        // The first row, right at the ears, sets the measure for both ears in all the others, so
        // it has to stay first.
        left = left == 0 ? heard.first : left;
        EXPECT_NEAR(heard.first / left, row.left, 0.06f) << row.what;
        EXPECT_NEAR(heard.second / left, row.right, 0.06f) << row.what;
        DestroyNow(source.GetGameObject());
        // The rows change the listener and the mixer too, not only their own source, so these are
        // put back before the next one.
        AudioListener::Find()->GetTransform().SetRotation({});
        mixer.SetFloat("volume", 0);
        mixer.GetSnapshot("default").TransitionTo(0);
    }
    DestroyNow(AudioListener::Find()->GetGameObject());
    Run(0.1f); // the limiter lets out what it has held back
    Add("engine-car").Play();
    // Compared exactly: without a listener the output has to be true zeros and not merely quiet.
    EXPECT_EQ(Run(0.5f), std::pair(0.0f, 0.0f)) << "nobody is there yet";
}

TEST_F(AudioTest, SnapshotsBlendAndParametersStay)
{
    const AudioMixerGroup& world = mixer.GetGroup("world");
    // The answer tells whether the mixer has such a parameter. The -6 set here is added to
    // whatever level the snapshots give.
    EXPECT_TRUE(mixer.SetFloat("volume", -6));
    EXPECT_FALSE(mixer.SetFloat("no such thing", 1));
    mixer.GetSnapshot("deaf").TransitionTo(1);
    Run(0.5f);
    EXPECT_NEAR(world.GetMix().level, -6 - 11, 0.1f); // half way to -22
    mixer.GetSnapshot("default").TransitionTo(0.5f);  // from there
    // Half of the 0.5 s: the blend had reached -11 when it was turned round, so it is now half way
    // from there to 0, at -5.5.
    Run(0.25f);
    EXPECT_NEAR(world.GetMix().level, -6 - 5.5f, 0.1f);
    Run(1);
    // The snapshot's share is gone, while the parameter has outlived both transitions.
    EXPECT_NEAR(world.GetMix().level, -6, 0.01f);
}

TEST_F(AudioTest, TheMostImportantSoundsGetTheVoices)
{
    Voices::OpenLoopback();
    std::vector<Ref<AudioSource>> crowd;
    for (int i = 0; i < 200; ++i)
    {
        // Each one stands a metre further off than the last, so of equal sources the first are the
        // loudest.
        crowd.push_back(Add("engine-car", static_cast<float>(i)));
        crowd.back()->loop = true;
        crowd.back()->Play();
    }
    AudioSource& alarm = Add("vehicle-alarm", 400);
    alarm.loop = true;
    // The alarm is farther away than the whole crowd, so only its priority can win it a voice.
    alarm.priority = 0;
    alarm.Play();
    // Voices are handed out while frames run, so it lets two pass before counting those that are
    // not virtual.
    const auto countHeard = [&] {
        Run(0.1f);
        return std::ranges::count_if(crowd, [](const auto& source) { return !source->IsVirtual(); });
    };
    // The alarm takes one voice and the crowd gets all the others, the nearest first.
    EXPECT_EQ(countHeard(), Voices::count - 1);
    EXPECT_FALSE(alarm.IsVirtual());
    EXPECT_FALSE(crowd[0]->IsVirtual());
    EXPECT_TRUE(crowd[199]->IsVirtual());

    for (int i = 0; i < 190; ++i)
        crowd[i]->Stop();
    // Ten of the crowd are left and now find a voice each. The 190 stopped ones are not virtual
    // either, which makes the full 200.
    EXPECT_EQ(countHeard(), 200); // the stopped ones wait for nothing
    EXPECT_TRUE(crowd[199]->IsPlaying());
}

TEST_F(AudioTest, ManyExplosionsAtOnceDontClip)
{
    Voices::OpenLoopback();
    // The same clip, started 30 times in one frame at one place, adds up in step, which is the
    // worst case for the limiter.
    for (int i = 0; i < 30; ++i)
        Add("explosion-large").Play();
    float loudest = 0;
    for (int frame = 0; frame < 60; ++frame)
    {
        World::RunFrame(1 / 60.0f);
        for (const float sample : Voices::Render(1 / 60.0f))
            loudest = std::max(loudest, std::abs(sample));
    }
    // The lower bound keeps a limiter that simply mutes from passing; the upper one is full scale
    // with a little room for rounding.
    EXPECT_GT(loudest, 0.5f);
    EXPECT_LT(loudest, 1.001f);
}

TEST_F(AudioTest, LongLoopsStreamWithoutGapsOrClicks)
{
    Voices::OpenLoopback();
    AudioSource& source = Add("music-menu");
    // Stops the test here otherwise, since a clip held in memory would prove nothing about
    // streaming.
    ASSERT_TRUE(source.clip->IsStreamed());
    source.loop = true;
    // The pitch has to stay as it is, because the steps between samples are compared with those in
    // the clip.
    source.dopplerLevel = 0;
    source.Play();
    Run(0.1f);
    // Two seconds before the end, so that the 4 s played below cross the seam of the loop in the
    // middle.
    source.SetTime(source.clip->GetLength() - 2);

    // Reads the whole clip to find the largest step its own sound makes. A larger one in the
    // output can only be a click.
    const std::vector<std::int16_t> whole = source.clip->Read(0, static_cast<int>(source.clip->GetFrames()));
    int steepest = 0;
    for (std::size_t i = 1; i < whole.size(); ++i)
        steepest = std::max(steepest, std::abs(whole[i] - whole[i - 1]));
    float last = 0;
    for (int frame = 0; frame < 80; ++frame)
    {
        World::RunFrame(0.05f);
        float loudest = 0;
        for (const float sample : Voices::Render(0.05f))
        {
            loudest = std::max(loudest, std::abs(sample));
            // The clip's samples are 16-bit integers and the output is in fractions of full scale,
            // hence the division by 32768.
            EXPECT_LE(std::abs(sample - last), static_cast<float>(steepest) / 32768 + 0.01f) << frame;
            last = sample;
        }
        // A stretch of 0.05 s without sound would be a gap in the stream.
        EXPECT_GT(loudest, 0.01f) << frame;
    }
    // 80 frames of 0.05 s are 4 s: two up to the end and two from the beginning.
    EXPECT_NEAR(source.GetTime(), 2, 0.1f);
}

TEST_F(AudioTest, SetsNeverRepeatASound)
{
    AudioClip& set = Clip("step-grass");
    ASSERT_EQ(set.variants.size(), 3u);
    const AudioClip* last = nullptr;
    for (int i = 0; i < 50; ++i)
    {
        const AudioClip* const next = &set.Choose();
        // With three variants a blind choice would repeat itself one time in three, so 50 in a row
        // without a repeat don't come about by luck.
        EXPECT_NE(next, last);
        last = next;
    }
}

TEST_F(AudioTest, ScriptsSeeTheSound)
{
    AudioSource& source = Add("vehicle-alarm");
    source.Play();
    Run(0.35f); // it sounds with 880 Hz
    float samples[64], bands[64];
    source.GetOutputData(samples);
    source.GetSpectrumData(bands);
    EXPECT_GT(*std::ranges::max_element(samples), 0.01f);
    // The 64 bands share 22050 Hz, about 344 Hz each. 880 Hz divided by that gives band 2 in whole
    // numbers, and the loudest may be one off.
    EXPECT_NEAR(std::ranges::max_element(bands) - bands, 880 / (22050 / 64), 1);
}

TEST_F(AudioTest, FaultyFilesSayWhatIsWrong)
{
    const std::string file = testing::TempDir() + "broken.ogg";
    // The file starts like a real Ogg file, so the reader has to find the fault further in. The
    // stream is a temporary and closes at the end of this line, so the text is on disk before it
    // is loaded.
    std::ofstream(file) << "OggS and nothing else";
    EXPECT_THROW(AudioClip::Load(file), ContentError);

    struct Case
    {
        const char* json;
        const char* reason;
    };
    // Each text has one fault, and its message must contain the given words. The first does list
    // b, but only after a, which leads into it, and is refused all the same.
    for (const Case& row : {
             Case{R"({"groups":{"a":{"into":"b"},"b":{}},"snapshots":{"x":{}}})", "the mixer has no b"},
             Case{R"({"groups":{"a":{"lvel":1}},"snapshots":{"x":{}}})", "lvel"},
             Case{R"({"groups":{"a":{}},"parameters":{"p":["a","loudness"]},"snapshots":{"x":{}}})", "p"},
             Case{R"({"groups":{"a":{}}})", "needs a snapshot"},
         })
        try
        {
            AudioMixer::Load(row.json, "test.json", "mixers/test");
            // Reached only if the loader threw nothing, which would otherwise pass unnoticed.
            ADD_FAILURE() << row.json;
        }
        catch (const ContentError& error)
        {
            EXPECT_NE(std::string(error.what()).find(row.reason), std::string::npos) << error.what();
        }
}
