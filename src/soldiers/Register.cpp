/*
 * Registers the soldier classes with the engine, one call for each, from controllers and the
 * soldier himself to seats, body parts and effects. The classes given Turn::Last are set apart
 * from the rest, which take the default turn.
 */
#include "soldiers/Register.h"

#include "engine/scene/Register.h"
#include "soldiers/Activators.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorController.h"
#include "soldiers/ActorInfo.h"
#include "soldiers/Fighter.h"
#include "soldiers/Hurtable.h"
#include "soldiers/IdleController.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "soldiers/body/ActorHolding.h"
#include "soldiers/body/ActorIk.h"
#include "soldiers/body/ActorSkin.h"
#include "soldiers/body/BloodParticle.h"
#include "soldiers/body/ChangeSkinnedBoneHeirarchy.h"
#include "soldiers/body/CopyHeirarchy.h"
#include "soldiers/body/CustomActorModel.h"
#include "soldiers/body/CycleBlendShapes.h"
#include "soldiers/body/Footprints.h"
#include "soldiers/body/FootstepAudio.h"
#include "soldiers/body/ForceIk.h"
#include "soldiers/body/Hitbox.h"
#include "soldiers/body/MaterialColorChanger.h"

void RegisterSoldiers()
{
    // A base stands before what derives from it: ActorController before IdleController, and
    // Hurtable before Fighter before Actor. A new class needs its own line here and its header
    // above.
    Register<ActorController>();
    Register<IdleController>();
    Register<Hurtable>();
    Register<Fighter>();
    Register<Actor>();
    Register<ActiveRaggy>();
    Register<ActorIk>();
    Register<ForceIk>();
    Register<ActorInfo>();
    Register<ActorSkin>();
    Register<FootstepAudio>();
    Register<Hitbox>();
    Register<Seat>();
    Register<ActivateChildren>();
    Register<ActivateAndSetUIScale>();
    // The turn belongs to the single registration, so a class added next to these does not inherit
    // it and has to name it itself.
    Register<ActivateForSeatWeapon>(Turn::Last);
    Register<ActivateWhenAimingWeapon>(Turn::Last);
    Register<ActivateWhenLocked>(Turn::Last);
    Register<ActorHolding>();
    Register<BloodParticle>(Turn::Last);
    Register<ChangeSkinnedBoneHeirarchy>();
    Register<CopyHeirarchy>(Turn::Last);
    Register<CustomActorModel>();
    Register<CycleBlendShapes>(Turn::Last);
    Register<Footprints>(Turn::Last);
    Register<MaterialColorChanger>();
}
