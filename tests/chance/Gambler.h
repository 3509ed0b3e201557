#pragma once

#include "engine/input/InputEvent.h"
#include "engine/math/Quaternion.h"

#include <deque>
#include <functional>
#include <map>
#include <random>
#include <string>
#include <vector>

class Component;
class LogRecorder;

/// Somebody who plays at random, with whatever lies under his hands. The same seed makes him do the same
/// again.
class Gambler
{
public:
    explicit Gambler(unsigned seed);
    ~Gambler();
    Gambler(const Gambler&) = delete;

    int Below(int end) { return std::uniform_int_distribution(0, end - 1)(chance); }
    float Between(float least, float most) { return std::uniform_real_distribution(least, most)(chance); }
    bool Is(float share) { return Between(0, 1) < share; }
    template <class List>
    auto& AnyOf(List& list)
    {
        return *std::next(std::begin(list), Below(static_cast<int>(std::size(list))));
    }
    Vector2 AnyPlace();                     // on the screen
    Quaternion AnyHeading();                // of somebody who stands upright
    Vector3 AnyWay(const Vector3& longest); // along each axis, there or back

    /// What he tells if something is wrong: where and how he plays, and what he did last.
    void Remember(const std::string& circumstance); // "island"
    void Note(const std::string& deed);
    void Note(const std::string& deed, const Vector3& place);
    void Complain(const std::string& fault);
    /// Asked again and again, of each thing by itself.
    void ComplainAfter(float seconds, const std::string& fault, bool isThere,
                       const Component* thing = nullptr);

    /// He asks the same after each picture. Nothing of it may be so for longer than a moment.
    template <class... Subject>
    struct Question
    {
        const char* fault;
        float longest; // seconds
        bool (*isSo)(const Subject&...);
    };
    template <class Questions, class... Subject>
    void Ask(const Questions& questions, const Subject&... subject)
    {
        for (const auto& [fault, longest, isSo] : questions)
            ComplainAfter(longest, fault, isSo(subject...));
    }

    /// Whatever has failed in the game since he last looked, unless it names one of these.
    void ComplainOf(LogRecorder& log, std::initializer_list<const char*> except = {});

    /// Goes on for so long, for one picture at least. While a level is loaded his time stands still.
    void Run(float seconds);
    std::vector<std::function<void(Gambler&)>> looks; // after each picture, at what must always hold

    /// A key, a finger or a stick stays there for so long, whatever else he does meanwhile.
    void Hold(const InputEvent& event, float seconds);
    void Hold(KeyCode key, float seconds);
    void Tap(KeyCode key, float pause); // seconds, until something has come of it
    void Touch(int finger, const Vector2& pixel, float seconds);
    void Click(const Vector2& pixel);
    void LetGo(); // of everything

    /// He feels like one thing after another. Those with a greater weight come more often.
    struct Whim
    {
        int weight;
        void (*follow)(Gambler&);
    };
    void Follow(const std::vector<Whim>& whims, float seconds);

    const unsigned seed;

private:
    struct Held
    {
        InputEvent end;
        double until;
    };

    struct Doubt
    {
        double asked = -1, wasFine = 0; // real time
    };

    std::mt19937 chance;
    std::string situation; // "island, Skirmish, "
    std::deque<std::string> deeds;
    std::vector<Held> held;
    std::map<std::pair<std::string, const Component*>, Doubt> doubts; // of each fault
    double begun;
};

/// Plays one round after another, each with the next seed, for so many seconds of the game. SEED and MINUTES
/// in the environment ask for others.
void PlayRounds(float seconds, void (*round)(Gambler&));
