/*
 * Plays the game at random and reports what goes wrong, in a way that can be repeated from the
 * seed. PlayRounds makes one Gambler per seed and hands it to the round. What he does goes to
 * Input as events; those that last are kept in a list of holds, and Run ends them when their time
 * is up, so nothing is released unless Run is called. Run also calls the looks after each picture,
 * and their complaints go through Complain, which adds the seed, the circumstances and the latest
 * deeds.
 */
#include "chance/Gambler.h"

#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/scene/types/EnumNames.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Screen.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"
#include "maps/construction/SceneConstructor.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <numeric>

// The seed also goes to the engine's Random, so that the game's own chances repeat with his.
// Preferences are wiped lest settings from the round before change this one.
Gambler::Gambler(unsigned seed) : seed(seed), chance(seed), begun(Time::realNow)
{
    constexpr int paces[]{8, 20, 60, 60, 200};
    constexpr int sizes[][2]{{1280, 720}, {1280, 720}, {2400, 1080}, {1024, 768}, {640, 360}};
    Engine::pace = AnyOf(paces);
    const auto& [width, height] = AnyOf(sizes);
    Screen::SetResolution(width, height, false);
    Random::Seed(seed);
    Preferences::DeleteAll();
}

// Undoes what a round may have left behind in global state: held keys, pace, screen and language
// would otherwise reach whatever runs next.
Gambler::~Gambler()
{
    for (const Held& one : held)
        Input::Inject(one.end);
    Engine::pace = 60;
    Screen::size = {1280, 720};
    Screen::notch = 0;
    Texts::SetupLanguage("cn");
}

Vector2 Gambler::AnyPlace()
{
    return {Between(0, Screen::size.x), Between(0, Screen::size.y)};
}

Quaternion Gambler::AnyHeading()
{
    return Quaternion::Euler({0, Between(0, 360), 0});
}

// No part of longest may be negative, or the range given to Between would be upside down.
Vector3 Gambler::AnyWay(const Vector3& longest)
{
    return {Between(-longest.x, longest.x), Between(-longest.y, longest.y), Between(-longest.z, longest.z)};
}

void Gambler::Remember(const std::string& circumstance)
{
    situation += circumstance + ", ";
}

void Gambler::Note(const std::string& deed)
{
    deeds.push_back(fmt::format("{:7.2f} {}", Time::realNow - begun, deed));
    // Only the last 30 deeds are kept for the report.
    if (deeds.size() > 30)
        deeds.pop_front();
}

void Gambler::Note(const std::string& deed, const Vector3& place)
{
    Note(fmt::format("{} at {:.2f}, {:.2f}, {:.2f}", deed, place.x, place.y, place.z));
}

void Gambler::Complain(const std::string& fault)
{
    // Static, so the count runs on through all rounds: a fault that shows up with many seeds is
    // printed three times and then kept quiet. The whole text is the key, so another name in it
    // makes another fault.
    static std::map<std::string, int> complaints;
    constexpr int enough = 3; // of one kind
    if (++complaints[fault] <= enough)
        ADD_FAILURE() << fault << "\nSEED=" << seed << ": " << situation << Engine::pace
                      << " pictures a second, " << Screen::size.x << " pixels wide, after\n"
                      << fmt::format("{}", fmt::join(deeds, "\n"));
}

void Gambler::ComplainAfter(float seconds, const std::string& fault, bool isThere, const Component* thing)
{
    // At the slowest pace, 8 pictures a second, 0.125 s lie between two questions; breath must
    // stay above that, or each question would count as new and nothing would ever be reported.
    constexpr double breath = 0.2; // seconds: whoever hasn't asked for so long begins anew
    Doubt& doubt = doubts[{fault, thing}];
    const bool isNew = Time::realNow - std::exchange(doubt.asked, Time::realNow) > breath;
    if (!isThere || isNew)
        doubt.wasFine = Time::realNow;
    if (Time::realNow - doubt.wasFine <= seconds)
        return;
    if (thing)
        Note("sees " + thing->GetGameObject().name, thing->GetTransform().GetPosition());
    Complain(fault);
    // Starts the wait again. With 1 second allowed, a fault that stays is complained of about once
    // a second, not at each picture.
    doubt.wasFine = Time::realNow;
}

void Gambler::ComplainOf(LogRecorder& log, std::initializer_list<const char*> except)
{
    // The exchange empties the log's list, so each entry is dealt with once. Only the first line
    // is passed on, so entries that differ further down count as one kind.
    for (const std::string& text : std::exchange(log.exceptions, {}))
        if (std::ranges::none_of(except, [&](auto part) { return text.find(part) != text.npos; }))
            Complain(text.substr(0, text.find('\n')));
}

