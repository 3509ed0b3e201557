/*
 * Once asked, carries its object through one scene load, which clears the flag; the load after
 * that destroys it.
 */
#include "maps/SceneTraveller.h"

#include "engine/scene/Scene.h"
#include "engine/scene/World.h"

#include <utility>

void SceneTraveller::PersistToNextScene()
{
    if (std::exchange(persist, true))
        return;
    Scene::Keep(GetGameObject());
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) {
        if (!std::exchange(persist, false))
            DestroyNow(GetGameObject());
    });
}
