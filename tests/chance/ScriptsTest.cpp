#include "chance/Fumbling.h"
#include "chance/Truth.h"
#include "support/PlaysOn.h"
#include "support/TestLevel.h"

#include "battle/CurrentBattle.h"
#include "engine/content/Content.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "game/BattleChoice.h"
#include "game/GameManager.h"

#include <fmt/format.h>

namespace
{
/// What the script does, and what it is refused, are part of the story. Whatever else fails is a fault.
void ReadLog(Gambler& gambler, LogRecorder& log)
{
    for (const std::string& text : std::exchange(log.texts, {}))
        if (text.starts_with("Lua"))
            gambler.Note(text.substr(0, text.find('\n')));
    for (const std::string& text : std::exchange(log.exceptions, {}))
        gambler.Complain(text.substr(0, text.find('\n')));
}
} // namespace

TEST(Chance, WithScripts)
{
    PlayRounds(60, [](Gambler& gambler) {
        constexpr const char *levels[]{"outpost", "island", "coastline", "highland", "city"},
            *modes[]{"PointMatch", "Domination", "Skirmish", "SpecOps", "Haunted", "Battalion"};
        BattleChoice choice{
            .level = gambler.AnyOf(levels), .mode = gambler.AnyOf(modes), .soldiers = 16 + gambler.Below(30)};
        gambler.situation =
            fmt::format("{}, {} with {} soldiers", choice.level, choice.mode, choice.soldiers);
        TestLevel::StartGame();
        GameModeParameters parameters = choice.GetParameters();
        parameters.playerTeam = gambler.Is(0.9f) ? 0 : GameManager::SPECTATOR_TEAM;
        TestLevel level(choice.level, parameters);
        gambler.look = [&](Gambler& he) { ReadLog(he, level.log); };

        const Ref<GameObject> meddler = Instantiate(Content::Get<GameObject>("tests/meddler"));
        gambler.Follow(Fumbling::WithAnyDevice(gambler), gambler.Between(5, 60));
        if (meddler)
            Destroy(*meddler);
        gambler.Note("the script ends");
        gambler.Run(0.1f);
        if (!CurrentBattle::IsSpectating())
            Fumbling::Play(gambler);
        ReadLog(gambler, level.log);
    });
}
