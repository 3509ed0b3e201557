/*
 * Looks the main camera up once a frame, and again if the one it keeps is gone.
 */
#include "battle/GlobalCache.h"

#include "battle/CurrentBattle.h"
#include "engine/render/Camera.h"
#include "engine/scene/Time.h"

Ref<Camera> GlobalCache::GetMainCamera()
{
    static Ref<Camera> camera;
    static long frame = -1;
    if (std::exchange(frame, Time::frame) != Time::frame || !camera)
        camera = CurrentBattle::GetMainCamera();
    return camera;
}
