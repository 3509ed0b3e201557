#pragma once

#include "maps/SceneTraveller.h"

#include <memory>
#include <string>

class ISceneConstructor;

/// Carries a constructor into the next scene.
class SceneConstructorSettings : public SceneTraveller
{
public:
    std::shared_ptr<ISceneConstructor> sceneConstructor;
    std::string sceneToActivate;
};
