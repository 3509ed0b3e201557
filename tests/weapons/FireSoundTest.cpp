/*
 * Measures the rhythm that can be heard in the looped fire sounds of automatic weapons and
 * compares it with their cooldown. The test collects the prefabs of the whole catalogue and of the
 * vehicles, and HearPause finds the time between shots in each loop by comparing the sound's
 * loudness with a shifted copy of itself.
 */
#include "support/TestLevel.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/scene/GameObject.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"
#include "weapons/WeaponManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace
{
/// Seconds from one shot to the next in a loop of steady fire: the shift at which its swells fit best.
float HearPause(const AudioClip& loop)
{
    constexpr int step = 88; // samples: 2 milliseconds
    const std::vector<std::int16_t>& samples = loop.GetSamples();
    // Each entry sums the loudness of one step; samples that don't fill a last step are dropped.
    std::vector<float> swells(samples.size() / step);
    for (std::size_t i = 0; i < swells.size(); ++i)
        for (int k = 0; k < step; ++k)
            swells[i] += std::abs(static_cast<float>(samples[i * step + k]));
    // Without the mean taken off, no product below could be negative, and the search for the first
    // negative fit would find nothing.
    const float mean =
        std::accumulate(swells.begin(), swells.end(), 0.0f) / static_cast<float>(swells.size());

    std::vector<float> fits;
    // The copy wraps round as the loop does, so a shift and its complement fit equally well and
    // half of the shifts are enough.
    for (std::size_t shift = 0; shift < swells.size() / 2; ++shift)
    {
        fits.push_back(0);
        for (std::size_t i = 0; i < swells.size(); ++i)
            fits.back() += (swells[i] - mean) * (swells[(i + shift) % swells.size()] - mean);
    }
    const auto apart =
        std::ranges::find_if(fits, [](float fit) { return fit < 0; }); // no longer the same shot
    const float best = *std::max_element(apart, fits.end());
    // Two or three pauses fit about as well as one, so the highest fit may be a multiple. The
    // first that reaches 80 percent of it is taken, and its peak is sought within the next ten
    // steps.
    const auto next = std::find_if(apart, fits.end(), [&](float fit) { return fit > 0.8f * best; });
    const auto top = std::max_element(next, std::min(next + 10, fits.end()));
    // At 44100 samples a second, a peak at shift 50 gives 50 * 88 / 44100, about 0.1 seconds.
    return static_cast<float>((top - fits.begin()) * step) / static_cast<float>(loop.GetRate());
}
} // namespace

TEST(FireSound, KeepsThePaceOfEveryAutomaticWeapon)
{
    TestLevel::StartGame();
    std::vector<Ref<GameObject>> templates;
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        templates.push_back(entry->prefab);
    for (const std::string& name : Content::List("vehicles"))
        templates.push_back(Content::Get<GameObject>("vehicles/" + name));
    int loops = 0;
    for (const Ref<GameObject>& object : templates)
        for (const Ref<Weapon>& weapon : object->FindAllInChildren<Weapon>(true))
        {
            const Ref<AudioSource> source = weapon->FindComponent<AudioSource>();
            if (!weapon->configuration.auto_ || !source || !source->clip || !source->loop)
                continue;
            ++loops;
            // A higher pitch shortens the pause. The cooldown is rounded up to whole frames: 0.11
            // seconds are 6.6 frames, hence 7, or 0.117 seconds. Taking off 0.01 keeps an exact 6
            // from becoming 7 by a rounding error.
            const float heard = HearPause(*source->clip) / source->pitch,
                        cooldown = weapon->configuration.cooldown,
                        inFrames =
                            std::ceil(cooldown * 60 - 0.01f) / 60; // no shot comes between two pictures
            EXPECT_GT(heard, cooldown * 0.94f) << object->name << ", " << weapon->GetGameObject().name;
            EXPECT_LT(heard, inFrames * 1.06f) << object->name << ", " << weapon->GetGameObject().name;
        }
    // Guards against a filter above that skips nearly everything and lets the test pass unheard.
    EXPECT_GT(loops, 15);
}
