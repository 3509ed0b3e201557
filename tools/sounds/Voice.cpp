/*
 * Builds speech from a table that gives each letter its resonances, levels and length. For each
 * word one Mouth slides between these settings while it turns a sawtooth and noise into samples.
 * Say feeds it the word letter by letter and adds the stress; Transmit takes a finished voice and
 * wraps it in the noise and clicks of a radio.
 */
#include "Voice.h"

#include <algorithm>
#include <cctype>

namespace
{
struct Letter
{
    char name;
    double formants[3];         // hertz
    double voice, breath, hiss; // levels, and the pitch of the breath in hertz
    double seconds;
};

// The space has to stay last, as Find falls back on it. Unvoiced letters need formants too: the
// mouth slides towards them while the vowel before is still fading.
constexpr Letter letters[] = {
    {'a', {730, 1090, 2440}, 1.0, 0.02, 2500, 0.13}, {'e', {530, 1840, 2480}, 0.9, 0.02, 2500, 0.11},
    {'i', {290, 2250, 2950}, 0.8, 0.02, 2500, 0.10}, {'o', {520, 880, 2410}, 1.0, 0.02, 2500, 0.13},
    {'u', {320, 900, 2240}, 0.8, 0.02, 2500, 0.11},  {'m', {250, 1000, 2200}, 0.4, 0.0, 2500, 0.06},
    {'n', {260, 1600, 2500}, 0.4, 0.0, 2500, 0.05},  {'r', {400, 1150, 1600}, 0.6, 0.0, 2500, 0.05},
    {'l', {380, 1100, 2600}, 0.6, 0.0, 2500, 0.05},  {'b', {220, 800, 2200}, 0.1, 0.1, 700, 0.035},
    {'d', {240, 1700, 2600}, 0.1, 0.2, 3200, 0.035}, {'g', {240, 1900, 2300}, 0.1, 0.2, 1900, 0.035},
    {'t', {400, 1800, 2600}, 0.0, 0.5, 4000, 0.05},  {'k', {400, 1900, 2300}, 0.0, 0.5, 1900, 0.05},
    {'s', {400, 1700, 2600}, 0.0, 0.5, 5500, 0.08},  {'f', {400, 1100, 2200}, 0.0, 0.25, 3000, 0.07},
    {'h', {600, 1300, 2500}, 0.1, 0.35, 1400, 0.06}, {' ', {500, 1500, 2500}, 0.0, 0.0, 1500, 0.07},
};

// Leaves the last entry out of the search, so a letter without an entry, such as 'w', becomes a
// pause.
const Letter& Find(char name)
{
    return *std::find_if(std::begin(letters), std::end(letters) - 1,
                         [=](const Letter& l) { return l.name == name; });
}

/// Slides from letter to letter, as a tongue does.
class Mouth
{
public:
    double Speak(const Letter& letter, double pitch, double effort)
    {
        // Each sample covers this share of the way left, so voice and formants are about 63% there
        // after 12 ms, breath and hiss after 4 ms.
        constexpr double slide = 1 / (0.012 * sampleRate);
        now.voice += (letter.voice - now.voice) * slide;
        now.breath += (letter.breath - now.breath) * slide * 3;
        now.hiss += (letter.hiss - now.hiss) * slide * 3;
        phase = std::fmod(phase + pitch * Random(0.97, 1.03) / sampleRate, 1);

        hiss.Step(Random(-1, 1), now.hiss, 1.5);
        const double cords = now.voice * (1 - 2 * phase + Random(-0.3, 0.3) * effort);
        double sample = hiss.band * now.breath;
        for (int i = 0; i < 3; ++i)
        {
            now.formants[i] += (letter.formants[i] - now.formants[i]) * slide;
            formants[i].Step(cords, now.formants[i] * (1 + effort * 0.1), 5 + 2 * i);
            sample += formants[i].band * std::pow(now.formants[i] / 500, 0.9) * (i == 1 ? -1 : 1);
        }
        return sample;
    }

private:
    Letter now = Find(' ');
    Filter formants[3], hiss;
    double phase = 0;
};
} // namespace

Signal Say(const char* word, Glide pitch, double pace, double effort)
{
    Signal sound(0);
    Mouth mouth;
    double stress = 1;
    for (const char* place = word; *place; ++place)
    {
        const Letter& letter = Find(std::tolower(*place));
        // A capital is stressed even at the end. At pace 1 an 'a' lasts 0.1625 s as a capital,
        // 0.13 s within a word and 0.104 s as its last letter.
        const double aim = std::isupper(*place) ? 1.25 : place[1] ? 1 : 0.8; // the last letter sinks
        for (int left = letter.seconds / pace * aim * sampleRate; left > 0; --left)
        {
            stress += (aim - stress) / (0.05 * sampleRate);
            sound.samples.push_back(mouth.Speak(letter, pitch.At(sound.Seconds()) * stress, effort) * stress);
        }
    }
    return After(0.01, sound.Fit(1)).Drive(1 + effort * 2) + Signal(0.02);
}

Signal Transmit(const Signal& voice)
{
    // A voice of 1 s is heard from 0.07 to 1.07 s, over noise that lasts until 1.22 s. The squelch
    // fills the last 0.09 s of that, and the second click follows it.
    const Length length = voice.Seconds() + 0.22;
    Signal air = After(0.07, voice) + Noise(length) * 0.05;
    air.High(450).High(350).Low(2800).Fit(1).Drive(2.5).Low(3200);
    const Signal click = Noise(0.03).Band(1800, 1).Fall(0.001, 0.02).Fit(0.6);
    const Signal squelch = Noise(0.09).Band(2200, 0.7).Fall(0.002, 0.3).Fit(0.4);
    return click + air + After(length.seconds - 0.09, squelch) + After(length.seconds, click);
}
