/*
 * Turns five short descriptions of tunes into fifteen looped recipes: a day, a night and a fight
 * version for each level. The chord row steers the harmony: ReadChords turns it into half tones,
 * Hold spells whole chords for the strings, and Break walks patterns of digits up the chords for
 * plucked and bass parts. The resulting note text goes to Perform beside the melodies and drum
 * rows, which are written out by hand. That work is done when a recipe is run, not when the list
 * is built, so the recipes refer back to the table.
 */
#include "Tunes.h"

#include "Music.h"

#include <array>
#include <sstream>
#include <string_view>

namespace
{
constexpr double calmLoudness = -23, tenseLoudness = -21; // decibels

/// A level's music, more than two minutes of it, in bars of four beats. Digits are steps up a chord, 0 its
/// root, one each half beat: a row whose length no bar divides sounds new with every chord.
struct Tune
{
    // Becomes the middle of the recipe's name, as in music-outpost-day.
    const char* level;
    double tempo;       // beats a minute
    // Sets the length of the tune: outpost has 40 chords, so 160 beats, which at 78 a minute last
    // 123 s.
    const char* chords; // one a bar
    Instrument* voice;
    const char* day;   // the melody of `voice`
    const char* night; // that of a bell
    // Read by PlayDay at eight digits a bar and by PlayNight at four. It must not be empty, since
    // Break takes a remainder by its length.
    const char* run;   // digits: an accompaniment
    const char* bass;  // digits: what drives a fight
    // Counted in half beats. In these tunes this row and the snare's both add up to 32, four bars,
    // and the number of chords is a multiple of four, so the drums come out even at the end.
    const char* drums;
    const char* snare;
};

// clang-format off
const Tune tunes[] = {
    {"outpost", 78,
     "Dm Dm F C   Dm Dm A# C   Dm F C G   A# F C Dm   Gm Dm A# F   Gm A# C Dm   F C Dm A#   F C Gm Am   "
     "A# C Dm Dm   Gm Am Dm C",
     Flute,
     "-:4 D4 F4 A4:2 C5:1.5 A4:0.5 F4:2 G4:3 E4   F4:1.5 G4:0.5 A4:2 D5:2 A4:2 A#4:1.5 A4:0.5 G4 F4 G4:4 "
     "A4:2 D5 E5 F5:1.5 E5:0.5 C5:2 E5 D5 C5 G4 B4:3 -   D5 C5 A#4 F4 A4:2 C5:2 G4 A4 E4:2 D4:4 "
     "-:8 F4 A#4:2 C5 A4:3 -   G4 A#4 D5:2 F5 D5 A#4:2 C5:1.5 D5:0.5 E5:2 D5:4 "
     "A4 C5 F5:2 E5:1.5 D5:0.5 C5:2 D5 A4 F4 A4 A#4:3 -   C5 A4 F4 C4 E4 G4:3 A#4 A4 G4 D4 E4:3 - "
     "-:4 E4 G4 C5:2 D5:1.5 C5:0.5 A4:2 F4:3 -   D5 A#4 G4:2 C5 A4 E4:2 F4 E4 D4:2 -:4",
     "-:4 A4:3 F4 C5:4 -:4   D4:4 -:2 F4 A4 A#4:4 G4:4   -:8 E5:3 D5 B4:4   D5:4 C5:3 A4 G4:4 -:4 "
     "D5:2 A#4:2 A4:4 -:4 C5:4   -:4 F4:2 A#4:2 G4:4 A4:4   A4 C5 F5:2 E5:4 -:4 D5:4   C5:4 -:4 A#4:2 G4:2 E4:4 "
     "-:4 G4:2 C5:2 D5:4 -:4   G4:4 A4:2 E4:2 D4:4 -:4",
     "0241352-431", "00-0-02-0-0030-2000-0-3-0-20-0-203-0-2-3", "C2:3 C2 C2:2 C2:2 C2:3 C2:3 C2:2 C2:3 C2 C2:2 C2:2 C2:2 C2 C2 C2:2 C2 C2",
     "-:2 G3:4 G3:4 G3:4 G3:4 G3:4 G3:4 G3:3 G3 G3 G3"},
    {"island", 92,
     "C F C G   Am F C G   C Em F C   Dm G F C   Am Em F C   Dm F G G   F G Em Am   F C Dm G   C Am F G   "
     "Em Am Dm G   F C G Am   F G C C",
     Marimba,
     "E5 G5:1.5 E5:0.5 C5 A4:1.5 C5:1.5 F5 E5:2 C5 G4 B4:3 -   C5 E5:1.5 C5:0.5 A4 F4 A4 C5:2 G4:1.5 C5:1.5 E5 D5:3 - "
     "-:4 B4 E5 G5:2 A5:1.5 G5:0.5 F5 C5 E5:3 -   F5 D5 A4 D5 B4:1.5 D5:1.5 G5 F5 C5 A4:2 G4:3 - "
     "-:8 A4 C5 F5 A5 G5:3 -   F5:1.5 A5:1.5 F5 C5 A4 F4 A4 B4 D5 G5:2 -:4 "
     "A5 F5 C5:2 B4 D5 G5 D5 E5:1.5 B4:1.5 G4 A4:3 -   C5 F5:2 A5 G5 E5 C5:2 D5 F5 A5 F5 D5:3 - "
     "-:4 E5 C5 A4:2 F5:1.5 E5:0.5 C5 A4 B4:2 D5:2   G5 E5 B4:2 C5:1.5 E5:1.5 A5 F5 D5 A4 F4 G4:3 - "
     "A4 C5 F5 C5 E5:2 G5 E5 D5 B4 G4 B4 C5:3 -   A5 G5 F5:2 D5 B4 G4:2 C5:4 -:4",
     "G4:4 A4:2 C5:2 E5:4 -:4   -:4 C5:3 A4 G4:4 D5:4   E5:2 D5:2 B4:4 -:4 G4:4   A4:2 D5:2 B4:4 A4:2 F4:2 E4:4 "
     "-:8 F4:2 A4:2 C5:4   D5:4 C5:4 B4:3 A4 G4:4   C5:4 -:4 E5:2 B4:2 C5:4   -:4 E5:2 C5:2 A4:4 B4:4 "
     "G5:4 E5:4 -:4 D5:2 B4:2   G4:4 A4:2 E5:2 D5:4 -:4   F5:2 C5:2 G4:4 B4:4 A4:4   -:4 D5:2 G4:2 C5:4 -:4",
     "0-23-1425-3-4", "0--0-2-00-03-02-0-0-2--30--0-2-0-30-0-2-", "C2:3 C2:3 C2:2 C2:3 C2:3 C2 C2 C2:3 C2:3 C2:2 C2:3 C2 C2:2 C2:2",
     "-:2 G3:4 G3:3 G3 G3:4 G3:4 G3:4 G3:3 G3 G3:4 G3 G3"},
    {"coastline", 70,
     "Am Em F C   G Em Am Am   F C G Dm   Am Em F G   C G Am Em   F C Dm Em   Am F C G   F Em Am G   Dm Am F Em",
     Horn,
     "-:4 B3:2 E4:2 F4:1.5 G4:0.5 A4:2 G4:4   D4:2 G4:2 B4:3 A4 A4:4 -:4 "
     "C5:2 A4:2 G4:1.5 E4:0.5 C4:2 D4:2 G4 B4 A4:4   -:4 G4:2 E4:2 F4 A4 C5:2 B4:4 "
     "C5:1.5 D5:0.5 E5:2 D5:2 B4:2 C5:1.5 B4:0.5 A4:2 G4:4   A4:2 F4:2 E4 G4 C5:2 D5:1.5 C5:0.5 A4:2 B4:3 - "
     "-:4 A4 C5 F4:2 G4:2 E4:2 D4:4   F4 G4 A4:2 B4:2 G4:2 E4:3 A4 G4:2 D4:2   F4:2 D4:2 E4:3 C4 A3:2 C4:2 B3:3 -",
     "E5:4 -:4 C5:2 A4:2 G4:4   -:4 B4:2 G4:2 A4:4 E4:4   F4:4 G4:2 C5:2 -:4 D5:4   C5:3 B4 G4:4 -:4 D5:2 B4:2 "
     "E5:4 D5:4 -:4 B4:4   A4:2 C5:2 G4:4 F4:4 -:4   -:4 A4:4 E5:2 C5:2 B4:4   C5:4 -:4 E4:2 A4:2 G4:4 "
     "D5:2 A4:2 -:4 F4:4 E4:4",
     "02354-3", "0-000-2-0-0-03230--0-0020-2-0-0-00-3-230", "C2:2 C2 C2 C2:4 C2:2 C2 C2 C2:3 C2 C2:2 C2 C2 C2:4 C2:2 C2:2 C2 C2 C2 C2",
     "-:2 G3:4 G3:4 G3:4 G3:4 G3:4 G3:4 G3:4 G3 G3"},
    {"city", 62,
     "Em Em C Am   Em G D Bm   C G Am Em   C Am B B   Em D C Am   G D Am B   C Em Am C   Am B Em G",
     Strings,
     "-:4 E4:2 F#4 G4 E4:2 C4:2 A3:3 -   B3:2 E4:2 D4:1.5 B3:0.5 G3:2 A3:2 D4:2 F#4:3 - "
     "G4:2 E4:2 D4:3 B3 C4:2 E4:2 B3:4   -:4 C4 E4 A4:2 F#4:2 D#4:2 B3:4 "
     "G4:1.5 F#4:0.5 E4:2 F#4:2 D4:2 E4:1.5 D4:0.5 C4:2 A3:3 -   B3:2 D4:2 F#4:2 A4:2 E4:2 C4:2 D#4:3 - "
     "-:4 G4:2 B4:2 A4:1.5 G4:0.5 E4:2 G4:4   C5:2 A4:2 B4:2 F#4:2 E4:4 -:4",
     "B4:4 -:4 G4:2 E4:2 -:4   E5:4 D5:4 -:4 F#4:4   -:4 B4:2 D5:2 C5:4 -:4   E4:4 -:4 D#5:2 B4:2 F#4:4 "
     "-:4 A4:4 G4:2 C5:2 -:4   D5:4 -:4 C5:4 B4:4   -:4 G4:2 B4:2 E5:4 -:4   A4:4 F#4:4 G4:2 B4:2 -:4",
     "0-3-2-5-14-", "00000-0200000-030-0000-3000-00203000-0-2", "C2:1.5 C2:0.5 C2:2 C2:1.5 C2:0.5 C2 C2 C2:1.5 C2:0.5 C2:2 C2 C2 C2:0.5 C2:0.5 C2 "
     "C2:1.5 C2:0.5 C2:2 C2:1.5 C2:0.5 C2 C2 C2:1.5 C2:0.5 C2:2 C2:0.5 C2:0.5 C2:0.5 C2:0.5 C2 C2",
     "-:2 G3:4 G3:4 G3:4 G3:3.5 G3:0.5 G3:4 G3:4 G3:4 G3 G3:0.5 G3:0.5"},
    {"highland", 76,
     "D D G D   Bm G A A   D C G D   Bm A G A   G D Em Bm   G A D D   Bm F#m G D   Em G A D   C G D A   Bm G Em A",
     Flute,
     "A4 D5:1.5 E5:0.5 F#5 A5:2 F#5 D5 B4 D5:1.5 E5:0.5 D5 A4:3 -   B4 D5 F#5:2 G5:1.5 F#5:0.5 D5:2 E5 C#5 A4 C#5 E5:3 - "
     "F#5:1.5 E5:0.5 D5 A4 C5 E5 G5:2 B4 D5 G5 D5 F#5:3 -   -:4 C#5 E5 A5:2 G5:1.5 D5:0.5 B4:2 A4:3 - "
     "-:4 D5 F#5 A5 F#5 G5:1.5 E5:0.5 B4:2 D5:3 -   B4 D5 G5:2 A5 E5 C#5:2 D5:4 -:4 "
     "F#5 D5 B4:2 C#5:1.5 A4:0.5 F#4:2 G4 B4 D5:2 F#5:3 -   G5 E5 B4 E5 D5:2 B4 G4 A4 C#5 E5:2 D5:3 - "
     "E5:1.5 G5:1.5 E5 D5 B4 G4:2 A4 D5 F#5:2 E5:3 -   D5 F#5:1.5 E5:0.5 D5 B4:2 G4:2 -:4 E4 A4 C#5:2",
     "A4:4 F#4:4 -:4 D5:4   -:4 B4:2 D5:2 C#5:4 E4:4   F#5:4 E5:4 D5:2 B4:2 -:4   D5:4 -:4 B4:4 A4:4 "
     "G4:2 B4:2 A4:4 -:4 F#4:4   -:4 E5:2 C#5:2 D5:4 A4:4   B4:4 A4:4 -:4 F#5:4   G5:2 E5:2 D5:4 -:4 A4:4 "
     "E5:4 -:4 F#5:2 D5:2 C#5:4   -:4 B4:4 G4:2 B4:2 A4:4",
     "0232-35", "0-0020-30-00-0200-2-0-0300-0-03-0-00-232", "C2:3 C2 C2:4 C2:3 C2 C2:2 C2:2 C2:3 C2 C2:4 C2 C2 C2 C2 C2:2 C2 C2",
     "-:2 G3:2 G3:2 G3:4 G3:2 G3:2 G3:4 G3:2 G3:2 G3:4 G3:2 G3 G3 G3 G3"},
};
// clang-format on

using Chord = std::array<int, 3>; // root, third and fifth, in half tones above C

// Names are parted by any white space, so the wide gaps in the table are just for reading. A name
// is a capital from A to G, perhaps a #, and an m at the end for minor. Flats are not understood,
// so B flat is written A#.
std::vector<Chord> ReadChords(const char* text)
{
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7}; // from A to G
    std::vector<Chord> chords;
    std::istringstream names(text);
    for (std::string name; names >> name;)
    {
        // The letter is used as an index unchecked, so it must lie between A and G. F#m gives 5 +
        // 1 = 6.
        const int root = steps[name[0] - 'A'] + (name.find('#') != name.npos);
        // Minor and major differ in the third alone. F#m becomes 6, 9, 13: tones may pass 11, and
        // the callers cope with that.
        chords.push_back({root, root + (name.back() == 'm' ? 3 : 4), root + 7});
    }
    return chords;
}

