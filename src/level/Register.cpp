#include "level/Register.h"

#include "engine/scene/Register.h"
#include "level/ChangeEmissionAtNight.h"
#include "level/Conveniences.h"
#include "level/KickActivator.h"
#include "level/LevelColorGrading.h"
#include "level/LevelMarkers.h"
#include "level/Lifetime.h"
#include "level/OwnerIndicator.h"
#include "level/RaycastToGround.h"
#include "level/ReflectionProber.h"
#include "level/SceneryCamera.h"
#include "level/SilentComponents.h"
#include "level/SurfaceAudio.h"
#include "level/TimeOfDay.h"
#include "level/UvOffset.h"
#include "level/WaterEffects.h"
#include "level/WaterLevel.h"

void RegisterLevel()
{
    Register<BaseDummyObj>();
    Register<CanRunGameChecker>();
    Register<HideMouseAtStart>();
    Register<LevelBounds>();
    Register<Lifetime>();
    Register<RaycastToGround>();
    Register<LevelGravity>();
    Register<NoGameplayScene>();
    Register<RequireGameVersion>();
    Register<HardCrocMeme>();
    Register<MenuActor>();
    Register<StaticFrictionTest>();
    Register<LoadLightMap>();
    Register<PositionLight>();
    Register<GotoMe>();
    Register<Rocky>();
    Register<GetImage>();
    Register<BannerHight>();
    Register<RestartLevel>();
    Register<SceneryCamera>();
    Register<Spawner>();
    Register<TakeScreenshot>();
    Register<ChangeEmissionAtNight>();
    Register<LevelColorGrading>();
    Register<ReflectionProber>();
    Register<SurfaceAudio>();
    Register<TimeOfDay>();
    Register<DeactivateUnderwater>();
    Register<UnderwaterCamera>();
    Register<WaterLevel>();
    Register<WaterRipples>();
    Register<WaterVolume>();
    Register<UvOffset>();
    Register<OwnerIndicator>();
    Register<Activator>();
    Register<KickActivator>();
}
