/*
 * Plays random battles while an instantiated object meddles with them, then checks that the game
 * still works once that object is gone. The level's log is read through a look given to the
 * gambler and once more at the end of the round. Bots are watched last, and only in modes that
 * bring soldiers back.
 */
#include "chance/Fumbling.h"
#include "support/PlaysOn.h"
#include "support/TestLevel.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/scene/types/EnumNames.h"
#include "game/BattleChoice.h"
#include "game/GameManager.h"
#include "modes/GameModeBase.h"
#include "soldiers/Actor.h"

namespace
{
/// What the script does, and what it is refused, are part of the story. Whatever else fails is a fault.
void ReadLog(Gambler& gambler, LogRecorder& log)
{
    // The exchange empties the list, so each text is noted once however often this runs.
    for (const std::string& text : std::exchange(log.texts, {}))
        if (text.starts_with("Lua"))
            gambler.Note(text.substr(0, text.find('\n')));
    gambler.ComplainOf(log);
}

/// Bots fight on, too, and come back when they have died.
void WatchBots(Gambler& gambler)
{
    // A copy, as the list may change while the game runs on.
    const std::vector<Ref<Actor>> all = ActorManager::instance->actors;
    std::vector<std::pair<Ref<Actor>, Vector3>> places;
    for (const Ref<Actor>& bot : all)
        if (bot && bot->aiControlled && !bot->dead && !bot->IsSeated())
            places.emplace_back(bot, bot->Position());
    gambler.Run(20);
    if (PlaysOn::IsOver())
        return;
    constexpr int few = 10; // they may wait for something
    // One bot that has died, vanished or gone a metre is enough to keep the complaint back.
    const auto stands = [](const auto& one) {
        return one.first && !one.first->dead && Distance(one.first->Position(), one.second) < 1;
    };
    if (places.size() > few && std::ranges::all_of(places, stands))
        gambler.Complain("all bots stand still");
    // Dead for over 40 seconds, though ready to spawn and with a spawn point for his team. Without
    // the last condition, a team that has lost its ground would count as lost bots.
    const auto isLost = [](const Ref<Actor>& one) {
        return one && one->aiControlled && one->IsReadyToSpawn() && Time::now - one->deathTimestamp > 40 &&
               ActorManager::RandomSpawnPointForTeam(one->team);
    };
    if (GameModeBase::instance->allowDefaultRespawn && std::ranges::count_if(all, isLost) > few)
        gambler.Complain("bots don't come back");
}
} // namespace

TEST(Chance, WithScripts)
{
    PlayRounds(60, [](Gambler& gambler) {
        const BattleChoice choice{.level = Fumbling::ChooseLevel(gambler),
                                  .mode = NameOf(Fumbling::ChooseMode(gambler)),
                                  .soldiers = 16 + gambler.Below(30)};
        TestLevel::StartGame();
        GameModeParameters parameters = choice.GetParameters();
        parameters.playerTeam = gambler.Is(0.9f) ? 0 : GameManager::SPECTATOR_TEAM;
        TestLevel level(choice.level, parameters);
        // The look holds a reference to the level, so it must not be called once this round has
        // ended.
        gambler.looks = {[&](Gambler& he) { ReadLog(he, level.log); }};

        const Ref<GameObject> meddler = Instantiate(Content::Get<GameObject>("tests/meddler"));
        Fumbling::Fumble(gambler, gambler.Between(5, 60));
        if (meddler)
            Destroy(*meddler);
        gambler.Note("the script ends");
        gambler.Run(0.1f);
        // A spectator has no soldier to play with, so only the log is left to read.
        if (CurrentBattle::IsSpectating())
            return ReadLog(gambler, level.log);
        Fumbling::Play(gambler);
        if (!PlaysOn::IsOver() && GameModeBase::instance->BringsBack())
            WatchBots(gambler);
        ReadLog(gambler, level.log);
    });
}
