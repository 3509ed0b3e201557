#pragma once

#include "engine/scene/Behaviour.h"

#include <map>
#include <string>

/// How long nothing more of one sort is advertised. Whoever has shown something begins its pause by name, and
/// asks for the flag before the next time. Pauses go with the time of the game.
class AdPauses : public Behaviour
{
public:
    static void Describe(Class<AdPauses>& type);

    void Awake() override;

    void Begin(const std::string& pause); // "NativeRunJsTime" and its kin
    bool Is(const std::string& flag) const;

    static inline Ref<AdPauses> Instance;

private:
    struct Pause;
    static const Pause pauses[];

    Routine Run(const Pause* pause);
    void OnLevel();

    std::map<std::string, bool> flags;
};
