#pragma once

#include "engine/scene/Class.h"

class GameObject;
class Object;
class Transform;

/// What scripts have made lies outside of Lua's memory. It is counted for as long as it lives, and has a
/// limit.
class Creations
{
public:
    static void Note(Object& made, int size = 1); // throws, and destroys it, when there is too much already
    static GameObject& Note(GameObject& made);    // with all that is in it
    static bool Contain(const Transform& place);  // it lies in something that a script has made
    static void OnGameStart();                    // what an earlier game has left goes
    static void OnLevelEnd();                     // assets go, whose objects are gone as well

    static inline int most = 50'000;
};

template <class T>
T& Made(T& object, int size = 1)
{
    Creations::Note(object, size);
    return object;
}

/// A component that lies in no object: its settings work, and whatever needs the object fails.
template <class T>
T& MakeDetached()
{
    return Made(static_cast<T&>(*classOf<T>->create()));
}
