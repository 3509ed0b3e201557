/*
 * Offers to plant a charge while the player looks at a locked vehicle within reach, and plants it
 * when Use is pressed. Update asks FindTarget anew each frame, so the prompt disappears as soon as
 * one of its conditions fails.
 */
#include "ui/modes/ChargePrompt.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "core/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "modes/specops/SpecOpsMode.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "soldiers/Fighter.h"
#include "vehicles/Vehicle.h"
#include "weapons/projectiles/RemoteDetonatedProjectile.h"

#include <fmt/format.h>

void ChargePrompt::Describe(Class<ChargePrompt>& type)
{
    type.Field("plantC4Text", &ChargePrompt::plantC4Text);
}

void ChargePrompt::Awake()
{
    mode = GetComponent<SpecOpsMode>();
    // Keeps the original text as the key for Texts, because Update overwrites the label with the
    // finished sentence.
    format = plantC4Text->text;
}

void ChargePrompt::Update()
{
    const Ref<Vehicle> target = FindTarget();
    plantC4Text->GetGameObject().SetActive(static_cast<bool>(target));
    if (!target)
        return;
    // Rebuilt each frame, so it names the key currently bound to Use; the key's label comes first,
    // then the timer.
    plantC4Text->text = fmt::format(fmt::runtime(Texts::GetValue(format)),
                                    TamberInput::GetInput(KeyBinds::Use).PositiveLabel(),
                                    SpecOpsMode::SABOTAGE_VEHICLE_C4_TIMER);
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    // The charge starts at the eye, facing the way the player looks. Its third argument grows with
    // the target: maxHealth 1000 passes 2000.
    if (TamberInput::GetButtonDown(KeyBinds::Use))
        mode->SpawnC4(eye.GetPosition(), eye.GetRotation(), 2 * target->maxHealth,
                      ActorManager::instance->player);
}

Ref<Vehicle> ChargePrompt::FindTarget() const
{
    constexpr float armsLength = 2;
    if (CurrentBattle::IsSpectating() || !mode->gameIsRunning || !mode->C4IsReady())
        return {};
    const Ref<Fighter>& player = ActorManager::instance->player;
    const Ref<Camera> eye = FpsActorController::instance->fpCamera;
    // The player must be alive, on foot, upright and looking through the first-person camera.
    if (player->dead || player->IsSeated() || player->fallenOver || !eye->IsEnabled())
        return {};
    const auto hit = Physics::Raycast({eye->GetTransform().GetPosition(), eye->GetTransform().GetForward()},
                                      armsLength, Layers::lifeless);
    // The collider may belong to a part of the vehicle, so the search goes up through its parents.
    const Ref<Vehicle> vehicle =
        hit ? hit->collider->GetGameObject().FindInParents<Vehicle>() : Ref<Vehicle>();
    return vehicle && vehicle->isLocked && !vehicle->dead ? vehicle : Ref<Vehicle>();
}