void Gambler::Run(float seconds)
{
    const double end = Time::realNow + seconds;
    do
    {
        const auto isDue = [](const Held& one) { return one.until > Time::realNow; };
        const auto due = std::stable_partition(held.begin(), held.end(), isDue);
        // Ends go out before the picture, so the game sees the release in it. Partitioning stably
        // keeps the remaining holds in order.
        std::for_each(due, held.end(), [](const Held& one) { Input::Inject(one.end); });
        held.erase(due, held.end());
        Engine::Run(0);
        while (GameManager::IsInLoadingScreen() || World::Find<SceneConstructor>())
            World::RunFrame(1 / 60.0f);
        Canvas::ArrangeAll(); // as drawing does
        Pointers::Refresh();
        // A look must not add to or remove from looks, since this loop is walking through them.
        for (const auto& look : looks)
            look(*this);
    } while (Time::realNow < end);
}

void Gambler::Hold(const InputEvent& event, float seconds)
{
    InputEvent end = event;
    end.isDown = false;
    end.value = 0;
    // The older hold of the same key, finger or axis is dropped without its end. W held for 1.5 s
    // and pressed again for 0.3 s is released once, after the 0.3 s.
    std::erase_if(held, [&](const Held& one) {
        return one.end.kind == event.kind && one.end.key == event.key && one.end.number == event.number;
    });
    held.push_back({end, Time::realNow + seconds});
    Input::Inject(event);
}

void Gambler::Hold(KeyCode key, float seconds)
{
    Note(fmt::format("{} for {:.2f} s", NameOf(key), seconds));
    Hold({.kind = InputEvent::Key, .key = key, .isDown = true}, seconds);
}

void Gambler::Tap(KeyCode key, float pause)
{
    Hold(key, 0.1f);
    Run(pause);
}

void Gambler::Touch(int finger, const Vector2& pixel, float seconds)
{
    Hold({.kind = InputEvent::Touch, .number = finger, .isDown = true, .position = pixel}, seconds);
}

void Gambler::Click(const Vector2& pixel)
{
    Input::Inject({.kind = InputEvent::Mouse, .position = pixel, .moved = pixel - Input::mousePosition});
    if (Is(0.5f)) // he was there before
        Run(0);
    Hold(Is(0.9f) ? KeyCode::Mouse0 : KeyCode::Mouse1, Between(0, 0.2f));
}

void Gambler::LetGo()
{
    // A time of 0 has long passed, so the first picture of the Run below releases everything.
    for (Held& one : held)
        one.until = 0;
    Note("lets go");
    Run(0.1f);
}

void Gambler::Follow(const std::vector<Whim>& whims, float seconds)
{
    const int sum = std::accumulate(whims.begin(), whims.end(), 0,
                                    [](int all, const Whim& whim) { return all + whim.weight; });
    for (const double end = Time::realNow + seconds; Time::realNow < end;)
    {
        // Takes weights off a random number until it falls below zero. With weights 30, 30, 12 and
        // a 45, the first leaves 15 and the second -15, so the second whim is chosen. The list
        // must not be empty, and its sum must be above 0.
        int left = Below(sum);
        const auto whim = std::find_if(whims.begin(), whims.end(),
                                       [&](const Whim& one) { return (left -= one.weight) < 0; });
        whim->follow(*this);
        // Without this Run no time passes, and the next whim falls into the same picture.
        if (!Is(0.3f)) // of them all at once
            Run(Between(0, 0.5f));
    }
}

void PlayRounds(float seconds, void (*round)(Gambler&))
{
    const char *const seed = std::getenv("SEED"), *const minutes = std::getenv("MINUTES");
    // Checked only between rounds, so a round that has begun is played to its end.
    const double end = Time::realNow + (minutes ? std::atof(minutes) * 60 : seconds);
    unsigned next = seed ? static_cast<unsigned>(std::atoi(seed)) : 1;
    for (; Time::realNow < end; ++next)
    {
        SCOPED_TRACE("SEED=" + std::to_string(next));
        // Made outside the try, so that his deeds are still there to be reported when the round
        // throws.
        Gambler gambler(next);
        try
        {
            round(gambler);
        }
        catch (const std::exception& error)
        {
            gambler.Complain(error.what());
        }
    }
    if (minutes)
        fmt::print("played {} minutes, up to SEED={}\n", minutes, next - 1);
}
