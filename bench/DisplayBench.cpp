/*
 * Sets up a battle around the player's soldier, asks for the display's panels again in each
 * iteration, and times only the display's share of the frame. The world first runs a frame off the
 * clock; then the collected parts run Update and LateUpdate, and the canvases are arranged and
 * drawn, under a clock of the bench's own. The parts are gathered once before the loop, from the
 * trees of the display and of the game mode, so parts created later are not in the figure.
 */
#include "support/PlayedLevel.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/drawing/DrawList.h"
#include "modes/GameModeBase.h"
#include "soldiers/Fighter.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/KillIndicatorUi.h"
#include "ui/hud/OverlayUi.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace
{
/// Keeps every panel on the screen that can be there at once.
void ShowEverything(Fighter& soldier, Fighter& enemy)
{
    IngameUi& display = *IngameUi::instance;
    display.ShowHitmarker();
    display.ShowVignette(1, 6);
    display.ShowDamageIndicator(60, false);
    display.ShowVehicleBar(0.6f);
    display.UpdateContinuousKill(false);
    display.Heal();
    display.Resupply();
    for (int i = 0; i < 4; ++i)
        display.ShowKillInfo(soldier, enemy);
    for (int i = 0; i < 3; ++i)
        KillIndicatorUi::ShowActorMessage("击败", enemy);
    OverlayUi::ShowOverlayText("REINFORCEMENTS HAVE ARRIVED", 3.5f);
    // Left alone while the bot already detects slowly, so that a detection under way is not begun
    // again in each frame. The old target is dropped first and the soldier is set last, so that he
    // is taken as a new target under slow detection. The enemy must be a bot.
    if (AiActorController& bot = *ActorManager::FindBot(enemy); !bot.slowTargetDetection)
    {
        bot.DropTarget();
        bot.ActivateSlowTargetDetection(0.01f);
        bot.SetTarget(soldier);
    }
}

/// All that the display costs the processor in a frame of a battle of 25 against 25: its parts think, are
/// laid out and drawn, apart from what the graphics card does.
void DisplayInABattle(benchmark::State& state)
{
    const PlayedLevel level("outpost");
    Fighter& soldier = *level.soldier;
    const Vector3 place = soldier.Position();
    // Rows of seven, as i / 7 is a division of integers: number 10 stands 12 along x and 25 along
    // z from the player.
    for (int i = 0; i < 49; ++i)
        TestLevel::AddSoldier(i % 2, place + Vector3{static_cast<float>(i % 7) * 4, 0, 20.0f + i / 7 * 5.0f});
    TestLevel::Run(0.5f);

    // Bare pointers, held for the whole run: the parts must outlive the loop.
    std::vector<Behaviour*> parts;
    for (const GameObject* const tree : {&IngameUi::instance->GetTransform().GetRoot().GetGameObject(),
                                         &GameModeBase::instance->GetGameObject()})
        for (const Ref<Behaviour>& part : tree->FindAllInChildren<Behaviour>(true))
            parts.push_back(&*part);
    DrawList list;
    std::size_t calls = 0, quads = 0;
    for (auto _ : state)
    {
        soldier.health = soldier.maxHealth; // the enemy is real
        // Picked again in each iteration, since the last one may have died. Team 1 needs at least
        // one living soldier.
        Fighter& enemy = *Ref<Fighter>(ActorManager::AliveActorsOnTeam(1).front());
        ShowEverything(soldier, enemy);
        TestLevel::Run(1 / 60.0f);

        const auto start = std::chrono::steady_clock::now();
        // Whether a part is active is asked right before each call, because an earlier part may
        // have switched it on or off.
        for (Behaviour* const part : parts)
            if (part->IsActiveAndEnabled())
                part->Update();
        for (Behaviour* const part : parts)
            if (part->IsActiveAndEnabled())
                part->LateUpdate();
        Canvas::ArrangeAll();
        DrawCanvases(list);
        state.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        calls = std::max(calls, list.batches.size());
        quads = std::max(quads, list.vertices.size() / 4);
    }
    state.counters["draw calls"] = static_cast<double>(calls);
    state.counters["quads"] = static_cast<double>(quads);
}
// With manual time the result comes from SetIterationTime alone; otherwise the world's frame would
// count too.
BENCHMARK(DisplayInABattle)->UseManualTime()->Unit(benchmark::kMicrosecond);
} // namespace
