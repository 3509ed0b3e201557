/*
 * Passes the soldier components to the engine's Register template, one call for each class.
 * Nothing is decided here, and the function keeps no state of its own.
 */
#include "core/soldier/Register.h"

#include "core/soldier/Activators.h"
#include "core/soldier/ActorBlip.h"
#include "core/soldier/ActorHolding.h"
#include "core/soldier/BloodParticle.h"
#include "core/soldier/CopyHeirarchy.h"
#include "core/soldier/CustomActorModel.h"
#include "core/soldier/CycleBlendShapes.h"
#include "core/soldier/DeathCollider.h"
#include "core/soldier/Footprints.h"
#include "core/soldier/Ladder.h"
#include "core/soldier/MaterialColorChanger.h"
#include "core/soldier/NightVision.h"
#include "engine/scene/Register.h"

void RegisterSoldiers()
{
    Register<Ladder>();
    Register<ActivateChildren>();
    Register<ActivateAndSetUIScale>();
    Register<ActivateForSeatWeapon>();
    Register<ActivateWhenAimingWeapon>();
    Register<ActivateWhenLocked>();
    Register<ActorBlip>();
    Register<ActorHolding>();
    Register<BloodParticle>();
    Register<CopyHeirarchy>();
    Register<CustomActorModel>();
    Register<CycleBlendShapes>();
    Register<DeathCollider>();
    Register<Footprints>();
    Register<MaterialColorChanger>();
    // Like the five Activate classes above, this one has no header of its own name among the
    // includes; its declaration comes in through one of the others, so look there before dropping
    // an include.
    Register<ToggleableItem>();
    Register<NightVision>();
}