// Counts half tones from C0 and must not be negative: 50 is 4 * 12 + 2, so D4. Black keys are
// spelled as sharps, as in the chords.
std::string Name(int note)
{
    constexpr const char* names[] = {"C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"};
    return names[note % 12] + std::to_string(note / 12);
}

/// All notes of each chord at once, within an octave. That begins elsewhere in each bar, so that a chord
/// which comes back has its notes in another order.
std::string Hold(const char* chords, int octave)
{
    std::string notes;
    // Starts at an A, so in octave 3 at 45.
    int lowest = octave * 12 + 9;
    for (const Chord& chord : ReadChords(chords))
    {
        // Lifts each tone to its first place at or above the lowest note; the 120 keeps the
        // remainder from going negative. For Dm above 45 the tones 2, 5 and 9 become 50, 53 and
        // 45, written D4+F4+A3.
        for (const int tone : chord)
            notes += Name(lowest + (tone + 120 - lowest) % 12) + "+";
        // The plus after the last tone turns into the space that ends the chord.
        notes.back() = ' ';
        // Mixes the old value into one of eleven new ones, without chance, so a tune is the same
        // on each run. From 45 it goes to 51, then 48, so the Dm in outpost's second bar is
        // spelled D5+F4+A4.
        lowest = octave * 12 + 7 + (lowest * 5 + 3) % 11;
    }
    return notes;
}

