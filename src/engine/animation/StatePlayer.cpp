/*
 * Runs the states of one layer and tells which clips show, at what time and how strongly. Advance
 * moves all entries on, writes the newest one's phase, seconds and chance into the shared values,
 * and only then tests its transitions, following at most one in a step. With a fade, Start keeps
 * the former state among the older entries. Collect and GetTravel leave the player as it is and
 * both walk the entries through EachShown.
 */
#include "engine/animation/StatePlayer.h"

#include "engine/animation/AnimationClip.h"
#include "engine/math/Maths.h"

#include <algorithm>
#include <cmath>
#include <span>

using Controller = AnimatorController;

namespace
{
/// Where the parameters stand among the places of the state's clips.
Vector2 GetPlace(const Controller::State& state, const std::vector<float>& values)
{
    return {values[state.by[0]], state.by[1] < 0 ? 0 : values[state.by[1]]};
}
} // namespace

// The luck has to lie between 0 and 1, as 4e9 still fits into 32 bits. The layer is only pointed
// to, so it must outlive the player, and it needs a state 0.
StatePlayer::StatePlayer(const Controller::Layer& layer, float luck)
    : layer(&layer), luck(static_cast<std::uint32_t>(luck * 4e9f))
{
    Start(0, 0, 0);
}

void StatePlayer::Start(int state, float fade, float phase)
{
    constexpr std::size_t most = 15;
    if (fade <= 0)
        older.clear();
    else
    {
        if (older.size() == most) // somebody changes his mind all the time
            older.erase(older.begin());
        older.push_back(newest);
    }
    luck = luck * 1664525 + 1013904223;
    // A float holds the upper 24 bits exactly, so the chance can be 0 but never 1.
    newest = {.state = state,
              .phase = phase,
              .chance = static_cast<float>(luck >> 8) / 16777216,
              .fade = fade > 0 ? 0.0f : 1.0f,
              .fadeSeconds = fade};
}

void StatePlayer::Advance(StateStep& step)
{
    for (Playing& entry : older)
        Play(entry, step);
    Play(newest, step);
    step.values[Controller::Phase] = newest.phase;
    step.values[Controller::Seconds] = newest.seconds;
    step.values[Controller::Chance] = newest.chance;
    if (const Controller::Transition* const transition = FindTransition(step.values))
        Follow(*transition, step);
    isNew = false;
    DropFaded();
}

void StatePlayer::Play(Playing& entry, StateStep& step)
{
    const Controller::State& state = layer->states[entry.state];
    entry.seconds += step.seconds;
    // An entry without a fade starts at 1, so its fadeSeconds of 0 is never divided by.
    if (entry.fade < 1)
        entry.fade = std::min(1.0f, entry.fade + step.seconds / entry.fadeSeconds);
    if (state.clips.empty())
        return;

    Share(entry, step.values);
    float length = 0;
    Vector2 speed;
    for (std::size_t i = 0; i < state.clips.size(); ++i)
    {
        length += entry.shares[i] * state.clips[i].motion->GetClip().length;
        speed += state.clips[i].at * entry.shares[i];
    }
    entry.rate = state.rate < 0 ? state.pace : step.values[state.rate];
    // A round of 2 seconds that shall last 0.5 runs at rate 4.
    if (state.lasts >= 0 && step.values[state.lasts] > 0)
        entry.rate = length / step.values[state.lasts];
    // Asked for 6 where the blended clips are written for 4, they run at 1.5; 8 would give 2 and
    // is held at 1.6. Written speeds near 0 are left out, since dividing by them gives wild rates.
    if (const float written = Length(speed); state.walks && written > 0.3f)
        entry.rate = std::clamp(Length(GetPlace(state, step.values)) / written, 0.6f, 1.6f);

    constexpr float most = 1000; // rounds in a step, however fast somebody makes it go
    const float before = entry.phase,
                after = before + std::clamp(step.seconds * entry.rate / length, -most, most);
    // All clips of a state share one phase, but only the heaviest lists its events, and only for
    // the newest entry. Otherwise blended or fading clips would call methods as well.
    const auto shares = std::span(entry.shares).first(state.clips.size());
    const AnimationClip& heaviest =
        state.clips[std::ranges::max_element(shares) - shares.begin()].motion->GetClip();
    if (&entry == &newest)
        heaviest.ListEvents(before * heaviest.length, after * heaviest.length, step.events);
    // Loops wrap backwards too: -0.25 becomes 0.75.
    entry.phase = heaviest.loop ? after - std::floor(after) : Clamp01(after);
}

