#pragma once

#include "engine/math/Vector4.h"

#include <vector>

struct Instance;

/// The boxes that cover most of a picture, and what they hide from its eye.
class Blinds
{
public:
    explicit Blinds(const Vector3& eye) : eye(eye) {}
    void Add(const Instance& box);
    bool Hide(const Vector3& middle, float radius) const;

private:
    struct Blind
    {
        float size = 0; // on a sphere of one metre around the eye
        int count = 0;
        Vector4 planes[9] = {}; // around all that it hides, pointing inwards
    };

    Vector3 eye;
    std::vector<Blind> blinds;
};
