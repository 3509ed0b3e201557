/*
 * Registers the player's component types with the engine in groups: touch controls, the player and
 * his body, cameras, and finally the return to battle and the squad's points. A type that reads
 * what another has written in the same frame belongs after it, so moving a line can change what it
 * sees.
 */
#include "player/Register.h"

#include "engine/scene/Register.h"
#include "player/FirstPersonMover.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/SkirmishReturn.h"
#include "player/TakeDamageEffect.h"
#include "player/cameras/BombCamera.h"
#include "player/cameras/FPLightIntensity.h"
#include "player/cameras/FollowingCameras.h"
#include "player/cameras/KillCamera.h"
#include "player/cameras/ParentToMainCamera.h"
#include "player/cameras/PlayerRecoilCamera.h"
#include "player/cameras/SpectatorCamera.h"
#include "player/cameras/SpectatorObject.h"
#include "player/cameras/VehicleCameras.h"
#include "player/keys/TamberInput.h"
#include "player/keys/TamberInputBinder.h"
#include "player/orders/SquadLeaderKit.h"
#include "player/orders/SquadPointUi.h"
#include "player/touch/FireJoyStick.h"
#include "player/touch/InputAimerAixs.h"
#include "player/touch/InputButtons.h"
#include "player/touch/InputCancasRoot.h"
#include "player/touch/InputJoyStick.h"
#include "player/touch/TouchButton.h"

/// What a frame does follows this order: first the sticks, then the player, then his legs and his view.
void RegisterPlayer()
{
    // FpsActorController reads several of these, such as InputCall and InputFireStare, so their
    // state has to be settled before its turn.
    Register<TouchButton>();
    Register<CautiousButton>();
    Register<TouchToggle>();
    Register<InputFire>();
    Register<InputRun>();
    Register<InputFireStare>();
    Register<InputJump>();
    Register<InputReload>();
    Register<InputSlowmotion>();
    Register<InputCall>();
    Register<InputCreep>();
    Register<InputSquat>();
    Register<InputProne>();
    Register<InputSwitchWeapon>();
    Register<InputKick>();
    Register<InputUse>();
    Register<InputTps>();
    Register<InputHover>();
    Register<InputFlares>();
    Register<InputNextWeapon>();
    Register<InputOpenLoadout>();
    Register<InputJoyStick>();
    Register<FireJoyStick>();
    Register<InputAimerAixs>();
    Register<InputCancasRoot>();

    // The mover follows the controller because UpdateMover fills in its input, speeds and jump
    // wish.
    Register<FpsActorController>();
    Register<FirstPersonMover>();
    Register<PlayerFpParent>();
    Register<TamberInputPreset>();
    Register<TamberInputBinder>();
    Register<TakeDamageEffect>();

    Register<SpectatorCamera>();
    Register<KillCamera>();
    Register<FPLightIntensity>();
    Register<ParentToMainCamera>();
    // Turn::Last asks for a turn behind the others, so for these two the place in the list matters
    // less.
    Register<FollowMainCamera>(Turn::Last);
    Register<MimicCamera>(Turn::Last);
    Register<BackgroundCamera>();
    Register<SpectatorObject>();
    Register<BombCamera>();
    Register<PlayerRecoilCamera>();
    Register<PlayerRecoilTransform>();
    Register<FirstPersonCameraLook>();
    Register<ThirdPersonCameraLook>();

    // Its LateUpdate writes the position, rotation and field of view of tpCamera, so it comes
    // after the cameras to have the last word.
    Register<SkirmishReturn>(); // sometimes leads the cameras above
    Register<SquadPointUi>();
    Register<SquadLeaderKit>();
}
