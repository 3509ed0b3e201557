#pragma once

#include "engine/scene/Ref.h"

class GameObject;
class LevelClickable;
template <class T>
class Class;

/// Lets battalions go from one level to another, and back.
struct LevelClickableConnection
{
    static void Describe(Class<LevelClickableConnection>& type);

    Ref<LevelClickable> a, b;
    Ref<GameObject> indicator; // is seen between them
    bool isEnabled = true;
};
