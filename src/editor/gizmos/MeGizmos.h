/*
 * Awake makes this component the static instance, through which other code reaches the three
 * prefabs; before that it is empty.
 */
#pragma once

#include "editor/gizmos/TransformGizmo.h"

/// The templates of all handles.
class MeGizmos : public Behaviour
{
public:
    static void Describe(Class<MeGizmos>& type);

    void Awake() override { instance = *this; }

    static inline Ref<MeGizmos> instance;

    Ref<TranslateGizmo> translateGizmoPrefab;
    Ref<RotateGizmo> rotateGizmoPrefab;
    Ref<ScaleGizmo> scaleGizmoPrefab;
};