/// One note after the other.
std::string Break(const char* chords, std::string_view digits, int octave, int notesPerBar = 8)
{
    std::string notes;
    // Runs on from bar to bar instead of starting over. With the 11 digits of outpost's run, the
    // second bar begins at the ninth digit.
    std::size_t next = 0;
    for (const Chord& chord : ReadChords(chords))
        for (int i = 0; i < notesPerBar; ++i)
        {
            const char digit = digits[next++ % digits.size()];
            // Each three steps climb an octave. In octave 3 over Dm, digit 4 is one octave up and
            // the second tone: 4 * 12 + 5 = 53, F4. A dash becomes a rest, which still takes its
            // time.
            const int step = digit - '0';
            notes += digit == '-' ? "- " : Name((octave + step / 3) * 12 + chord[step % 3]) + " ";
        }
    return notes;
}

// Shared by day and night. The fight has a shorter, fainter space of its own, so that its fast
// notes stay clear.
Signal Room(Signal music)
{
    return music.Space(2, 0.3, 3000, 0.02, 200);
}

Signal PlayDay(const Tune& tune)
{
    // Unit and notes per bar must multiply to four beats in each generated part: one chord of 4,
    // eight plucks of 0.5, one bass note of 4. The pattern "0" keeps the bass on the root.
    return Room(Perform(tune.tempo, true,
                        {{Strings, 0.14, 4, Hold(tune.chords, 3)},
                         {Pluck, 0.2, 0.5, Break(tune.chords, tune.run, 3)},
                         {Bass, 0.22, 4, Break(tune.chords, "0", 2, 1)},
                         {tune.voice, 0.2, 1, tune.day}}));
}

