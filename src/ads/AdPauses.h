#pragma once

#include "engine/scene/Behaviour.h"

#include <ctime>
#include <map>
#include <string>

/// How long nothing more of one sort is advertised. Whoever has shown something begins its pause by name, and
/// asks for the flag before the next time. Pauses go with the time of the game.
class AdPauses : public Behaviour
{
public:
    static void Describe(Class<AdPauses>& type);

    void Awake() override;
    void Update() override;

    void Begin(const std::string& pause); // "NativeRunJsTime" and its kin
    bool Is(const std::string& flag) const;

    /// By the clock on the wall, which the game can't stop. If so, the time counts from now on.
    static bool CanShowAD(std::time_t& lastTime, int interval); // seconds

    static inline Ref<AdPauses> Instance;

private:
    struct Pause;
    static const Pause pauses[];

    Routine Run(const Pause* pause);

    std::map<std::string, bool> flags;
};
