#include "core/Register.h"

#include "core/ActorManager.h"
#include "core/GameManager.h"
#include "core/SoundBank.h"
#include "core/SoundMgr.h"
#include "core/SpriteActorDatabase.h"
#include "core/level/AirdropAnimation.h"
#include "core/level/ChangeEmissionAtNight.h"
#include "core/level/LevelColorGrading.h"
#include "core/level/LevelMarkers.h"
#include "core/level/ReflectionProber.h"
#include "core/level/SceneryCamera.h"
#include "core/level/TimeOfDay.h"
#include "core/level/WaterEffects.h"
#include "core/level/WaterLevel.h"
#include "core/soldier/ActiveRaggy.h"
#include "core/soldier/Actor.h"
#include "core/soldier/ActorIk.h"
#include "core/soldier/ActorInfo.h"
#include "core/soldier/ActorSkin.h"
#include "core/soldier/FootstepAudio.h"
#include "core/soldier/Hitbox.h"
#include "core/soldier/IdleController.h"
#include "core/soldier/Ladder.h"
#include "core/soldier/Seat.h"
#include "engine/scene/Register.h"

void RegisterCore()
{
    Register<GameManager>(); // reads the keys before anybody acts on them
    Register<ActorController>();
    Register<IdleController>();
    Register<Hurtable>();
    Register<Actor>();
    Register<ActiveRaggy>();
    Register<ActorIk>();
    Register<ActorInfo>();
    Register<ActorSkin>();
    Register<FootstepAudio>();
    Register<Hitbox>();
    Register<Seat>();

    Register<AirdropAnimation>();
    Register<ActorManager>();
    Register<SoundBank>();
    Register<SoundMgr>();
    Register<SpriteActorDatabase>();

    Register<CanRunGameChecker>();
    Register<LevelBounds>();
    Register<LevelGravity>();
    Register<LevelTester>();
    Register<NoGameplayScene>();
    Register<RequireGameVersion>();
    Register<RestartLevel>();
    Register<SceneryCamera>();

    Register<ChangeEmissionAtNight>();
    Register<LevelColorGrading>();
    Register<ReflectionProber>();
    Register<TimeOfDay>();
    Register<DeactivateUnderwater>();
    Register<UnderwaterCamera>();
    Register<WaterLevel>();
    Register<WaterRipples>();
    Register<WaterVolume>();
}
