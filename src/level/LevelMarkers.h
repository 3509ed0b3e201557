#pragma once

#include "engine/math/Bounds.h"
#include "engine/scene/Behaviour.h"

// Small things that levels carry to tell the game something.

/// Opens the scene anew when I is pressed.
class RestartLevel : public Behaviour
{
public:
    void Update() override;
};

/// Nobody fights in a scene that holds one.
class NoGameplayScene : public Component
{
};

/// Stays when its scene goes.
class CanRunGameChecker : public Component
{
public:
    void Awake() override;
};

/// The box that belongs to the battle: as large as its object. It can't be seen.
class LevelBounds : public Component
{
public:
    void Awake() override;
    void SetupBounds();
    static bool IsInside(const Vector3& point); // everywhere, in a level without bounds

    static inline Ref<LevelBounds> instance;

    Bounds bounds;
};

/// How strongly a level pulls.
class LevelGravity : public Component
{
public:
    static void Describe(Class<LevelGravity>& type);

    Vector3 gravity{0, -9.81f, 0}; // metres per second squared
};

/// Remembers how dense small plants are, and how far they are seen.
class DetailObjectQuality : public Component
{
public:
    void Awake() override;
    void ApplyQuality() {} // the settings see to it

    static inline Ref<DetailObjectQuality> instance;

    float maxDensity = 0, maxDistance = 0;
};

/// The oldest game in which a mod works.
class RequireGameVersion : public Component
{
public:
    static void Describe(Class<RequireGameVersion>& type);

    int version = 21;
};
