#pragma once

template <class T>
class Class;

/// What a mixer does to the sounds that pass through one of its groups.
struct Mix
{
    static void Describe(Class<Mix>& type);

    float level = 0;  // decibels; -80 and below is silence
    float treble = 0; // decibels at 5 kHz, to muffle sounds
    float pitch = 1;  // 0 holds them

    bool operator==(const Mix&) const = default;
};

inline Mix operator+(const Mix& a, const Mix& b)
{
    return {a.level + b.level, a.treble + b.treble, a.pitch * b.pitch};
}
Mix Lerp(const Mix& from, const Mix& to, float share);

float FromDecibels(float decibels);
