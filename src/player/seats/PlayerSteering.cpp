/*
 * Gathers what the player does with keys, mouse, pads and the touch screen into the numbers that
 * move him, his vehicle or his mounted gun. Most methods add a key axis and an on-screen stick, so
 * neither has to know which one is in use. Both kinds of aircraft share Fly, which returns yaw,
 * throttle, roll and pitch in that order. A helicopter goes through SteerHelicopter, which mixes
 * in the correction from Hover while the flag that Update flips is on. Once the battle is over,
 * vehicles get fixed values in place of his input.
 */
#include "player/seats/PlayerSteering.h"

#include "battle/CurrentBattle.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "player/keys/TamberInput.h"
#include "player/touch/InputAimerAixs.h"
#include "player/touch/InputButtons.h"
#include "player/touch/PlayerOperation.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/options/Options.h"
#include "vehicles/Vehicle.h"

namespace
{
float Axis(KeyBinds action)
{
    return TamberInput::GetAxis(action);
}

/// The keys for one kind of aircraft.
struct FlightKeys
{
    KeyBinds yaw, throttle, roll, pitch;
    OptionSlider::Id sensitivity;
};
constexpr FlightKeys helicopterKeys{KeyBinds::HeliYaw, KeyBinds::HeliThrottle, KeyBinds::HeliRoll,
                                    KeyBinds::HeliPitch, OptionSlider::HelicopterSensitivity},
    planeKeys{KeyBinds::PlaneYaw, KeyBinds::PlaneThrottle, KeyBinds::PlaneRoll, KeyBinds::PlanePitch,
              OptionSlider::PlaneSensitivity};

/// Turns of the mouse count as much as the player wants, and not at all while he aims with it.
Vector4 Fly(const Actor& soldier, const FlightKeys& keys)
{
    // A scale of 0 silences only mouse axes and the aiming pad; other keys and the sticks still
    // steer while he aims.
    const float scale = soldier.IsAiming() || FpsActorController::IsCursorFree()
                            ? 0
                            : Options::GetScaledMouseSensitivity(keys.sensitivity);
    // Movement read per frame shrinks as frames get shorter, and this makes up for it: with a step
    // of 0.02, a frame of 0.01 gives 2 and a frame of 0.04 gives 0.5. The check keeps a smoothed
    // time of zero from being divided by.
    const float pace =
        Time::smoothDelta > 0 ? Time::step / Time::smoothDelta : 1; // the same at any frame rate
    // Only an axis bound to the mouse is scaled. A key or a stick gives a position rather than a
    // movement, so it counts in full at any frame rate.
    const auto read = [&](KeyBinds action) {
        const InputAxis& bound = TamberInput::GetInput(action);
        return bound.GetValue() * (bound.isMouseAxis ? scale * pace : 1) +
               TamberInput::GetStick(action).GetValue();
    };
    // The pad reports a movement in this frame, as the mouse does, so it gets the same scale and
    // pace.
    const Vector2 pad = InputAimerAixs::GetAxisDelta() * (scale * pace);
    return {PlayerOperation::StickX() - read(keys.yaw), read(keys.throttle) + PlayerOperation::StickY(),
            pad.x - read(keys.roll), read(keys.pitch) + pad.y};
}

/// What brings a helicopter to rest in the air.
Vector4 Hover(const Vehicle& vehicle)
{
    // Euler angles may be read as 350 where the craft is 10 degrees off level, so the tilt is
    // taken as the shortest way round to 0.
    const Vector3 angles = vehicle.GetTransform().GetRotation().GetEuler(),
                  turning = vehicle.LocalAngularVelocity();
    const float roll = DeltaAngle(angles.z, 0), pitch = DeltaAngle(angles.x, 0);
    // Each part works against a movement or a tilt. Sinking at 2 gives a throttle of 0.65,
    // climbing at 1 gives -0.25, and at rest 0.05 remains. Roll and pitch weigh the tilt by 1.5
    // and the turning by 20, so the craft is slowed before it swings past level.
    return {-2 * turning.y, -0.3f * vehicle.LocalVelocity().y + 0.05f, 20 * turning.z - 1.5f * roll,
            1.5f * pitch - 20 * turning.x};
}
} // namespace

