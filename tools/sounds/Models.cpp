/*
 * Builds raw sounds in layers of noise, tones and short pulses of pressure. A layer is shaped by
 * filters and Fall, brought to its level by Fit or a gain, and mixed in by Add or a plus sign.
 * Explode and Turn share the pulse from Push, and Explode also uses Strike. The functions draw
 * random numbers as they go, so a layer added or moved changes what later layers get from the same
 * seed.
 */
#include "Models.h"

#include <array>

namespace
{
/// Gas let loose: a jump in pressure that swings below the air's own before it settles.
Signal Push(double seconds)
{
    Signal push(seconds * 12);
    for (std::size_t i = 0; i < push.samples.size(); ++i)
    {
        // Age counts in units of the given seconds. The curve starts at 1, crosses zero at age 1,
        // is lowest at age 2 with about -0.135, and has all but vanished at 12, where the signal
        // ends.
        const double age = i / sampleRate / seconds;
        push.samples[i] = (1 - age) * std::exp(-age);
    }
    return push;
}
} // namespace

Signal Explode(const Blast& blast)
{
    // Signal(push) is a copy, because Low changes the signal it is called on and push is needed
    // again below.
    const Signal push = Push(blast.push), ground = Signal(push).Low(3500);

    Signal hiss = Noise(blast.barkTime).Low(blast.hiss).Fall(0.0003, blast.barkTime * 0.7).Fit(0.7);
    // Slightly longer than its decay, as are the other layers, so that Fall has made it nearly
    // silent before it is cut off.
    Signal bark = Noise(blast.barkTime * 1.3).Band({blast.bark * 1.6, blast.bark, blast.barkTime / 4}, 1);
    Signal tone = Tone(blast.thumpTime * 1.2, blast.thump).Fall(0.003, blast.thumpTime);
    Signal chest =
        Noise(blast.thumpTime * 1.2).Low({blast.thump.from * 2, blast.thump.to * 2, blast.thump.seconds});
    Signal roll = Noise(blast.roll * 1.1).Low({blast.bark * 2, blast.bark / 2, blast.roll / 4});
    Signal snap = Noise(0.016).High(2200).Fall(0.0001, 0.015).Fit(blast.snap);

    // The dulled copy of the push follows 4.5 milliseconds after the first, like an echo from the
    // ground.
    Signal sound =
        push + After(0.0045, ground * 0.6) + hiss + bark.Fall(0.0008, blast.barkTime).Fit(1) + snap;
    sound.Add(tone.Fit(0.6) + chest.Fall(0.004, blast.thumpTime).Fit(0.6), 0.001, blast.thumpLevel);
    sound.Add(roll.Fall(0.012, blast.roll).Fit(1), 0.006, blast.rollLevel);
    const Signal action = Strike({.pitch = blast.action, .ring = 0.07, .hardness = 9000, .contact = 0.8});
    // Drive flattens peaks, so push and snap are added again after it to keep the start sharp. The
    // strike comes 35 milliseconds in and isn't bent either.
    return sound.Drive(blast.drive).Add(push, 0, 0.7).Add(snap, 0, 0.5).Add(action, 0.035, blast.actionLevel);
}

Signal Strike(const Body& body)
{
    // One ratio per note: more than eight notes make at() throw.
    static constexpr std::array<double, 8> plate = {1, 1.58, 2.24, 2.92, 3.46, 4.51, 5.62, 7.13};
    Signal sound = Noise(0.012).Low(body.hardness).Fall(0.0004, 0.009).Fit(body.contact);
    for (int i = 0; i < body.notes; ++i)
    {
        // A spread of 0 gives whole multiples of the pitch, a spread of 1 roughly the plate's
        // ratios: the second note moves from 2 to about 1.58.
        const double ratio = (i + 1) + body.spread * (plate.at(i) - (i + 1)) * Random(0.9, 1.1);
        // Higher notes die sooner: at four times the pitch the ring is about 2.6 times shorter.
        const double hertz = body.pitch * ratio * Random(0.98, 1.02), ring = body.ring / std::pow(ratio, 0.7);
        const double level = Random(0.5, 1) / (1 + hertz / body.hardness) / std::pow(ratio, 0.5);
        sound.Add(Tone(ring * 1.1, hertz).Fall(0.0006, ring), 0, level * 0.5);
    }
    return sound;
}

Signal Scrape(const Spray& spray)
{
    Signal sound =
        Noise(spray.seconds * 1.2).High(spray.low).Low(spray.high).Fall(spray.attack, spray.seconds).Fit(1);
    if (spray.grains == 0)
        return sound;
    const auto piece = [&] {
        // Even steps in the draw are even intervals in pitch: between 100 and 6400, a draw of 0.5
        // gives 800.
        const double pitch = spray.low * std::pow(spray.high / spray.low, Random(0, 1));
        return Noise(spray.grainTime * 1.5)
            .Band(pitch, 3)
            .Fall(0.0003, spray.grainTime * Random(0.5, 1.5))
            .Fit(1);
    };
    // Takes a function rather than a signal, so that grains can differ in pitch and length.
    Signal pieces = Scatter(spray.seconds, spray.grains, 1.5, piece);
    return sound * 0.25 + pieces.Fall(spray.attack, spray.seconds * 1.5);
}

Signal Turn(const Motor& motor)
{
    // Only whole turns fit a loop: 41 beats a second for 2 seconds with 4 cylinders are 20.5
    // turns, rounded to 21, which makes 84 pushes.
    const int turns = std::lround(motor.beat * motor.seconds / motor.cylinders);
    // Drawn once per cylinder, so that the same unevenness returns with every turn; the level
    // below adds a smaller one per push.
    std::vector<double> strength, late;
    for (int i = 0; i < motor.cylinders; ++i)
    {
        strength.push_back(Random(1 - motor.roughness, 1));
        late.push_back(Random(0, motor.roughness / 8) / motor.beat);
    }
    const Length length = Loop(motor.seconds);
    const Signal push = Push(motor.push);
    Signal pushes(length), breath(length);
    for (int i = 0; i < turns * motor.cylinders; ++i)
    {
        const int cylinder = i % motor.cylinders;
        // Spaced by the rounded number of pushes, not by beat, so that the gap at the seam is like
        // the others. What runs past the end wraps round in Add.
        const double at = motor.seconds * i / (turns * motor.cylinders) + late[cylinder];
        const double level = strength[cylinder] * Random(1 - motor.roughness / 3, 1);
        pushes.Add(push, at, level);
        breath.Add(Noise(motor.push * 3).Fall(motor.push / 3, motor.push * 3), at, level);
    }
    Signal sound = Signal(pushes).Low(1800).Fit(0.5) + Signal(pushes).Band(motor.pipe, 1.5).Fit(0.7) +
                   pushes.Band(motor.pipe * 2.7, 3).Fit(0.3) +
                   breath.Band(motor.breathPitch, 0.6).Fit(motor.breath);
    if (motor.whine > 0)
        for (const double ratio : {1.0, 1.5, 2.02})
            sound.Add(Tone(length, motor.whinePitch * ratio).Swell(3, 0.3, ratio), 0, motor.whine / ratio);
    // Low comes last to soften the overtones that Drive adds.
    return sound.Drive(motor.drive).Low(6000);
}

Signal Bubble(double pitch, double seconds)
{
    // The pitch rises towards 2.2 times its start but doesn't get there: after the given seconds
    // it is at about 1.65 times.
    return Tone(seconds * 1.2, {pitch, pitch * 2.2, seconds}).Fall(seconds / 8, seconds);
}
