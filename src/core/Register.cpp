#include "core/Register.h"

#include "core/ActiveRaggy.h"
#include "core/Actor.h"
#include "core/ActorIk.h"
#include "core/ActorInfo.h"
#include "core/ActorManager.h"
#include "core/ActorSkin.h"
#include "core/AirdropAnimation.h"
#include "core/ChangeEmissionAtNight.h"
#include "core/FootstepAudio.h"
#include "core/GameManager.h"
#include "core/Hitbox.h"
#include "core/IdleController.h"
#include "core/Ladder.h"
#include "core/LevelColorGrading.h"
#include "core/LevelMarkers.h"
#include "core/SceneryCamera.h"
#include "core/Seat.h"
#include "core/SoundBank.h"
#include "core/SoundMgr.h"
#include "core/SpriteActorDatabase.h"
#include "core/TimeOfDay.h"
#include "core/WaterEffects.h"
#include "core/WaterLevel.h"
#include "engine/scene/Register.h"

void RegisterCore()
{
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
    Register<GameManager>();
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
    Register<TimeOfDay>();
    Register<DeactivateUnderwater>();
    Register<UnderwaterCamera>();
    Register<WaterLevel>();
    Register<WaterRipples>();
    Register<WaterVolume>();
}
