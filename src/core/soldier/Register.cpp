#include "core/soldier/Register.h"

#include "core/ActiveRaggy.h"
#include "core/Actor.h"
#include "core/ActorIk.h"
#include "core/ActorInfo.h"
#include "core/ActorSkin.h"
#include "core/FootstepAudio.h"
#include "core/Hitbox.h"
#include "core/Ladder.h"
#include "core/Seat.h"
#include "core/soldier/Activators.h"
#include "core/soldier/ActorBlip.h"
#include "core/soldier/ActorHolding.h"
#include "core/soldier/BloodParticle.h"
#include "core/soldier/CopyHeirarchy.h"
#include "core/soldier/CustomActorModel.h"
#include "core/soldier/CycleBlendShapes.h"
#include "core/soldier/DeathCollider.h"
#include "core/soldier/Footprints.h"
#include "core/soldier/MaterialColorChanger.h"
#include "core/soldier/NightVision.h"
#include "engine/scene/Register.h"

void RegisterSoldiers()
{
    Register<ActorController>();
    Register<Hurtable>();
    Register<Actor>();
    Register<ActiveRaggy>();
    Register<ActorIk>();
    Register<ActorInfo>();
    Register<ActorSkin>();
    Register<Hitbox>();
    Register<FootstepAudio>();
    Register<Seat>();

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
    Register<ToggleableItem>();
    Register<NightVision>();
}
