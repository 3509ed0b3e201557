/*
 * Acts out a battle whose result is already known. PlayAutoBattle gets the result, brings the
 * defenders to the stand, and then lets deaths, shots and wobbling run side by side as routines.
 * They share the isFighting flags: a death clears one, and from then on that place neither moves
 * nor shoots. Only after the show is the result handed to the campaign and the battle interface
 * hidden.
 */
#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/render/Particles.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"

#include <fmt/format.h>

Routine StartBattleUi::PlayAutoBattle()
{
    const BattleResult result = ConquestCampaign::Get().AutoBattle();
    BringDefenders();
    co_await Seconds(1);
    LogResult(result);
    // The teams are numbered 0 and 1, so an owner of 1 makes 0 the attacker.
    const int defender = targetLevel->owner, attacker = 1 - defender;
    // Losses are what was sent less what is left: 5 attackers with 2 remaining means that places 0
    // to 2 fall.
    Fall(attackers, attackers.count - result.remainingBattalions.at(attacker),
         result.winningTeam != attacker);
    Fall(defenders, defenders.count - result.remainingBattalions.at(defender),
         result.winningTeam == attacker);
    StartRoutine(FireShots());
    // Five rounds of 0.4 seconds and the pause after them take 2.5 seconds. That outlasts the
    // latest death, which begins at 1.7, and the shots, whose waits add up to 2.25 at most.
    for (int i = 0; i < 5; ++i)
    {
        Wobble(attackers);
        Wobble(defenders);
        co_await Seconds(0.4f);
    }
    co_await Seconds(0.5f);
    ConquestCampaign::Get().ResolveBattleResult(result);
    HideBattleUi();
}

/// From the level to their places on the stand.
void StartBattleUi::BringDefenders()
{
    for (int i = 0; i < defenders.count; ++i)
    {
        SoldierMiniature& soldier = *defenders.soldiers[i];
        // The level needs at least as many soldiers as there are defenders, or at() throws.
        const Transform& from = targetLevel->soldiers.at(i)->GetTransform();
        soldier.GetGameObject().SetActive(true);
        // He is first put exactly where the level's own soldier stands, so that the way to the
        // stand begins there.
        soldier.GetTransform().SetPositionAndRotation(from.GetPosition(), from.GetRotation());
        soldier.TransitionToRootTransform(false);
    }
    FocusLevel(Layer::Picture, Layer::Scenery);
}

/// The last one of those who lose the battle holds out the longest.
void StartBattleUi::Fall(Side& side, int losses, bool isBeaten)
{
    constexpr float longest = 1.7f; // seconds
    // Random delays end at 1.5 seconds, so the last of the beaten side, at 1.7, falls after his
    // comrades. A winning side has only random delays.
    for (int i = 0; i < losses; ++i)
        StartRoutine(
            PlayDeathAnimation(side, i, isBeaten && i == losses - 1 ? longest : Random::Range(0.4f, 1.5f)));
}

Routine StartBattleUi::PlayDeathAnimation(Side& side, int place, float delay)
{
    co_await Seconds(delay);
    side.soldiers.at(place)->PlayDeathAnimation();
    side.isFighting.at(place) = false;
}

void StartBattleUi::Wobble(const Side& side) const
{
    const float reach = autoBattlePositionWobble, turn = autoBattleAngleWobble;
    // The loop covers all places, not just count, so the flag alone decides who moves.
    for (int i = 0; i < most; ++i)
        if (side.isFighting[i])
        {
            const Vector3 place{Random::Range(-reach, reach), 0, Random::Range(-reach, reach)};
            side.soldiers[i]->TransitionToLocalOffset(place,
                                                      Quaternion::Euler({0, Random::Range(-turn, turn), 0}));
        }
}

Routine StartBattleUi::FireShots()
{
    constexpr Vector3 muzzle{0, 0.05f, 0.05f};
    for (int i = 0; i < 15; ++i)
    {
        co_await Seconds(Random::Range(0.1f, 0.15f));
        // A coin toss picks the side, then any place on it. If nobody fights there the shot is
        // dropped, so the fire thins out as soldiers fall.
        const Side& side = Random::RangeInt(0, 2) ? attackers : defenders;
        const int place = Random::RangeInt(0, most);
        if (!side.isFighting[place])
            continue;
        const Transform& soldier = side.soldiers[place]->GetTransform();
        // The muzzle offset turns with the soldier: after a half turn about the upright axis, its
        // 0.05 ahead becomes -0.05.
        autoBattleParticles->GetTransform().SetPositionAndRotation(
            soldier.GetPosition() + soldier.GetRotation() * muzzle, soldier.GetRotation());
        autoBattleParticles->Emit(1);
        AudioSource& shot = autoBattleParticles->GetComponent<AudioSource>();
        shot.PlayOneShot(shot.clip);
    }
}

void StartBattleUi::LogResult(const BattleResult& result) const
{
    const int defender = targetLevel->owner, attacker = 1 - defender;
    Log(fmt::format("Auto battle result, Attacker: {}, Defender: {}, Winner {}", attacker, defender,
                    result.winningTeam));
    Log(fmt::format("Attackers: {} attacked, {} remaining.", attackers.count,
                    result.remainingBattalions.at(attacker)));
    Log(fmt::format("Defenders: {} defended, {} remaining.", defenders.count,
                    result.remainingBattalions.at(defender)));
}