/// Back to the same state means that it goes on, unless a trigger asks for a new start.
void StatePlayer::Follow(const Controller::Transition& transition, StateStep& step)
{
    // Triggers are only noted here, not reset, so layers that advance later in the same step still
    // see them.
    step.usedTriggers.insert(step.usedTriggers.end(), transition.triggers.begin(), transition.triggers.end());
    if (transition.to == newest.state && transition.triggers.empty())
        return;
    const auto loops = [&](int state) {
        const auto& clips = layer->states[state].clips;
        return !clips.empty() && clips[0].motion->GetClip().loop;
    };
    // Has to be asked before Start replaces the newest entry. From loop to loop the phase carries
    // over: left at 0.4, the next one begins at 0.4.
    const bool staysInStep = loops(newest.state) && loops(transition.to);
    // In its first step the player has shown nothing yet, so it cuts instead of fading out of
    // state 0.
    Start(transition.to, isNew ? 0 : transition.fade, staysInStep ? newest.phase : 0);
    // Play won't see the new entry before the next step, but Collect may want its shares in this
    // one.
    Share(newest, step.values);
}

/// How much of every clip the parameters ask for: full at its own place, nothing at the places of the others.
void StatePlayer::Share(Playing& entry, const std::vector<float>& values) const
{
    const Controller::State& state = layer->states[entry.state];
    entry.shares[0] = 1;
    if (state.clips.size() < 2)
        return;
    const Vector2 at = GetPlace(state, values);
    float sum = 0;
    // Take clips at 2 and 4 on one axis, with ways of 0.5 and -0.5 towards each other. At 2.5 the
    // first gets 1 - 0.25 = 0.75 and the second 1 - 0.75 = 0.25.
    for (std::size_t i = 0; i < state.clips.size(); ++i)
    {
        const Vector2 from = at - state.clips[i].at;
        float share = 1;
        for (const Vector2& way : state.clips[i].ways)
            share = std::min(share, 1 - Dot(from, way));
        sum += entry.shares[i] = std::max(share, 0.0f);
    }
    for (std::size_t i = 0; i < state.clips.size(); ++i)
        entry.shares[i] /= sum;
}

const Controller::Transition* StatePlayer::FindTransition(const std::vector<float>& values) const
{
    // The first one that holds wins, so their order matters. One without conditions always holds.
    for (const Controller::Transition& transition : GetState().transitions)
        if (std::ranges::all_of(transition.when, [&](const Controller::Condition& condition) {
                const float value = values[condition.value];
                return value >= condition.low && value <= condition.high;
            }))
            return &transition;
    return nullptr;
}

void StatePlayer::DropFaded()
{
    if (newest.fade >= 1)
        return older.clear();
    // The latest older entry that is fully there hides those before it. If B is full in A, B, C,
    // only A goes.
    const auto covering =
        std::find_if(older.rbegin(), older.rend(), [](const Playing& entry) { return entry.fade >= 1; });
    if (covering != older.rend())
        older.erase(older.begin(), covering.base() - 1);
}

/// Every entry with its share of the whole, the newest first.
template <class Visit>
void StatePlayer::EachShown(const Visit& visit) const
{
    float above = 1;
    for (std::size_t i = older.size() + 1; i-- > 0;)
    {
        const Playing& entry = i == older.size() ? newest : older[i];
        // The lowest entry takes all that is left, whatever its own fade. With two entries at a
        // half above it, the shares are 0.5, 0.25 and 0.25.
        const float fade = i == 0 ? 1 : SmoothStep(0, 1, entry.fade);
        // A state without clips isn't visited but still takes its share from those below.
        if (!layer->states[entry.state].clips.empty())
            visit(entry, above * fade);
        above *= 1 - fade;
    }
}

void StatePlayer::Collect(float weight, std::vector<Sample>& samples) const
{
    const std::size_t first = samples.size();
    EachShown([&](const Playing& entry, float share) {
        const Controller::State& state = layer->states[entry.state];
        for (std::size_t i = 0; i < state.clips.size(); ++i)
            if (entry.shares[i] > 0.001f)
            {
                const Motion& motion = *state.clips[i].motion;
                samples.push_back({&motion, state.mask, entry.phase * motion.GetClip().length,
                                   weight * share * entry.shares[i]});
            }
    });

    // Put one over the other, each must take its share of what is there by then.
    float left = 1;
    // Newest first, shares of 0.5, 0.3 and 0.2 become 0.5, 0.3 / 0.5 = 0.6 and 0.2 / 0.2 = 1.
    // Further clips are skipped: they are added, not laid over others, and keep their plain
    // weight.
    for (std::size_t i = first; i < samples.size(); ++i)
        if (!samples[i].motion->GetClip().further)
        {
            const float share = samples[i].weight;
            samples[i].weight = left > 0.0001f ? std::min(1.0f, share / left) : 0;
            left -= share;
        }
    // Only this layer's samples are turned round; what was in the list before stays in front.
    std::reverse(samples.begin() + static_cast<std::ptrdiff_t>(first), samples.end());
}

StatePlayer::Travel StatePlayer::GetTravel() const
{
    Travel travel;
    EachShown([&](const Playing& entry, float share) {
        const Controller::State& state = layer->states[entry.state];
        for (std::size_t i = 0; i < state.clips.size(); ++i)
        {
            const AnimationClip& clip = state.clips[i].motion->GetClip();
            // Clips that run faster also carry faster, hence the rate.
            const float weight = share * entry.shares[i] * entry.rate;
            travel.velocity += clip.velocity * weight;
            travel.angularVelocity += clip.angularVelocity * weight;
        }
    });
    return travel;
}
