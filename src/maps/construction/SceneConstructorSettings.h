#pragma once

#include "engine/scene/Behaviour.h"

#include <memory>

class ISceneConstructor;

/// Carries a constructor into the next scene, and goes with the one after that if nobody wanted it.
class SceneConstructorSettings : public Behaviour
{
public:
    void PersistToNextScene();

    std::shared_ptr<ISceneConstructor> sceneConstructor;
    std::string sceneToActivate;
    bool persist = false;
};
