#pragma once

#include "engine/math/Color.h"
#include "engine/math/Quaternion.h"
#include "engine/scene/Behaviour.h"

#include <random>
#include <vector>

class Mesh;
struct Effects;
struct Matrix;

enum class ParticleKind
{
    Solid, // primitives: sparks, earth, cases, fire
    Smoke, // balls that melt away towards their outline
    Glow,  // discs of light
    Ring   // lies flat: ripples, waves of dust
};
void Describe(Enum<ParticleKind>& type);

struct Particle
{
    Vector3 position, velocity = {};
    Vector3 size{1, 1, 1}; // metres
    Quaternion rotation = {};
    Color color = {};
    float lifetime = 1, age = 0; // seconds
};

/// Throws out small things that fly, change and vanish. Whatever it is told goes for the systems below it
/// too, unless they are left out. Without a window it keeps time, but throws nothing.
class ParticleSystem : public Behaviour
{
public:
    static void Describe(Class<ParticleSystem>& type);

    void OnEnable() override;
    void Update() override;
    void Collect(Effects& effects) const;

    void Play() { Play(true); }
    void Play(bool withChildren);
    void Pause(bool withChildren = true);
    void Stop() { Stop(true); } // what flies already lives on
    void Stop(bool withChildren);
    void Clear(bool withChildren = true);
    void Simulate(float seconds, bool withChildren = true, bool restarts = true); // and pauses

    void Emit(const Particle& particle);
    void Emit(int count);

    bool IsPlaying() const { return state == State::Playing; }
    bool IsPaused() const { return state == State::Paused; }
    bool IsAlive(bool withChildren = true) const; // it plays, or something of it still flies
    int GetParticleCount() const { return static_cast<int>(flying.size()); }

    ParticleKind kind = ParticleKind::Smoke;
    Ref<Mesh> mesh; // its first part lends its form to solids; none: a ball
    bool playsAtOnce = true, isLooping = true, isLocal = false; // local ones move with the object
    bool endsObject = false;    // destroys it when all is over, so that trails can outlive a rocket
    float duration = 1;         // seconds
    float rate = 10;            // a second
    float rateOverDistance = 0; // a metre that the object moves
    int burst = 0;              // at the start
    float lifetime = 1, size = 1, speed = 1;
    float variation = 0.3f; // of these three
    float spread = 30;      // degrees around the forward axis
    float radius = 0;       // metres around the origin where they begin
    Vector3 stretch{1, 1, 1}, acceleration;
    float drag = 0;           // share of its speed that it loses in a second
    bool pointsAhead = false; // its y axis follows its flight
    float growth = 1;         // size at the end
    Color color, endColor;
    float glow = 0;
    unsigned seed = 0; // 0: another one each time
    float time = 0;    // since it began to play, in seconds

private:
    enum class State
    {
        Stopped,
        Playing,
        Paused
    };

    template <class Visit>
    void EachBelow(bool withChildren, const Visit& visit);
    void Begin();
    void Advance(float seconds);
    void Spawn(float seconds);
    float Random(float from, float to);
    Vector3 RandomDirection(float degrees);
    Color ColorOf(const Particle& particle) const;
    Matrix PlaceOf(const Particle& particle, const Vector3& half) const;
    void CollectOne(const Particle& particle, int solid, Effects& effects) const;

    std::vector<Particle> flying;
    std::minstd_rand random;
    State state = State::Stopped;
    float due = 0;
    Vector3 last; // where the object was
};
