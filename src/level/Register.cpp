/*
 * Tells the engine which component types a level may hold, one call for each, and which names it
 * is to pass over. The order of the calls matters for the followers at the end, which have to come
 * after what they follow. A new type needs its header above and its line in the right group below.
 */
#include "level/Register.h"

#include "engine/content/PassedOver.h"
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
#include "level/SurfaceAudio.h"
#include "level/TimeOfDay.h"
#include "level/UvOffset.h"
#include "level/Valley.h"
#include "level/WaterEffects.h"
#include "level/WaterLevel.h"
#include "level/scenery/Flickering.h"
#include "level/scenery/Followers.h"
#include "level/scenery/GenericImageEffect.h"
#include "level/scenery/Motions.h"
#include "level/scenery/ParticleSeeds.h"
#include "level/scenery/SceneCameras.h"
#include "level/scenery/SpecialEffect.h"
#include "level/scenery/Surfaces.h"
#include "level/scenery/WindDirection.h"

void RegisterLevel()
{
    // These are the classes of SilentComponents.h, and none of them is registered below. They
    // stand here as text, so the compiler does not notice when a class is renamed and its name
    // here is not.
    passedOver = {"HardCrocMeme",
                  "MenuActor",
                  "StaticFrictionTest",
                  "LoadLightMap",
                  "PositionLight",
                  "CellBlock",
                  "TerrainNormalMapGenerator",
                  "TerrainTexturer",
                  "GotoMe",
                  "Rocky",
                  "GetImage",
                  "BannerHight"};
    Register<BaseDummyObj>();
    Register<CanRunGameChecker>();
    Register<HideMouseAtStart>();
    // LevelBounds has no field to describe: it works out its box from its own transform in Awake.
    // It is registered all the same, as a level has to be able to hold it.
    Register<LevelBounds>();
    Register<DetailObjectQuality>();
    Register<Lifetime>();
    Register<AutoDestroy>();
    // It moves its object in LateUpdate, and so stands ahead of the followers at the end.
    Register<RaycastToGround>();
    Register<LevelGravity>();
    Register<NoGameplayScene>();
    Register<RequireGameVersion>();
    Register<RestartLevel>();
    Register<SceneryCamera>();
    Register<Spawner>();
    Register<TakeScreenshot>();
    Register<ChangeEmissionAtNight>();
    Register<LevelColorGrading>();
    Register<ReflectionProber>();
    // Only components are listed. SurfaceSounds and Atmosphere have a Describe too, but they are
    // values inside SurfaceAudio and TimeOfDay and are reached through the fields of those.
    Register<SurfaceAudio>();
    Register<TimeOfDay>();
    Register<Valley>();
    Register<DeactivateUnderwater>();
    Register<UnderwaterCamera>();
    Register<WaterLevel>();
    Register<WaterRipples>();
    Register<WaterVolume>();
    Register<UvOffset>();
    Register<UvAutoScroll>();
    Register<OwnerIndicator>();
    Register<Activator>();
    Register<KickActivator>();

    Register<WindDirection>();
    Register<Windvane>();
    Register<LightFlicker>();
    Register<FlareFlicker>();
    Register<FlareEffect>();
    Register<EmissionBlink>();
    Register<RandomParticleSeed>();
    Register<ForceParticleSeed>();
    Register<SpecialEffect>();
    Register<GenericImageEffect>();
    Register<ForceRenderQueue>();
    Register<SetSharedMaterialDefaultRenderqueue>();
    Register<VertexRedToAlpha>();
    Register<CubeAutoUv>();
    Register<ScalableModel>();

    Register<CameraAutoClippingPlanes>();
    Register<CameraSway>();
    Register<CameraFovDriver>();
    Register<CopyCameraFov>();
    Register<LookAtCamera>();
    Register<minimapCam>();

    // A type that moves things which others may follow belongs here, and not below the followers.
    Register<ConstantForce>();
    Register<Rotate>();
    Register<SineHover>();
    Register<MoveToLayer>();
    Register<DeactivateIngame>();
    Register<MoveToAndSetParent>();
    Register<InheritDeltaPosition>(); // these come after whatever they follow
    Register<InheritDeltaRotation>();
    Register<CopyRotation>();
    Register<KeepScale>();
    Register<ForceHeight>();
}
