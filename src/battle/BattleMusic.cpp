/*
 * Fades a battle's two music tracks in and out and balances them by what happens. Update starts
 * both through Begin when the battle begins, then moves three values between 0 and 1, which Mix
 * turns into volumes. HearShot reaches the living object through the static instance and restarts
 * fightAction; while that runs and the game isn't over, the fight track rises. Both tracks stop
 * once presence has faded to 0.
 */
#include "battle/BattleMusic.h"

#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/math/Maths.h"
#include "engine/scene/Class.h"

#include <algorithm>
#include <numeric>

void BattleMusic::Describe(Class<BattleMusic>& type)
{
    type.Field("levels", &BattleMusic::levels);
    type.Field("tune", &BattleMusic::tune);
    type.Field("fight", &BattleMusic::fight);
}

void BattleMusic::Awake()
{
    instance = *this;
}

void BattleMusic::HearShot(const Vector3& position)
{
    constexpr float near = 90; // metres
    if (instance && Distance(position, CurrentBattle::GetPlayerCameraPosition()) < near)
        instance->fightAction.Start();
}

void BattleMusic::Update()
{
    constexpr float fadeTime = 3, riseTime = 1.5f, fallTime = 6; // seconds
    const bool isWanted = CurrentBattle::instance->ingame;
    // Only the change to wanted starts the music, so a battle that returns during the fade-out
    // begins again from silence.
    if (isWanted && !wasWanted)
        Begin();
    wasWanted = isWanted;
    if (!tune->IsPlaying())
        return;
    const bool isOver = CurrentBattle::gameOver, isTense = !fightAction.TrueDone() && !isOver;
    presence = MoveTowards(presence, isWanted ? 1 : 0, Time::realDelta / fadeTime);
    tension = MoveTowards(tension, isTense ? 1 : 0, Time::realDelta / (isTense ? riseTime : fallTime));
    finale = MoveTowards(finale, isOver ? 1 : 0, Time::realDelta / fallTime);
    Mix();
    if (presence > 0)
        return;
    tune->Stop();
    fight->Stop();
}

/// Both parts at once: they are written for each other.
void BattleMusic::Begin()
{
    std::string level = CurrentBattle::instance->levelName;
    // A level without a tune gets the same one each time, by the sum of its characters: "ab" gives
    // 97 + 98 = 195, and with 4 levels 195 % 4 picks index 3. The list must not be empty, as its
    // size is the divisor.
    if (std::ranges::find(levels, level) == levels.end())
        level = levels.at(std::accumulate(level.begin(), level.end(), 0u) % levels.size());
    const std::string clip = "sounds/music-" + level;
    tune->clip =
        Content::Get<AudioClip>(clip + (CurrentBattle::GameParameters().nightMode ? "-night" : "-day"));
    fight->clip = Content::Get<AudioClip>(clip + "-fight");
    presence = tension = finale = 0;
    fightAction.Stop();
    Mix();
    tune->Play();
    fight->Play();
}

void BattleMusic::Mix() const
{
    constexpr float calm = 0.2f, behindFight = 0.1f, drums = 0.12f; // steps must be heard
    constexpr float alone = 1;                                      // once all other sounds fade away
    constexpr float unheard = 0.006f; // still enough to keep its voice, and so in time with the tune
    // With presence 1, the tune plays at 0.2 in calm, at 0.1 in a full fight and at 1 when the
    // finale is complete and the tension gone.
    tune->volume = presence * Lerp(Lerp(calm, alone, finale), behindFight, tension);
    fight->volume = std::max(presence * drums * tension, unheard);
}
