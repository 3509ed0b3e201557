#pragma once

struct Vector3;

/// What the water throws up.
struct Splashes
{
    static void CreateBulletSplashEffect(const Vector3& position);
    static void CreateSplashEffect(bool large, const Vector3& position); // of a fall, or of a step
};
