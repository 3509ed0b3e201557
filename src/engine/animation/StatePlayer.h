#pragma once

#include "engine/animation/AnimatorController.h"

#include <array>

/// One step of all layers of an animator.
struct StateStep
{
    float seconds;
    std::vector<float>& values; // of the state, then of the parameters
    std::vector<int> usedTriggers = {};
    std::vector<const std::string*> events = {}; // methods to call
};

/// Plays the states of one layer for one animator. The newest state decides; those before it play on while
/// they fade out under it.
class StatePlayer
{
public:
    StatePlayer(const AnimatorController::Layer& layer, float luck);

    /// A clip that is seen, and the share of what is there by then that it takes.
    struct Sample
    {
        const Motion* motion;
        const PostureMask* mask;
        float seconds, weight;
    };

    /// Goes on in time, and to the next state if a transition holds.
    void Advance(StateStep& step);
    void Start(int state, float fade, float phase);

    /// The lowest one first.
    void Collect(float weight, std::vector<Sample>& samples) const;

    struct Travel
    {
        Vector3 velocity, angularVelocity;
    };
    Travel GetTravel() const; // of whoever is moved by the clips, in his own space

    const AnimatorController::State& GetState() const { return layer->states[newest.state]; }
    float GetPhase() const { return newest.phase; }
    bool IsFading() const { return !older.empty(); }

private:
    struct Playing
    {
        int state = 0;
        float phase = 0, seconds = 0, chance = 0;
        float fade = 1, fadeSeconds = 0;
        float rate = 0; // how fast the clips run, 1 being as they are written
        std::array<float, AnimatorController::State::mostClips> shares = {};
    };
    void Play(Playing& entry, StateStep& step);
    void Follow(const AnimatorController::Transition& transition, StateStep& step);
    void Share(Playing& entry, const std::vector<float>& values) const;
    const AnimatorController::Transition* FindTransition(const std::vector<float>& values) const;
    void DropFaded();
    template <class Visit>
    void EachShown(const Visit& visit) const;

    const AnimatorController::Layer* layer;
    Playing newest;
    std::vector<Playing> older; // in their order; mostly none
    std::uint32_t luck;         // of its own, so that what is seen doesn't change what happens
    bool isNew = true;
};
