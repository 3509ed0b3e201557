#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

#include <string>
#include <vector>

class AudioSource;
struct Vector3;

/// What plays during a battle: the level's tune for the day or the night, and drums and bass that join in,
/// and push it back, while somebody fires nearby.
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

    bool isPlaying = false;
    float presence = 0, tension = 0; // how much of the music, and of its drums, is there
    TimedAction fightAction{6, true};
};
