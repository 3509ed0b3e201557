#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

/// Knows where soldiers find cover in the level.
class CoverManager : public Behaviour
{
public:
    void Awake() override { instance = *this; }

    void StartGame() {}
    static bool IsInCqcCell(const Vector3&) { return false; } // where houses stand close together

    static inline Ref<CoverManager> instance;
};
