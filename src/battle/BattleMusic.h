#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

#include <string>
#include <vector>

class AudioSource;
struct Vector3;

/// What plays during a battle: the level's tune for the day or the night, and drums and bass that join in,
/// and push it back, while somebody fires nearby. At the end the tune remains.
class BattleMusic : public Behaviour
{
public:
    static void Describe(Class<BattleMusic>& type);

    void Awake() override;
    void Update() override;
    static void HearShot(const Vector3& position);

    static inline Ref<BattleMusic> instance;

    std::vector<std::string> levels; // that have a tune; all others borrow one of theirs
    Ref<AudioSource> tune, fight;

private:
    void Begin();
    void Mix() const;

    bool wasWanted = false;
    float presence = 0, tension = 0, finale = 0; // how much of the music, its drums and its end is there
    TimedAction fightAction{6, true};
};
