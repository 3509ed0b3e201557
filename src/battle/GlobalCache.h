#pragma once

#include "core/GameObjectPool.h"

class Camera;

/// What many ask for in every frame, and what is made so often that it is used again.
struct GlobalCache
{
    static Ref<Camera> GetMainCamera(); // as it was when this frame first asked
    static void CleanWhenLevelChanged() { bloodParticle.Clean(); }

    static inline GameObjectPool bloodParticle{30};
};
