/*
 * Makes sounds from recipes and writes them as Ogg files, each on a thread of its own. Produce
 * seeds the random numbers, lets the recipe make a raw signal, has Finish trim it and bring it to
 * the wanted loudness, and writes it. The seed comes from the name alone and the random state
 * belongs to the thread, so neither the order of the work nor --only changes a sound.
 */
#include "support/Project.h"

#include "sounds/Ogg.h"
#include "sounds/Sounds.h"
#include "sounds/Tunes.h"

#include "engine/platform/CommandLine.h"

#include <future>
#include <stdexcept>
#include <string>

namespace
{
/// Loudness as the ear weighs it, in decibels: the loudest 0.4 seconds of a sound, the whole of a loop.
double Loudness(const Signal& signal)
{
    // A sound shorter than the window is still divided by all of it: 0.1 seconds of steady noise
    // count as a quarter of its power, 6 decibels less.
    const std::size_t window = signal.loops ? signal.samples.size() : std::lround(0.4 * sampleRate);
    std::vector<double> power;
    Filter head, rumble;
    // Above zero, so that the logarithm of silence stays finite.
    double sum = 0, loudest = 1e-12;
    for (const double sample : signal.samples)
    {
        head.Step(sample, 1682, 0.707); // the head lifts treble by 4 decibels
        // 1.585 is those 4 decibels as a factor, and 1.259 is half of them, for the band in
        // between.
        rumble.Step(head.low + 1.259 * head.band + 1.585 * head.high, 38, 0.5);
        power.push_back(rumble.high * rumble.high);
        sum += power.back();
        // Keeps a running sum: with a window of 3 and four values, end()[-4] is the first, and the
        // last three remain.
        if (power.size() > window)
            sum -= power.end()[-1 - static_cast<long>(window)];
        loudest = std::max(loudest, sum / window);
    }
    return 10 * std::log10(loudest) - 0.69;
}

/// Cuts off what can't be heard and brings the sound to its class's loudness; peaks bend, they never clip.
Signal Finish(Signal signal, double loudness)
{
    constexpr double ceiling = 0.78, knee = 0.45;
    // With the peak at 1, the 0.001 below means a thousandth of the peak.
    signal.High(25).Fit(1);
    // A loop keeps its length and gets no fades, since either would spoil its seam. At least one
    // sample stays of other sounds.
    if (!signal.loops)
    {
        std::size_t end = signal.samples.size();
        while (end > 1 && std::abs(signal.samples[end - 1]) < 0.001)
            --end;
        signal.samples.resize(end);
        signal.Hold(0.00005, std::min(0.03, signal.Seconds() / 4));
    }
    // Bending the peaks takes away loudness, so it is measured again and made up for in each
    // round. A signal 6 decibels too quiet gets a gain of about 2.
    for (int round = 0; round < 12; ++round)
    {
        const double gain = std::pow(10, (loudness - Loudness(signal)) / 20);
        for (double& sample : signal.samples)
        {
            // Sizes up to the knee stay as they are; 0.78 makes over 1 and comes out at about
            // 0.70.
            const double size = std::abs(sample * gain), over = (size - knee) / (ceiling - knee);
            sample = std::copysign(over > 0 ? knee + (ceiling - knee) * std::tanh(over) : size, sample);
        }
    }
    double offset = 0; // of a lopsided wave; taken out under a hump that is still at both ends
    for (const double sample : signal.samples)
        offset += sample / signal.samples.size();
    // The hump is 0 at the ends, 2 in the middle and 1 on average, so it removes the whole offset
    // without a step at either end.
    for (std::size_t i = 0; i < signal.samples.size(); ++i)
        signal.samples[i] -= offset * (signal.loops ? 1 : 1 - std::cos(tau * i / signal.samples.size()));
    return signal;
}

void Produce(const Recipe& sound, const std::filesystem::path& folder, const std::string& name)
{
    // Must come before make and on the same thread, because the random state is kept per thread.
    Seed(name);
    const Signal signal = Finish(sound.make(), sound.loudness);
    // Finish can't reach a loudness for which the peaks would have to pass the ceiling. The
    // exception reaches ProduceAll through the future.
    if (std::abs(Loudness(signal) - sound.loudness) > 0.5)
        throw std::runtime_error(name + " can't be made that loud");
    WriteOgg(folder / (name + ".ogg"), signal);
}

void ProduceAll(const std::filesystem::path& folder, const std::string& wanted)
{
    std::filesystem::create_directories(folder);
    std::vector<Recipe> recipes = Tunes(); // they take longest
    recipes.insert(recipes.end(), Sounds().begin(), Sounds().end());
    std::vector<std::future<void>> work;
    for (const Recipe& sound : recipes)
        for (int variant = 1; variant <= sound.variants; ++variant)
        {
            // Three variants end in -1, -2 and -3; a single one has no number.
            const std::string name = sound.name + (sound.variants > 1 ? "-" + std::to_string(variant) : "");
            // An empty beginning fits every name. The threads hold references into recipes, which
            // must not change from here on. If a get throws, the futures in work still wait for
            // their threads before recipes is destroyed.
            if (name.starts_with(wanted))
                work.push_back(std::async(std::launch::async, Produce, std::cref(sound), folder, name));
        }
    if (work.empty())
        throw CommandLine::Refusal("there is no sound whose name begins with " + wanted);
    for (std::future<void>& sound : work)
        sound.get();
}
} // namespace

int main(int count, char** arguments)
{
    std::string folder = InProject("content/sounds"), wanted;
    CommandLine line(
        "Makes every sound of the game from its recipe. The same compiler gives the same files.");
    line.Add("--out", folder, "a folder", "where the sounds go");
    line.Add("--only", wanted, "the beginning of names", "leaves out all others");
    return line.Run(count, arguments, [&] { ProduceAll(folder, wanted); });
}
