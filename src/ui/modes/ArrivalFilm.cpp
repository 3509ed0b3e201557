/*
 * Plays a short arrival scene when the attackers are inserted, if the mode allows it. Awake
 * listens for the insertion, and Play then spawns the scene, looks through its camera, waits in
 * three steps and clears everything away. The mode's isArrivalShown is true from before the
 * routine starts until its last line.
 */
#include "ui/modes/ArrivalFilm.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/TimedAction.h"
#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "modes/specops/SpecOpsMode.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "ui/hud/EffectUi.h"

#include <algorithm>

void ArrivalFilm::Describe(Class<ArrivalFilm>& type)
{
    type.Field("introCinematicPrefab", &ArrivalFilm::introCinematicPrefab);
}

void ArrivalFilm::Awake()
{
    mode = GetComponent<SpecOpsMode>();
    mode->onInsertion.AddListener(*this, [this] {
        if (mode->canPlayIntroCutscene && mode->forceUsePatriots && mode->attackingTeam == 0)
        {
            mode->isArrivalShown = true;
            StartRoutine(Play());
        }
    });
}

Routine ArrivalFilm::Play()
{
    constexpr Color black{0, 0, 0, 1};
    // Placed at the attackers' own spawn, so the film takes place where they arrive.
    GameObject& scene = Instantiate(*introCinematicPrefab, {.position = mode->attackerSpawnPosition,
                                                            .rotation = mode->attackerSpawnRotation});
    for (const Ref<Animator>& soldier : scene.FindAllInChildren<Animator>())
        ActorManager::ApplyGlobalTeamSkin(soldier->GetComponent<MeshRenderer>(), mode->attackingTeam);
    const Ref<Camera> eye = scene.FindInChildren<Camera>();
    eye->SetEnabled(true);
    FpsActorController::instance->SetOverrideCamera(*eye);
    EffectUi::FadeIn(FadeType::FullScreen, 1, black);
    // Unskipped, the waits add up to 2 + 17 + 3 = 22 seconds.
    co_await WaitOrSkip(2);
    if (CurrentBattle::GameParameters().nightMode)
        EffectUi::FadeIn(FadeType::FullScreen, 0.3f, black);
    co_await WaitOrSkip(17);
    EffectUi::FadeOut(FadeType::FullScreen, 2, black);
    // Gives the fade to black time to finish, so that the scene doesn't vanish in plain view.
    co_await WaitOrSkip(3);
    // The override camera is part of this scene and goes with it.
    Destroy(scene);
    EffectUi::FadeIn(FadeType::FullScreen, 0.5f, black);
    mode->isArrivalShown = false;
}

Routine ArrivalFilm::WaitOrSkip(float seconds)
{
    TimedAction wait(seconds);
    wait.Start();
    const auto isSkipped = [] {
        return std::ranges::any_of(std::array{KeyBinds::Fire, KeyBinds::Jump, KeyBinds::OpenLoadout},
                                   TamberInput::GetButtonDown);
    };
    // Waiting a frame before the first test keeps the press that ended one wait from ending the
    // next in the same frame.
    do
        co_await NextFrame(); // one key ends one wait
    while (!wait.TrueDone() && !isSkipped());
}
