/*
 * Holds the recipes for the sound effects, the short jingles and two looped pieces of music, and
 * hands them out as one read-only table. A row pairs a name and a loudness with a function that
 * builds a Signal, so nothing is rendered until that function is run. Weapons and explosions are
 * described by Blast constants, and single shots, bursts, distant fire and echoes are derived from
 * them, so a change to one constant reaches several rows. Small helpers supply the recurring
 * parts, which rows layer with +, delay with After and shape by chained calls. Random draws happen
 * inside the functions, so a second run can sound different.
 */
#include "Sounds.h"

#include "Models.h"
#include "Music.h"
#include "Voice.h"

#include <algorithm>
#include <functional>

namespace
{
// Loudness of each class, in decibels.
constexpr double shots = -20, echoes = -22, handling = -26, steps = -28, hits = -22, blasts = -18,
                 motors = -20, nature = -28, screen = -24, voices = -20, music = -21;

// Tables keep their rows together, so the formatter leaves them alone.
// clang-format off
const Blast pistol = {
    .push = 0.0002, .snap = 0.3, .hiss = {8000, 2000, 0.01}, .bark = 1000, .barkTime = 0.085,
    .thump = {260, 140, 0.02}, .thumpLevel = 0.3, .thumpTime = 0.07, .roll = 0.2, .action = 2600,
    .actionLevel = 0.12};
// Fields left out of these tables take the defaults of Blast, and the named fields must stay in
// the order in which Blast declares them. The short barkTime suits steady fire: at 800 shots a
// minute the shots come 0.075 s apart, and 0.055 s fits in between.
const Blast smg = {
    .push = 0.00015, .snap = 0.4, .hiss = {8000, 1200, 0.009}, .bark = 1600, .barkTime = 0.055,
    .thump = {330, 180, 0.02}, .thumpLevel = 0.3, .thumpTime = 0.045, .roll = 0.12, .rollLevel = 0.06,
    .action = 2200, .actionLevel = 0.06};
// Feeds five rows: the single shot, the burst, the far shot and both rifle echoes. In the burst
// its barks overlap, since 0.17 s is longer than the 0.1 s between shots at 600 a minute.
const Blast rifle = {
    .push = 0.00025, .snap = 1.3, .hiss = {13000, 2000, 0.02}, .bark = 800, .barkTime = 0.17,
    .thump = {190, 90, 0.025}, .thumpLevel = 0.5, .thumpTime = 0.19, .roll = 0.4, .rollLevel = 0.35,
    .action = 2000, .actionLevel = 0.1};
// Also the source of echo-open-heavy and echo-close-heavy, so retuning this shot changes those
// echoes too.
const Blast marksman = {
    .push = 0.0004, .snap = 1.6, .hiss = {16000, 2500, 0.04}, .bark = 520, .barkTime = 0.2,
    .thump = {150, 60, 0.04}, .thumpLevel = 0.56, .thumpTime = 0.26, .roll = 0.9, .rollLevel = 0.55};
// Heavier blasts get lower and longer values. The bark falls from 1000 for the pistol over 380
// here to 130 for the bomb, while barkTime grows from 0.085 over 0.28 to 1.3.
const Blast sniper = {
    .push = 0.0006, .snap = 1.9, .hiss = {16000, 2200, 0.05}, .bark = 380, .barkTime = 0.28,
    .thump = {130, 50, 0.05}, .thumpLevel = 0.8, .thumpTime = 0.4, .roll = 1.5, .rollLevel = 0.7, .drive = 2.5};
// Serves the single shot and the burst. The low action of 850 has the highest actionLevel written
// in these tables, so the mechanism stays audible under the shots.
const Blast machineGun = {
    .push = 0.0004, .snap = 0.5, .hiss = {6000, 1000, 0.012}, .bark = 480, .barkTime = 0.18,
    .thump = {150, 75, 0.02}, .thumpLevel = 0.75, .thumpTime = 0.15, .roll = 0.25, .drive = 1.5,
    .action = 850, .actionLevel = 0.25};
// Besides its own shot this one supplies both launcher echoes, so a change here alters them, while
// a change to the launcher table does not.
const Blast shotgun = {
    .push = 0.0007, .hiss = {3800, 700, 0.04}, .bark = 280, .barkTime = 0.28,
    .thump = {140, 58, 0.04}, .thumpLevel = 0.85, .thumpTime = 0.2, .roll = 0.55, .rollLevel = 0.4,
    .drive = 3};
// Used by shot-launcher alone, which lays a long rush of noise over it.
const Blast launcher = {
    .push = 0.003, .hiss = {3500, 800, 0.08}, .bark = 240, .barkTime = 0.2,
    .thump = {120, 60, 0.05}, .thumpLevel = 0.7, .thumpTime = 0.18, .roll = 0.9, .rollLevel = 0.4};
// The far cannon and both tank echoes are built from this table as well as the shot.
const Blast cannon = {
    .push = 0.003, .snap = 0.8, .hiss = {9000, 500, 0.08}, .bark = 170, .barkTime = 0.45,
    .thump = {90, 38, 0.08}, .thumpLevel = 0.9, .thumpTime = 0.7, .roll = 1.4, .rollLevel = 0.5, .drive = 3};
// Belongs to explosion-small. The row shot-grenade is the launch and is put together without it.
const Blast grenade = {
    .push = 0.002, .snap = 0.7, .hiss = {9000, 600, 0.07}, .bark = 230, .barkTime = 0.4,
    .thump = {110, 45, 0.06}, .thumpLevel = 0.8, .thumpTime = 0.5, .roll = 1.3, .rollLevel = 0.5, .drive = 3};
// Shared by explosion-large, explosion-far, explosion-water and wave-end. It has the longest bark,
// thump and roll of these tables, so the rows that need something smaller use the grenade.
const Blast bomb = {
    .push = 0.006, .snap = 0.4, .hiss = {7000, 300, 0.14}, .bark = 130, .barkTime = 1.3,
    .thump = {80, 32, 0.12}, .thumpLevel = 1, .thumpTime = 1.3, .roll = 3, .rollLevel = 0.8, .drive = 4};
// clang-format on

Signal Click(double pitch, double ring = 0.03)
{
    // The default ring gives a dry tick. Callers pass between 0.02 for a light switch and 0.08 for
    // a heavy part.
    return Strike({.pitch = pitch, .ring = ring, .hardness = 9000, .contact = 0.8});
}

// One number moves the whole sound: the tone drops from 1.8 times the pitch to the pitch itself,
// and the noise under it is cut at 2.5 times the pitch. Thud(70) slides from 126 to 70 over noise
// below 175.
Signal Thud(double pitch)
{
    return Tone(0.12, {pitch * 1.8, pitch, 0.015}).Fall(0.003, 0.1) * 0.6 +
           Noise(0.16).Low(pitch * 2.5).Fall(0.004, 0.14).Fit(0.8);
}

/// Steady fire: the weapon's shots round a loop, no two alike.
Signal Rattle(const std::function<Signal()>& shoot, double perMinute, int count)
{
    // The rate must be above zero. At 800 a minute the pause is 0.075 s, so eight shots make a
    // loop of 0.6 s.
    const double pause = 60 / perMinute;
    // The loop is exactly as long as its pauses together, so the gap from the last shot back to
    // the first equals the others. Rounding the length would make the rhythm stumble at the seam.
    Signal fire(Loop(pause * count));
    // The shot is built anew in each round instead of being copied, so its random draws differ,
    // and its level varies a little on top. The 2 ms keep the first shot off the very start of the
    // loop.
    for (int i = 0; i < count; ++i)
        fire.Add(shoot(), i * pause + 0.002, Random(0.85, 1));
    return fire;
}

// The lambda is no Blast, so this call picks the overload above and does not call itself. Holding
// the blast by reference is enough, because the shots are made before the call returns.
Signal Rattle(const Blast& blast, double perMinute, int count)
{
    return Rattle([&] { return Explode(blast); }, perMinute, count);
}

// Takes no arguments, so it can stand in the table as a recipe and also be passed to Rattle as the
// source of a burst. The click after 35 ms is the weapon's action, which is heard here because the
// shot does not cover it.
Signal Suppressed()
{
    return Noise(0.13).Band({1900, 800, 0.012}, 0.7).Fall(0.0008, 0.11).Fit(1) +
           Noise(0.06).Low(400).Fall(0.001, 0.05).Fit(0.3) + After(0.035, Click(2400, 0.05) * 0.35);
}

/// Something electric, as long as its note falls.
Signal Discharge(double pitch, double seconds)
{
    // Tone and noise fall together, both within a quarter of the length. Discharge(2400, 0.6)
    // takes the tone from 2400 to 200 and the noise band from 6000 to 480, and a fixed thud adds
    // weight at the start.
    return Tone(seconds, {pitch, pitch / 12, seconds / 4}, 5, 1.2).Fall(0.001, seconds * 0.8) +
           Noise(seconds).Band({pitch * 2.5, pitch / 5, seconds / 4}, 2).Fall(0.002, seconds * 0.7).Fit(0.6) +
           Thud(80) * 0.8;
}

/// What hills and houses send back of a shot, each as a smear of its own, without the shot itself.
Signal Open(const Blast& blast, double seconds)
{
    // The shot is kept in a variable because it is needed twice: once to be echoed and once to be
    // taken away. A second call of Explode need not give the same samples, and then the two would
    // not cancel.
    const Signal shot = Explode(blast).Space(0.3, 1.2, 5000, 0.002);
    // The echo is added to a copy, then the untouched shot is added at level -1, which leaves what
    // came back. This works only while Space passes the direct sound on at full level and without
    // delay.
    return Signal(shot).Space(seconds, 1, 2500, 0.07, 18).Add(shot, 0, -1);
}

/// What the walls of a room send back.
Signal Close(const Blast& blast, double seconds)
{
    // The same subtraction as in Open, but the shot goes in as it is, and the arguments of Space
    // describe quick, dense reflections instead of a few separate ones.
    const Signal shot = Explode(blast);
    return Signal(shot).Space(seconds, 1, 6000, 0.008, 1200).Add(shot, 0, -1);
}

// Unlike the echoes this keeps the shot itself. Two low cuts in a row, at 700 and 900, take away
// more of the highs than one would, as distance does.
Signal Far(const Blast& blast, double seconds)
{
    return Explode(blast).Low(700).Low(900).Space(seconds, 0.9, 500, 0.03, 120);
}

/// The heel with the soldier's weight, then lightly the ball of the foot.
Signal Tread(double weight, Signal (*ground)())
{
    // The ground is asked for twice, so heel and ball differ wherever it draws random values. The
    // weight is measured against the heel's 1, and the ball loses its lows and comes 0.07 to 0.1 s
    // later. Being a plain function pointer, the ground must be a lambda without captures.
    return ground().Fit(1) + Thud(70).Fit(weight) + After(Random(0.07, 0.1), ground().High(250).Fit(0.5));
}

// The lambda draws a length and an upper limit for each piece, so the pieces vary in size. Count
// and seconds should grow together: 70 pieces in 1.1 s and 160 in 2.3 s are about equally dense.
Signal Debris(double seconds, int count)
{
    return Scatter(seconds, count, 1.3, [] {
        return Scrape({.seconds = Random(0.04, 0.12), .low = 200, .high = Random(600, 2200)}) * 0.08;
    });
}

// The length follows from the lower pitch, so deep bubbles last longer: 30 / 400 is 0.075 s, 30 /
// 120 is 0.25 s. All bubbles of one call share it, and low must not be zero.
Signal Bubbles(double seconds, int count, double low, double high)
{
    return Scatter(seconds, count, 1.2, [=] { return Bubble(Random(low, high), 30 / low) * 0.6; });
}

Signal Chirp()
{
    // Starts without any length and grows as the notes are added.
    Signal call(0);
    const double pitch = Random(2600, 5200), notes = Random(2, 6);
    // The number of notes is a fraction, so the loop rounds it up: 3.4 gives the rounds 0 to 3,
    // which is four notes. Each starts somewhere between 0.8 and 1.3 times the call's pitch and
    // slides to that pitch, which holds the call together.
    for (int i = 0; i < notes; ++i)
        call.Add(Tone(0.09, {pitch * Random(0.8, 1.3), pitch, 0.03}, 2, 2).Hold(0.015, 0.05), i * 0.12);
    return call;
}

// Four pulses of 22 ms start 30 ms apart, so 8 ms of silence part them and the call is over after
// about 0.11 s. The row "crickets" relies on it being this short.
Signal Cricket(double pitch)
{
    Signal call(0);
    for (int i = 0; i < 4; ++i)
        call.Add(Tone(0.022, pitch).Hold(0.006, 0.012), i * 0.03);
    return call;
}

/// The same sound several times, evenly apart.
Signal Repeat(int count, double pause, Signal (*make)())
{
    Signal row(0);
    // The function is called in each round, so a make that draws random values gives a different
    // sound each time. The first starts at once: four at 0.16 s begin at 0, 0.16, 0.32 and 0.48.
    for (int i = 0; i < count; ++i)
        row.Add(make(), i * pause);
    return row;
}

// clang-format off
const Recipe table[] = {
    // Weapons
    {"shot-pistol", shots, [] { return Explode(pistol); }},
    {"shot-rifle", shots, [] { return Explode(rifle); }},
    {"shot-marksman", shots, [] { return Explode(marksman); }},
    {"shot-machinegun", shots, [] { return Explode(machineGun); }},
    {"shot-shotgun", shots, [] { return Explode(shotgun); }},
    {"shot-launcher", shots, [] {
         // The rush starts 30 ms after the blast and climbs from 700 to 1400 as the projectile
         // leaves.
         return Explode(launcher) +
                After(0.03, Noise(1.1).Band({700, 1400, 0.3}, 0.8).Fall(0.06, 1.1) * 1.6); }},
    {"shot-cannon", shots, [] { return Explode(cannon); }},
    {"shot-sniper", shots, [] { return Explode(sniper); }},
    {"shot-grenade", shots, [] {
         // The tone drops from 430 to 170 for the hollow tube, the noise is its puff of air, and
         // the click at 0.09 s is the mechanism.
         return Tone(0.2, {430, 170, 0.05}, 3).Fall(0.002, 0.15) + Thud(85) * 1.2 +
                After(0.01, Noise(0.3).Low(900).Fall(0.01, 0.25).Fit(0.5)) + After(0.09, Click(1300, 0.05) * 0.3); }},
    {"shot-energy", shots, [] { return Discharge(2400, 0.6); }},
    {"shot-suppressed", handling, Suppressed},
    {"fire-suppressed", handling, [] { return Rattle(Suppressed, 800, 8); }},
    {"fire-energy", shots, [] { return Rattle([] { return Discharge(3100, 0.11); }, 500, 6); }},
    {"fire-smg", shots, [] { return Rattle(smg, 800, 8); }},
    {"fire-rifle", shots, [] { return Rattle(rifle, 600, 8); }},
    {"fire-machinegun", shots, [] { return Rattle(machineGun, 600, 10); }},
    {"far-handgun", echoes, [] { return Far(pistol, 0.9); }},
    {"far-rifle", echoes, [] { return Far(rifle, 1.5); }},
    {"far-cannon", echoes, [] { return Far(cannon, 2.5); }},
    {"echo-open-handgun", echoes, [] { return Open(pistol, 1.2); }},
    {"echo-open-rifle", echoes, [] { return Open(rifle, 1.3); }},
    {"echo-open-heavy", echoes, [] { return Open(marksman, 1.8); }},
    {"echo-open-launcher", echoes, [] { return Open(shotgun, 2); }},
    {"echo-open-tank", echoes, [] { return Open(cannon, 2.8); }},
    {"echo-close-handgun", echoes, [] { return Close(pistol, 0.4); }},
    {"echo-close-rifle", echoes, [] { return Close(rifle, 0.55); }},
    {"echo-close-heavy", echoes, [] { return Close(marksman, 0.7); }},
    {"echo-close-launcher", echoes, [] { return Close(shotgun, 0.9); }},
    {"echo-close-tank", echoes, [] { return Close(cannon, 1.2); }},

    // Handling
    {"reload-out", handling, [] {
         // The order tells the story: the catch clicks first, then the magazine slides out.
         return Click(1700, 0.05) +
                After(0.05, Scrape({.seconds = 0.09, .low = 1200, .high = 5000, .attack = 0.03}) * 0.25); }},
    {"reload-in", handling, [] {
         // Here the slide comes first, and the click and thud fall on 0.07 s, just as the scrape
         // ends. If the length of the scrape changes, the delay has to follow.
         return Scrape({.seconds = 0.07, .low = 1000, .high = 4000, .attack = 0.04}) * 0.2 +
                After(0.07, Click(900, 0.07) + Thud(180) * 0.5); }},
    {"reload-bolt", handling, [] {
         // The scrape runs from 0.04 to 0.1 s, between the click of pulling back and the lower,
         // louder one of closing at 0.15 s.
         return Click(1900, 0.06) * 0.7 + After(0.15, Click(1400, 0.08)) +
                After(0.04, Scrape({.seconds = 0.06, .low = 1500, .high = 6000, .attack = 0.03}) * 0.25); }},
    {"reload-shell", handling, [] {
         // This row is played once for every shell loaded, so both pitches and the gap are drawn
         // anew to keep a full reload from sounding mechanical.
         return Click(Random(1050, 1350), 0.03) * 0.6 + After(Random(0.04, 0.065), Click(Random(1850, 2200), 0.05)); }, 3},
    {"click-empty", handling, [] { return Click(2900, 0.02); }},
    {"switch-mode", handling, [] { return Click(3600, 0.02) * 0.5 + After(0.025, Click(2500, 0.03)); }},
    {"draw", handling, [] {
         return Scrape({.seconds = 0.16, .low = 500, .high = 3500, .attack = 0.06}) * 0.5 +
                After(0.13, Click(1500, 0.05) * 0.6); }},
    {"charge", handling, [] {
         // The noise band stays at twice the pitch of the tone, as both climb fivefold in the same
         // time: 300 to 1500 and 600 to 3000.
         return Tone(0.7, {300, 1500, 0.25}, 4, 1.5).Hold(0.05, 0.1) +
                Noise(0.7).Band({600, 3000, 0.25}, 4).Hold(0.1, 0.1); }},
    {"overheat", handling, [] {
         return Click(1100, 0.06) + Noise(1.1).High(2500).Low({9000, 4000, 0.3}).Fall(0.03, 1.4) * 0.4; }},
    {"parachute", hits, [] {
         // Three stages: the cloth rushes out, the canopy jerks open at 0.32 s, and from 0.4 s on
         // it flutters.
         return Noise(0.5).Band({500, 1800, 0.2}, 0.8).Fall(0.3, 0.25).Fit(0.6) +
                After(0.32, Thud(70) * 0.8 + Scrape({.seconds = 0.2, .low = 400, .high = 3000})) +
                After(0.4, Noise(1.2).Band(260, 0.6).Swell(11, 0.7).Fall(0.02, 1.6).Fit(1.5)); }},
    {"goggles-on", handling, [] {
         return Click(2600, 0.03) + After(0.06, Tone(0.7, {900, 6200, 0.25}, 2, 2).Hold(0.02, 0.5) * 0.35); }},
    {"goggles-off", handling, [] {
         return Click(1900, 0.03) + After(0.03, Tone(0.35, {4200, 500, 0.12}, 2, 2).Fall(0.01, 0.4) * 0.35); }},
    {"shell-drop", handling, [] {
         // Made once and used four times, so the bounces are clearly the same casing. The gaps of
         // 0.13, 0.07 and 0.04 s shrink along with the level, as a bouncing object's do.
         const Signal brass = Strike({.pitch = 3400, .ring = 0.16, .hardness = 12000, .contact = 0.2});
         return brass + After(0.13, brass * 0.6) + After(0.2, brass * 0.3) + After(0.24, brass * 0.2); }, 2},

    // Feet
    {"step-grass", steps, [] { return Tread(0.4, [] {
         // The surfaces differ in their sound and in the weight given to Tread: loose gravel gets
         // 0.25, a hollow wooden floor 0.7.
         return Scrape({.seconds = 0.13, .low = 1700, .high = 7000, .attack = 0.02, .grains = 50}); }); }, 3},
    {"step-sand", steps, [] { return Tread(0.5, [] {
         return Scrape({.seconds = 0.15, .low = 300, .high = 2400, .attack = 0.025}); }); }, 3},
    {"step-gravel", steps, [] { return Tread(0.25, [] {
         return Scrape({.seconds = 0.2, .low = 1200, .high = 7500, .grains = 100}); }); }, 3},
    {"step-wood", steps, [] { return Tread(0.7, [] {
         // The pitch is drawn inside the lambda, so heel and ball strike the boards at two
         // different pitches.
         return Strike({.pitch = Random(110, 170), .ring = 0.16, .hardness = 1200, .spread = 0.6}); }); }, 3},
    {"step-metal", steps, [] { return Tread(0.3, [] {
         return Strike({.pitch = Random(350, 500), .ring = 0.45, .hardness = 7000, .notes = 8}); }); }, 3},
    {"step-water", steps, [] {
         // Water does without Tread, because one long splash covers both heel and ball.
         return Scrape({.seconds = 0.28, .low = 450, .high = 5000, .attack = 0.03, .grains = 60}) +
                Thud(90) * 0.2 + Bubbles(0.3, 9, 400, 1100); }, 3},

    // Bullets and blows
    {"flyby", hits, [] {
         // A crack of 5 ms, then the whir, whose band drops to 1100 as the bullet passes.
         return Noise(0.005).High(2000).Fall(0.0002, 0.004).Fit(1) +
                Noise(0.3).Band({Random(5000, 6500), 1100, 0.09}, 2.5).Fall(0.02, 0.22).Fit(0.5); }, 3},
    {"ricochet", hits, [] {
         // The glide is drawn once and given to both tone and noise. With a draw each, they would
         // part and be heard as two objects.
         const Glide pitch = {Random(2600, 3800), 1300, 0.35};
         return Click(1800, 0.04) + Tone(1, pitch, 3, 1.5).Swell(13, 0.6).Fall(0.02, 0.95) * 0.5 +
                Noise(0.9).Band(pitch, 12).Fall(0.02, 0.8).Fit(0.5); }, 2},
    {"hit-flesh", hits, [] {
         return Thud(110) + Noise(0.13).Band({1600, 400, 0.03}, 0.8).Fall(0.002, 0.12).Fit(0.9) +
                After(0.015, Scrape({.seconds = 0.06, .low = 600, .high = 3000, .grains = 10}) * 0.4); }, 2},
    {"hit-wood", hits, [] {
         return Strike({.pitch = Random(290, 360), .ring = 0.09, .hardness = 3500, .contact = 1, .spread = 0.7}) +
                Scrape({.seconds = 0.12, .low = 1500, .high = 6000, .grains = 40}) * 0.5; }, 3},
    {"hit-metal", hits, [] {
         return Strike({.pitch = Random(850, 1250), .ring = 0.6, .hardness = 12000, .contact = 1.2, .notes = 8}); }, 3},
    {"hit-ground", hits, [] {
         // Length and pitch are both drawn anew, since this is heard many times in a row under
         // steady fire.
         return Thud(Random(75, 100)) +
                Scrape({.seconds = Random(0.16, 0.26), .low = 300, .high = 3500, .attack = 0.002, .grains = 90}); }, 4},
    {"hit-water", hits, [] {
         return Scrape({.seconds = 0.35, .low = 400, .high = 3800, .attack = 0.01, .grains = 90}) +
                Bubbles(0.4, 12, 500, 1500); }, 2},
    {"swing", hits, [] { return Noise(0.3).Band({450, 1900, 0.1}, 1.3).Fall(0.1, 0.17); }},
    {"horn", hits, [] {
         // Two tones about a major third apart, 455 against 360, make the chord of a car horn. The
         // brackets let Hold shape them as one.
         return (Tone(0.9, {360, 372, 0.05}, 9) + Tone(0.9, {455, 468, 0.05}, 9)).Hold(0.02, 0.12) +
                Noise(0.9).High(2500).Hold(0.01, 0.1).Fit(0.15); }},
    {"kick", hits, [] { return Noise(0.28).Band({350, Random(1150, 1500), 0.12}, 1.2).Fall(0.11, 0.16); }, 2},
    {"kick-hit", hits, [] {
         return Thud(Random(66, 86)) * 1.4 + Noise(0.08).Low(Random(900, 1500)).Fall(0.001, 0.06).Fit(0.6); }, 3},
    {"repair", hits, [] { return Repeat(2, 0.21, [] {
         // The pitch is drawn inside, so the two hammer blows differ slightly.
         return Strike({.pitch = Random(620, 700), .ring = 0.35, .hardness = 6000}); }); }},
    {"bones", hits, [] { return Scatter(0.5, 14, 1, [] {
         return Strike({.pitch = Random(700, 1300), .ring = 0.05, .spread = 0.6}); }); }, 3},

    // Explosions
    {"explosion-small", blasts, [] { return Explode(grenade) + After(0.15, Debris(1.1, 70)); }},
    {"explosion-large", blasts, [] { return Explode(bomb) + After(0.2, Debris(2.3, 160)); }},
    {"explosion-far", blasts, [] { return Explode(bomb).Low(220).Low(350).Space(3, 1, 260, 0.05, 60); }},
    {"explosion-water", blasts, [] {
         // The cut slides from 500 down to 150, so the blast quickly sinks into a rumble, and the
         // bubbles rise after it.
         return Explode(bomb).Low({500, 150, 0.15}) + After(0.15, Bubbles(1.9, 70, 120, 420) * 0.6); }},

    // Vehicles
    {"engine-car", motors, [] {
         return Turn({.beat = 76, .push = 0.0028, .pipe = 140, .breathPitch = 1500}); }},
    {"engine-truck", motors, [] {
         return Turn({.beat = 54, .cylinders = 6, .push = 0.003, .roughness = 0.4, .pipe = 115, .breath = 0.8,
                      .breathPitch = 2100}); }},
    {"engine-tank", motors, [] {
         return Turn({.beat = 84, .cylinders = 12, .push = 0.004, .roughness = 0.6, .pipe = 75, .breath = 0.5,
                      .breathPitch = 350, .whine = 0.06, .whinePitch = 820}); }},
    {"engine-boat", motors, [] {
         // The engine alone would sound as if on land. The slowly swelling noise on a loop of 2 s
         // is the water along the hull.
         return Turn({.beat = 64, .cylinders = 2, .push = 0.0032, .roughness = 0.6, .pipe = 150,
                      .breathPitch = 900}) +
                Noise(Loop(2)).Band(900, 0.5).Low(4000).Swell(4, 0.8) * 1.1; }},
    {"engine-plane", motors, [] {
         return Turn({.beat = 88, .push = 0.0027, .roughness = 0.1, .pipe = 165, .breath = 0.7,
                      .breathPitch = 1000, .whine = 0.04, .whinePitch = 2300}); }},
    {"engine-helicopter", motors, [] {
         // Two machines at once: the slow, strong beat of 14 is the rotor, and the quiet one of
         // 84, six times as fast, the engine behind it.
         return Turn({.beat = 14, .push = 0.016, .roughness = 0.12, .pipe = 85, .breath = 0.9,
                      .breathPitch = 450, .whine = 0.03, .whinePitch = 2600}) +
                Turn({.beat = 84, .pipe = 170}) * 0.15; }},
    {"cabin", motors, [] { // what comes through the walls
         // The low cut at 420 lies over the engine alone, and the noise has its own at 260, so
         // nothing bright gets through.
         return Turn({.beat = 42, .cylinders = 12, .push = 0.006, .roughness = 0.3, .pipe = 60, .breath = 0.3,
                      .breathPitch = 200}).Low(420) +
                Noise(Loop(2)).Low(260) * 0.5; }},
    {"tracks", motors, [] {
         // The rumble and the clanks share a loop of 2 s. If one length is changed, the other must
         // be too.
         return Noise(Loop(2)).Low(250) * 0.4 +
                Turn({.beat = 13, .push = 0.0064, .roughness = 0.6, .pipe = 420, .breath = 1,
                      .breathPitch = 1500}) +
                Scatter(Loop(2), 30, 1, [] {
                    return Strike({.pitch = Random(500, 900), .ring = 0.12, .hardness = 2500}) * 0.5; }); }},
    {"vehicle-start", motors, [] {
         // A slower beat needs a longer push to fill its time: 11 times 0.0192 for the starter and
         // 90 times 0.0022 for the engine both come to about 0.2.
         Signal starter = Turn({.beat = 11, .push = 0.0192, .pipe = 240, .whine = 0.1, .whinePitch = 420,
             .seconds = 0.8});
         Signal engine = Turn({.beat = 90, .push = 0.0022, .pipe = 210, .seconds = 0.9});
         // The starter runs for 0.8 s and the engine sets in at 0.7 s, so they overlap by 0.1 s
         // and no gap opens between them. The engine then fades out, so that a running loop can
         // take over.
         return After(0, starter.Hold(0.02, 0.08)) + After(0.7, engine.Hold(0.04, 0.8)); }},
    {"vehicle-shift", handling, [] { return Thud(95) + Click(500, 0.08) * 0.5; }},
    {"vehicle-brake", hits, [] {
         // Kept in a variable because the squeal ends at a share of where it began: 1200 sinks to
         // 1008.
         const double pitch = Random(1100, 1400);
         return Tone(0.8, {pitch, pitch * 0.84, 0.3}, 6, 0.8).Hold(0.08, 0.4) * 0.3 +
                Noise(0.8).Band(Random(1900, 2500), 2).Hold(0.05, 0.4); }, 3},
    {"vehicle-spring", handling, [] { // a wheel is thrown against its stop
         // A heavy thud, the knock of metal 40 ms later, and a lighter, deeper thud as the wheel
         // swings back.
         return Thud(Random(70, 90)) +
                After(0.04, Strike({.pitch = Random(240, 330), .ring = 0.12, .hardness = 1800}) * 0.4) +
                After(Random(0.1, 0.14), Thud(60) * 0.4); }, 3},
    {"vehicle-hit", blasts, [] { // a shell, heard from inside
         return Strike({.pitch = 105, .ring = 1.8, .hardness = 2500, .contact = 1.5, .notes = 8}) + Thud(45) * 1.5 +
                Noise(0.5).Low(700).Fall(0.002, 0.45) + After(0.1, Debris(1, 60) * 0.5); }},
    {"boat-slap", hits, [] { // its hull comes down on a wave
         return Thud(Random(55, 75)) * 1.2 +
                Scrape({.seconds = 0.5, .low = 300, .high = 4500, .attack = 0.01, .grains = 80}) +
                After(0.1, Bubbles(0.5, 10, 300, 900) * 0.4); }, 3},
    {"vehicle-crash", hits, [] {
         return Strike({.pitch = 130, .ring = 0.5, .hardness = 3000, .contact = 1, .notes = 8}) +
                Scrape({.seconds = 0.5, .low = 500, .high = 6000, .grains = 60, .grainTime = 0.02}); }, 2},
    {"vehicle-alarm", screen, [] { return Tone(Loop(1), 880, 5, 1).Swell(2, 1) * 0.5; }},
    {"flares", hits, [] { return Repeat(4, 0.16, [] {
         // A flare lasts 0.5 s but the next follows after 0.16 s, so the four run into each other
         // and end after about a second.
         return Noise(0.5).Band({3500, 1500, 0.1}, 0.8).Fall(0.004, 0.4) + Thud(120); }); }},

    // What walks and flies at night
    {"saucer", motors, [] {
         Signal hum(Loop(3));
         // Five notes build the hum. Each swells a whole number of times in the loop, so that it
         // closes without a jump: 92 / 23 gives 4, 277 / 23 is cut to 12. Higher notes are
         // quieter, 60 / 152 being 0.39 for the lowest and 60 / 682 only 0.09 for the highest.
         for (const double pitch : {92.0, 138.0, 277.0, 414.0, 622.0})
             hum.Add(Tone(Loop(3), pitch, 3, 1.2).Swell(static_cast<int>(pitch / 23), 0.9, pitch / 100), 0,
                     60 / (60 + pitch));
         return hum + Noise(Loop(3)).Band(900, 8).Swell(18, 1) * 0.7; }},
    {"ghost", voices, [] {
         // Voice and breath hang on one drawn pitch. At 300 the voice sinks from 450 to 300 and
         // the noise band from 1500 to 750, so they stay in tune.
         const double pitch = Random(280, 360);
         return (Say("huUuuuo", {pitch * 1.5, pitch, 0.5}, 0.35, 0.1) +
                 Noise(1.8).Band({pitch * 5, pitch * 2.5, 0.6}, 5).Fall(0.4, 1.6).Fit(0.35))
             .Hold(0.2, 0.7)
             .Space(1.6, 0.6, 2500); }, 3},
    {"ghost-charge", hits, [] {
         return Tone(2, {90, 880, 1.1}, 6, 1.1).Swell(26, 0.8).Hold(0.4, 0.05) * 0.5 +
                Noise(2).Band({300, 3200, 1}, 3).Hold(0.8, 0.05) * 0.7; }},
    {"coffin", hits, [] { // it breaks through the ground, rattles, and its boards fall apart
         // Builds a new board for each call. The weight sets how much thud lies under the wood:
         // little while it rattles, full when the boards fall.
         const auto board = [](double weight) {
             return Strike({.pitch = Random(95, 150), .ring = 0.16, .hardness = 1500, .contact = 1, .spread = 0.7}) +
                    Thud(60) * weight; };
         // The ground breaking up comes first and makes the sound about a second long. The later
         // parts are added past that end.
         Signal sound = Noise(1).Low(160).Hold(0.1, 0.4).Fit(0.8) + Debris(0.9, 90).Fit(0.8);
         for (const double at : {1.4, 1.53, 2.03, 2.13, 2.24})
             sound.Add(board(0.2), at, 0.45);
         // A creak that rises from 150 to 330 fills the pause between the rattling and the first
         // falling board at 2.86 s.
         sound.Add(Tone(0.5, {150, 330, 0.25}, 12, 0.7).Swell(11, 0.9).Hold(0.08, 0.1), 2.38, 0.2);
         for (const double at : {2.86, 2.9, 2.96, 3.05})
             sound.Add(board(1), at, 0.9);
         return sound; }},
    {"wave-end", blasts, [] { // for a second and a half the field draws in, then it bursts into splinters
         // The pull swells for 1.2 s and is cut off within 20 ms at its end, exactly where the
         // blast sets in at 1.5 s. All three times must be moved together.
         return (Tone(1.5, {70, 900, 0.9}, 6, 1.2).Swell(24, 0.7) + Noise(1.5).Band({200, 2600, 0.8}, 3) * 0.7)
                        .Hold(1.2, 0.02) * 0.4 +
                After(1.5, Explode(bomb)) + After(1.55, Scatter(1.8, 60, 1.6, [] {
                    return Strike({.pitch = Random(1300, 4200), .ring = 0.5, .hardness = 9000, .spread = 0}); }) * 0.5); }},
    {"bone-walk", steps, [] {
         // Four steps of three knocks each fill the loop evenly. The first knock of a step is at
         // full level and the two after it at 0.4. The last one falls at 0.75 + 0.06 + 0.01 = 0.82
         // s, well within the second.
         Signal walk(Loop(1));
         for (int step = 0; step < 4; ++step)
             for (const double at : {0.0, 0.035, 0.06})
                 walk.Add(Strike({.pitch = Random(600, 1200), .ring = 0.05, .spread = 0.6}), step * 0.25 + at + 0.01,
                          at > 0 ? 0.4 : 1);
         return walk; }},
    {"cackle", voices, [] {
         // The knocking jaw is laid over the laugh, four strikes in about the rhythm of its
         // syllables.
         return Say("hEhehehe", {Random(330, 420), 210, 0.6}, 1.1, 0.8) +
                Repeat(4, 0.13, [] { return Strike({.pitch = Random(900, 1300), .ring = 0.04, .spread = 0.6}) * 0.25; }); }, 3},
    {"drain", hits, [] { // his own heart, and whispers
         // Five beats of 0.8 s are exactly the 4 s of the loop, so the pulse runs on over the seam
         // at 75 a minute. Each has a second, lower and quieter thud 0.24 s after the first.
         Signal beat(Loop(4));
         for (int i = 0; i < 5; ++i)
             beat.Add(Thud(48), i * 0.8 + 0.01).Add(Thud(42), i * 0.8 + 0.24, 0.7);
         // The two bands of noise swell 7 and 5 times in the loop, so they drift against each
         // other and the whispers do not pulse in step.
         return beat + Noise(Loop(4)).Band(2600, 3).Swell(7, 0.9) * 0.22 + Noise(Loop(4)).Band(1500, 5).Swell(5, 0.95, 0.4) * 0.2; }},

    // Nature
    {"fire", nature, [] {
         // A low roar, a faint hiss and 110 crackles. The two layers of noise swell 7 and 5 times,
         // which keeps the flames from breathing evenly.
         return Noise(Loop(5)).Low(200).Swell(7, 0.5) * 0.8 +
                Noise(Loop(5)).Band(1100, 0.5).Swell(5, 0.5, 0.3) * 0.15 +
                Scatter(Loop(5), 110, 1, [] {
                    return Noise(0.02).Band(Random(900, 5000), 2).Fall(0.0003,
                Random(0.003, 0.015)).Fit(1); }); }},
    {"wind", nature, [] {
         // Three bands swell at different counts or offsets, so one gust seems to follow another
         // through the 10 s.
         return Noise(Loop(10)).Low(250).Swell(2, 0.6) + Noise(Loop(10)).Band(420, 4).Swell(3, 0.9, 0.2) +
                Noise(Loop(10)).Band(680, 6).Swell(2, 0.9, 0.6) * 0.8; }},
    {"waves", nature, [] {
         // Rumble and hiss both swell twice, but the offset of 0.85 keeps their peaks apart, so
         // that the foam does not sound together with the wave.
         return Noise(Loop(12)).Low(400).Swell(2, 0.8) +
                Noise(Loop(12)).Band(1000, 0.5).Swell(2, 0.95, 0.85) * 0.7; }},
    {"birds", nature, [] { return Noise(Loop(31)).Band(600, 0.5) * 0.03 + Scatter(Loop(31), 44, 1, Chirp); }},
    {"rain", nature, [] {
         return Noise(Loop(6)).High(1500).Low(7000).Swell(3, 0.15) * 0.5 + Noise(Loop(6)).Low(500) * 0.25 +
                Scatter(Loop(6), 900, 1, [] {
                    // A drop is 12 ms of noise at a pitch of its own. With 900 in 6 s, about 150
                    // fall in a second.
                    return Noise(0.012).Band(Random(1200, 6000), 3).Fall(0.0004, Random(0.003, 0.01)).Fit(1);
                }); }},
    {"crickets", nature, [] {
         // The silent loop sets the length. The last pair of calls starts at 3.5 s and ends before
         // 3.9 s, so without it the pause before the next round would be too short.
         return Signal(Loop(4)) +
                Repeat(8, 0.5, [] { return Cricket(4500) + After(0.27, Cricket(4150) * 0.4); }); }},

    // Screen
    {"click", screen, [] {
         return Tone(0.04, {1900, 1300, 0.01}).Fall(0.001, 0.03) +
                Noise(0.006).High(3000).Fall(0.0003, 0.004) * 0.2; }},
    {"confirm", screen, [] { return Perform(120, false, {{Bell, 1, 0.18, "E5 B5"}}); }},
    {"capture", screen, [] {
         // At 120 beats a minute a beat is 0.5 s, so the four bell notes come 0.125 s apart while
         // the strings hold their chord for 0.75 s.
         return Perform(120, false, {{Bell, 1, 0.25, "G4 C5 E5 G5"}, {Strings, 0.3, 1, "C4+G4:1.5"}}); }},
    {"hit", screen, [] {
         return Tone(0.05, {2600, 2100, 0.01}).Fall(0.001, 0.045) +
                Noise(0.01).High(4000).Fall(0.0003, 0.007) * 0.4; }},
    {"kill", screen, [] { return Perform(120, false, {{Bell, 1, 0.09, "D5+A5 D6+F#6"}}); }},
    {"heal", screen, [] {
         // The random tempo changes only how fast the notes follow each other, not their pitch.
         return Perform(Random(108, 128), false, {{Bell, 0.8, 0.16, "C5 E5 G5"}, {Strings, 0.4, 0.5, "C5+E5"}}); }, 3},
    {"satellite", screen, [] {
         return Noise(0.25).Band({800, 5000, 0.1}, 2).Hold(0.03, 0.1) * 0.4 +
                After(0.15, Repeat(6, 0.055, [] {
                    // The rounding puts each beep on a whole multiple of 220, from 880 to 1980, so
                    // that random beeps still fit together.
                    return Tone(0.045, std::round(Random(4, 9)) * 220).Hold(0.004, 0.01) * 0.5; })) +
                After(0.55, Tone(0.3, 1320, 2, 1.5).Fall(0.004, 0.35) * 0.6); }},
    {"resupply", screen, [] {
         // The bell is called directly here, without Perform, at 784, which is a G5.
         return Click(Random(1350, 1650), 0.05) * 0.5 + After(Random(0.05, 0.08), Click(Random(900, 1100), 0.06) * 0.5) +
                After(0.1, Bell(784, 0) * 0.5); }, 3},
    {"secret", screen, [] { return Perform(120, false, {
         {Bell, 0.7, 0.2, "E5 G#5 B5 D#6 G#6:3"}, {Strings, 0.3, 1, "E4+B4:2"}}); }},

    // Voices
    {"radio-go", voices, [] { return Transmit(Say("gO gO gO", 150, 1.3, 1)); }},
    {"radio-affirm", voices, [] { return Transmit(Say("roja dat", 105, 1, 0.3)); }},
    {"death", voices, [] { return Say("hAaoh", {Random(190, 230), 85, 0.22}, 1.1, 1).Fall(0.03, 1); }, 2},
    {"blip-talon", screen, [] { return Say("da", 128, 2.4, 0.35); }},
    {"blip-calder", screen, [] { return Say("go", 98, 2.2, 0.8); }},
    {"blip-hq", screen, [] { return Say("ho", {142, 126, 0.06}, 2.2, 0.15); }},
    {"blip-unknown", screen, [] { return Say("mo", {74, 66, 0.08}, 1.7, 0.1).Space(0.25, 0.2, 1800); }},
    {"blip-pilot", screen, [] { return Say("ra", 156, 2.4, 0.5).High(500).Low(2600).Drive(2); }},
    {"blip-eyes", screen, [] { return Say("ni", {232, 250, 0.05}, 2.5, 0.1); }},

    // Music
    {"victory", music, [] {
         // A number after a colon counts in the part's own unit. The horn has 14 units of half a
         // beat and the strings 7 of one beat, so both last 7 beats, about 3.2 s.
         return Perform(132, false, {
             {Horn, 0.4, 0.5, "G4 G4 G4 C5+E5:3 A4+D5 C5+E5 E5+G5:6"},
             {Strings, 0.3, 1, "C4+G4:3 F4+A4 C4+G4:3"},
             {Drum, 0.8, 0.5, "C2 - - C2 - - C2 - C2"}}).Space(1.2, 0.25, 3500); }},
    {"defeat", music, [] {
         return Perform(80, false, {
             {Horn, 0.35, 1, "A4+C5 G4+B4 F4+A4 C4+E4+A4:2.5"},
             {Strings, 0.4, 1, "A3+E4 G3+D4 F3+C4 A3+E4:2.5"},
             {Drum, 0.7, 1, "A1 - - A1"}}).Space(1.5, 0.3, 2500); }},
    {"music-menu", music, [] {
         // Strings, horn and flute are written out for 128 beats, about 91 s, plucked notes and
         // bass for 64, which fits twice. Horn and flute take turns of 32 beats, one resting while
         // the other plays, so a changed rest must be made up elsewhere in its row.
         return Perform(84, true, {
             {Strings, 0.22, 4,
                "D4+F#4+A4 C#4+E4+A4 B3+D4+F#4 B3+D4+G4 A3+D4+F#4 B3+E4+G4 A3+D4+E4 A3+C#4+E4 "
                "B3+D4+F#4 A3+C#4+F#4 B3+D4+G4 A3+D4+F#4 B3+E4+G4 B3+D4+F#4 G3+B3+D4 A3+C#4+E4 "
                "D4+F#4+A4 C#4+E4+A4 B3+D4+F#4 B3+D4+G4 A3+D4+F#4 B3+E4+G4 A3+D4+E4 A3+C#4+E4 "
                "B3+D4+F#4 A3+C#4+F#4 B3+D4+G4 A3+D4+F#4 B3+E4+G4 B3+D4+F#4 G3+B3+D4 A3+C#4+E4"},
             {Pluck, 0.3, 0.5, "D3 A3 D4 F#4 A4 F#4 D4 A3 C#3 A3 C#4 E4 A4 E4 C#4 A3 "
                               "B2 F#3 B3 D4 F#4 D4 B3 F#3 G2 D3 G3 B3 D4 B3 G3 D3 "
                               "D3 A3 D4 F#4 A4 F#4 D4 A3 E3 B3 E4 G4 B4 G4 E4 B3 "
                               "A2 E3 A3 D4 E4 D4 A3 E3 A2 E3 A3 C#4 E4 C#4 A3 E3 "
                               "B2 F#3 B3 D4 F#4 D4 B3 F#3 F#2 C#3 F#3 A3 C#4 A3 F#3 C#3 "
                               "G2 D3 G3 B3 D4 B3 G3 D3 D3 A3 D4 F#4 A4 F#4 D4 A3 "
                               "E3 B3 E4 G4 B4 G4 E4 B3 B2 F#3 B3 D4 F#4 D4 B3 F#3 "
                               "G2 D3 G3 B3 D4 B3 G3 D3 A2 E3 A3 C#4 E4 C#4 A3 E3"},
             {Horn, 0.13, 1, "-:8 F#4:2 A4 B4 B4:2 A4 G4 A4:2 F#4 D4 G4:2 F#4 E4 D4:2 E4:2 E4:3 - -:32 "
                             "F#4:2 A4:2 E4:3 - D4 F#4 B4:2 A4 G4 D4:2 F#4:1.5 G4:0.5 A4:2 B4:2 G4:2 E4:2 D4:2 C#4:3 - -:32"},
             {Flute, 0.13, 1, "-:36 C#5:2 A4 F#4 B4:2 A4 G4 F#4:3 - G4 A4 B4:2 D5:2 B4 F#4 G4:2 A4 B4 A4:3 - -:32 "
                              "D5:3 B4 A4:2 F#4:2 G4 B4 D5:2 A4:4 E4 G4 B4:2 F#4:2 D4:2 B3 D4 G4:2 E4:4"},
             {Bass, 0.3, 4, "D2 C#2 B1 G1 D2 E2 A1 A1 B1 F#1 G1 D2 E2 B1 G1 A1"}}).Space(1.8, 0.25, 3000); }},
    {"music-victory", music, [] {
         // The melodic parts and the bass fill 32 beats, about 17 s. The drum's row lasts 2 beats
         // and the snare's 4, so both fit a whole number of times into the loop.
         return Perform(112, true, {
             {Strings, 0.2, 4, "G3+B3+D4 F#3+A3+D4 G3+B3+E4 G3+C4+E4 G3+B3+D4 G3+C4+E4 A3+D4+F#4 F#3+A3+D4"},
             {Horn, 0.2, 1, "D4 G4:1.5 A4:0.5 B4 A4:2 F#4 D4 E4 G4:1.5 B4:0.5 A4 G4:3 - "
                            "D4 G4:1.5 A4:0.5 B4 C5:2 B4 G4 A4:3 B4:0.5 A4:0.5 D4:3 -"},
             {Pluck, 0.2, 0.5, "G3 D4 G4 D4 B3 D4 G4 D4 F#3 D4 F#4 D4 A3 D4 F#4 D4 "
                               "E3 B3 E4 B3 G3 B3 E4 B3 C3 G3 C4 G3 E3 G3 C4 G3 "
                               "G3 D4 G4 D4 B3 D4 G4 D4 C3 G3 C4 G3 E3 G3 C4 G3 "
                               "D3 A3 D4 A3 F#3 A3 D4 A3 D3 A3 D4 A3 F#3 A3 D4 A3"},
             {Bass, 0.3, 2, "G2 D2 D2 A1 E2 B1 C2 G1 G2 D2 C2 G1 D2 A1 D2 A1"},
             {Drum, 0.4, 1, "C2 -"},
             {Snare, 0.12, 0.5, "- - G3 - - - G3 G3"}}).Space(1.3, 0.2, 3500); }},
};
// clang-format on
} // namespace

std::span<const Recipe> Sounds()
{
    // The span points into the table and copies nothing. The table lives as long as the program,
    // so callers may keep the span.
    return table;
}