Signal PlayNight(const Tune& tune)
{
    // Calmer than the day: the strings lie an octave lower, the same run is plucked at half the
    // speed, and there is no bass.
    return Room(Perform(tune.tempo, true,
                        {{Strings, 0.15, 4, Hold(tune.chords, 2)},
                         {Pluck, 0.17, 1, Break(tune.chords, tune.run, 3, 4)},
                         {Bell, 0.25, 1, tune.night}}));
}

Signal PlayFight(const Tune& tune)
{
    // The plucked pattern is the same for all tunes. Its 11 digits against eight notes a bar keep
    // shifting it over the chords.
    return Perform(tune.tempo, true,
                   {{Bass, 0.3, 0.5, Break(tune.chords, tune.bass, 2)},
                    {Pluck, 0.22, 0.5, Break(tune.chords, "03050403152", 2)},
                    {Drum, 0.5, 0.5, tune.drums},
                    {Snare, 0.14, 0.5, tune.snare}})
        .Space(0.9, 0.2, 3000, 0.01, 200);
}
} // namespace

std::vector<Recipe> Tunes()
{
    std::vector<Recipe> recipes;
    for (const Tune& tune : tunes)
    {
        const std::string name = std::string("music-") + tune.level;
        // The lambdas hold a reference to the table's own entry, which outlives this call. If the
        // loop copied each tune, they would refer to something already gone.
        recipes.push_back({name + "-day", calmLoudness, [&] { return PlayDay(tune); }});
        recipes.push_back({name + "-night", calmLoudness, [&] { return PlayNight(tune); }});
        recipes.push_back({name + "-fight", tenseLoudness, [&] { return PlayFight(tune); }});
    }
    return recipes;
}
