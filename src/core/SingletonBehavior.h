#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"

/// The one component of its class, which outlives all scenes. Whoever asks for it makes it if need be.
template <class T>
class SingletonBehavior : public Behaviour
{
public:
    static T& GetInstance()
    {
        if (!instance)
            instance = GameObject::Create(classOf<T>->name).template AddComponent<T>();
        return *instance;
    }

    void Awake() override
    {
        if (!instance)
            instance = static_cast<T&>(*this);
        Scene::Keep(GetGameObject());
    }

private:
    static inline Ref<T> instance;
};
