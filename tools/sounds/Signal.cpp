/*
 * Makes noise and tones and shapes them sample by sample. The methods of Signal change it in place
 * and return it, so that calls can be chained; filters, envelopes, Drive and Fit do their work
 * through Run. Loops have no end: Add wraps round, Run goes through twice, and Tone fits in whole
 * waves. Random numbers come from a state per thread, which Seed sets.
 */
#include "Signal.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace
{
// Not 0, because the shifts in Random would never leave it.
thread_local std::uint32_t dice = 1;
}

void Seed(std::string_view name)
{
    // An FNV-1a hash of the name, so that one name always starts the same row of random numbers,
    // on this thread only.
    dice = 2166136261;
    for (const char letter : name)
        dice = (dice ^ static_cast<unsigned char>(letter)) * 16777619;
}

double Random(double from, double to)
{
    dice ^= dice << 13;
    dice ^= dice >> 17;
    dice ^= dice << 5;
    // The fraction stays below 1, as dice is at most one less than the divisor.
    return from + (to - from) * (dice / 4294967296.0);
}

double Glide::At(double time) const
{
    // Moves evenly in pitch, not in hertz: from 800 to 200, it is at about 333 after the given
    // seconds. A steady pitch doesn't use seconds at all.
    return from == to ? to : to * std::pow(from / to, std::exp(-time / seconds));
}

void Filter::Step(double input, double hertz, double sharpness)
{
    // The cap keeps the tangent from growing without bound near half the sample rate.
    const double g = std::tan(tau / 2 * std::min(hertz, 20000.0) / sampleRate), damping = 1 / sharpness;
    const double rest = input - second;
    const double gain = 1 / (1 + g * (g + damping));
    const double middle = gain * (first + g * rest);
    low = second + g * middle;
    band = damping * middle;
    // By this line low, band and high add up to the input; Loudness relies on it when it weighs
    // the three.
    high = input - band - low;
    // The filter's memory, renewed last because the lines above need the old values.
    first = 2 * middle - first;
    second = 2 * low - second;
}

Signal::Signal(Length length) : samples(std::lround(length.seconds * sampleRate)), loops(length.loops) {}

template <class Step>
Signal& Signal::Run(Step step)
{
    // A loop goes through twice, so that its start already carries the memory of its end.
    for (int round = loops ? 0 : 1; round < 2; ++round)
        for (std::size_t i = 0; i < samples.size(); ++i)
        {
            // The first round of a loop only warms up the step's memory; its results are dropped,
            // so that the second still reads the untouched samples.
            const double result = step(samples[i], i / sampleRate);
            if (round == 1)
                samples[i] = result;
        }
    return *this;
}

Signal& Signal::Pass(double Filter::*part, Glide hertz, double sharpness)
{
    // The lambda owns its filter, which starts empty with each Pass and remembers from sample to
    // sample.
    return Run([=, filter = Filter()](double input, double time) mutable {
        filter.Step(input, hertz.At(time), sharpness);
        return filter.*part;
    });
}

Signal& Signal::Fall(double attack, double decay)
{
    return Run([=](double input, double time) {
        // Rises in a straight line, then falls to a thousandth, 60 decibels down, when decay
        // seconds have passed after the attack. An attack of 0 goes straight to the fall.
        return time < attack ? input * time / attack : input * std::exp(-6.9 * (time - attack) / decay);
    });
}

Signal& Signal::Hold(double attack, double release)
{
    return Run([=, end = Seconds()](double input, double time) {
        return input * std::min({1.0, time / attack, (end - time) / release});
    });
}

Signal& Signal::Swell(int times, double depth, double phase)
{
    // A whole number of swells fits the signal, so a loop closes smoothly. The factor moves
    // between 1 - depth and 1.
    const double speed = tau * times / Seconds();
    return Run([=](double input, double time) {
        return input * (1 - depth / 2 + depth / 2 * std::sin(speed * time + tau * phase));
    });
}

Signal& Signal::Drive(double amount)
{
    // The division keeps an input of 1 at 1 while quieter parts rise: with an amount of 3, 0.5
    // becomes about 0.91. The amount must not be 0.
    return Run([=](double input, double) { return std::tanh(input * amount) / std::tanh(amount); });
}

Signal& Signal::Space(double seconds, double wet, double brightness, double delay, double density)
{
    // Evens out the energy: echoes fade as exp(-13.8 t / seconds) in power, and random gains from
    // -1 to 1 have a mean square of 1/3. More density or time therefore makes the echoes finer or
    // longer, not louder.
    const double level = wet * std::sqrt(13.8 * 3 / (density * seconds)), end = delay + seconds;
    // Other sounds grow to hold the last echo; in a loop the echoes wrap round.
    Signal echoes({Seconds() + (loops ? 0 : end), loops});
    // The gaps average 1 / density. The echoes gather in a signal of their own, so that none of
    // them is echoed again.
    for (double at = delay; at < end; at += Random(0, 2) / density)
        echoes.Add(*this, at, level * std::exp(-6.9 * (at - delay) / seconds) * Random(-1, 1));
    const bool brief = Seconds() < seconds; // then the later echoes can be heard to have lost their treble
    return Add(echoes.Low(brief ? Glide(brightness, brightness / 6, seconds / 2) : Glide(brightness / 2)));
}

Signal& Signal::Add(const Signal& other, double at, double gain)
{
    // A sound that doesn't loop grows to fit the other. A loop of 10 seconds keeps its length: 2
    // seconds added at 9.5 end at 1.5.
    std::size_t place = std::lround(at * sampleRate);
    if (!loops)
        samples.resize(std::max(samples.size(), place + other.samples.size()));
    place %= samples.size();
    for (const double sample : other.samples)
    {
        samples[place] += sample * gain;
        if (++place == samples.size())
            place = 0;
    }
    return *this;
}

Signal& Signal::Fit(double peak)
{
    // Not 0, so that silence stays silence instead of being divided by nothing.
    double highest = 1e-9;
    for (const double sample : samples)
        highest = std::max(highest, std::abs(sample));
    return Run([=](double input, double) { return input * peak / highest; });
}

Signal operator+(Signal left, const Signal& right)
{
    // Left is a copy, so neither operand changes. If it loops, so does the sum, at left's length.
    return left.Add(right);
}

Signal operator*(Signal signal, double gain)
{
    for (double& sample : signal.samples)
        sample *= gain;
    return signal;
}

Signal After(double seconds, const Signal& signal)
{
    // Adding to an empty signal fills the time before the start with zeros.
    return Signal(0).Add(signal, seconds);
}

Signal Noise(Length length)
{
    Signal result(length);
    for (double& sample : result.samples)
        sample = Random(-1, 1);
    return result;
}

Signal Tone(Length length, Glide hertz, int overtones, double slope)
{
    // 100.3 hertz over 2 seconds are 200.6 waves, rounded to 201, which gives 100.5 hertz. A loop
    // thus also loses its glide and stays at the final pitch.
    if (length.loops)
        hertz = std::round(hertz.to * length.seconds) / length.seconds; // whole waves only
    Signal result(length);
    double phase = 0;
    for (std::size_t i = 0; i < result.samples.size(); ++i)
    {
        const double pitch = hertz.At(i / sampleRate);
        // Summed step by step, so that a gliding pitch bends the wave without a jump.
        phase += tau * pitch / sampleRate;
        // Overtones stop short of 16000 hertz: a pitch of 5000 gets three at most, itself
        // included.
        for (int n = 1; n <= overtones && n * pitch < 16000; ++n)
            result.samples[i] += std::sin(n * phase) / std::pow(n, slope);
    }
    return result;
}
