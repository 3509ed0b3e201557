#pragma once

#include "engine/math/Maths.h"
#include "engine/scene/Sequence.h"
#include "engine/scene/types/RecordType.h"

#include <string>

/// What the loading screen shows while a scene is built.
struct SceneConstructionProgress
{
    static void Describe(Class<SceneConstructionProgress>& type);
    SceneConstructionProgress() = default;
    SceneConstructionProgress(std::string status, float progress)
        : status(std::move(status)), progress(Clamp01(progress))
    {
    }

    std::string status;
    float progress = 0;
};

/// Fills a scene that has just been opened, a little in each frame.
class ISceneConstructor
{
public:
    virtual ~ISceneConstructor() = default;
    virtual void StartSceneConstruction() = 0;
    virtual Sequence<SceneConstructionProgress> ConstructSceneAsync() = 0; // each step is a frame of work
    virtual void EndSceneConstruction() = 0;                               // when the loading screen has gone
};
