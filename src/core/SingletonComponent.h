#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/World.h"

/// The one component of its class for as long as it exists. Later ones end themselves, with their whole
/// object.
template <class T>
class SingletonComponent : public Behaviour
{
public:
    static Ref<T> GetInstance() { return instance; } // perhaps none

    void Awake() override
    {
        if (instance)
            DestroyNow(GetGameObject());
        else
            instance = static_cast<T&>(*this);
    }

private:
    static inline Ref<T> instance;
};