void PlayerSteering::Update()
{
    // This flips the state, so a source that stayed true for several frames would flip it each
    // time; hence the key counts only in the frame in which it goes down.
    if (TamberInput::GetButtonDown(KeyBinds::AutoHover) || InputHover::IsPressed())
        isHovering = !isHovering;
}

Vector4 PlayerSteering::SteerHelicopter() const
{
    const Actor& soldier = *player.actor;
    const Vector4 input = Fly(soldier, helicopterKeys);
    // Without a seat there is no vehicle to measure, so his plain input goes through even while
    // the flag is on.
    if (!isHovering || !soldier.seat)
        return input;
    const Vector4 hover = Hover(*soldier.seat->vehicle);
    // Doubled input lets him overrule the correction: full throttle at rest gives 0.05 + 2 = 2.05.
    // The sums are not clamped here.
    return {hover.x + 2 * input.x, hover.y + 2 * input.y, hover.z + 2 * input.z, hover.w + 2 * input.w};
}

/// Of mounted guns; the mouse does for them what a finger does on the pad.
Vector2 FpsActorController::AimInput()
{
    return (InputAimerAixs::GetAxisDelta() + Vector2{-Axis(KeyBinds::AimX), Axis(KeyBinds::AimY)}) *
           (Options::GetScaledMouseSensitivity(OptionSlider::MouseSensitivity) * 4);
}

Ref<Transform> FpsActorController::Eye()
{
    return GetActiveCamera()->GetTransform();
}

float FpsActorController::GetZoomSensitivity()
{
    // Narrow views turn more slowly: 15 degrees gives 0.25, while 60 and above give 1.
    return Clamp01(GetActiveCamera()->fieldOfView / 60);
}

float FpsActorController::RangeInput()
{
    return Input::mouseScrollDelta.y * 5;
}

Vector3 FpsActorController::SwimInput()
{
    // The forward direction is not flattened, so looking down while swimming forward also leads
    // down.
    const Transform& eye = tpCamera->GetTransform();
    return eye.GetForward() * (Axis(KeyBinds::Vertical) + PlayerOperation::StickY()) +
           eye.GetRight() * (PlayerOperation::StickX() - Axis(KeyBinds::Horizontal));
}

float FpsActorController::LadderInput()
{
    return Axis(KeyBinds::Vertical) + PlayerOperation::StickY();
}

Vector2 FpsActorController::ParachuteInput()
{
    // Sideways has the opposite sign to SwimInput and CarInput: here the key is added and the
    // stick subtracted. Keep that in mind before sharing code between them.
    return {Axis(KeyBinds::Horizontal) - PlayerOperation::StickX(),
            Axis(KeyBinds::Vertical) + PlayerOperation::StickY()};
}

Vector2 FpsActorController::CarInput()
{
    if (CurrentBattle::gameOver)
        return {};
    return {PlayerOperation::StickX() - Axis(KeyBinds::CarSteer),
            PlayerOperation::StickY() + Axis(KeyBinds::CarThrottle)};
}

Vector4 FpsActorController::HelicopterInput()
{
    // After the battle the throttle stays at 1 and nothing else is steered; hovering is passed
    // over as well.
    return CurrentBattle::gameOver ? Vector4{0, 1, 0, 0} : steering->SteerHelicopter();
}

Vector4 FpsActorController::AirplaneInput()
{
    if (CurrentBattle::gameOver)
        return {0, 1, 0, 0.2f};
    return Fly(*actor, planeKeys);
}

bool FpsActorController::Countermeasures()
{
    return TamberInput::GetButtonDown(KeyBinds::Countermeasures) || InputFlares::IsPressed();
}
