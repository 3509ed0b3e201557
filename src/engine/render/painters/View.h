#pragma once

#include "engine/math/Matrix4.h"
#include "engine/scene/Layer.h"

#include <cstdint>
#include <vector>

class Component;

/// What one camera sees, and how finely.
struct View
{
    Matrix eye;
    Matrix4 toScreen = {};
    Vector4 planes[5] = {}; // of the picture's edges, pointing inwards
    Matrix rays = {}; // from the eye to the picture's right and upper edge and to its middle, a metre ahead
    float width = 0, height = 0;
    float rise = 0;          // metres from the middle to the upper edge, a metre away
    float pixels = 0;        // that a metre seems to cover there: fewer if detail is to be saved
    float clearing = 0;      // metres before the eye in which no leaves are drawn
    bool allowsGlare = true; // lights may outshine white
    bool isOrthographic = false;
    LayerMask layers = {};

    bool Sees(const Vector3& middle, float radius) const;
    bool Sees(const Component& component) const; // as far as layers decide it
    float GetPixels(const Vector3& middle, float radius) const;
    Vector3 GetViewpoint() const; // where its lines of sight meet
};

/// The region that the shadowed light covers.
struct ShadowView
{
    Matrix4 toMap = {};
    Vector3 source;  // of the light, or a place far away towards it
    float range = 0; // metres from its middle to its edge; 0: a light with a place, all around it
    float reach = 0; // metres from a light with a place, beyond which it throws no shadows worth drawing
    int size = 0;    // pixels; 0: there are no shadows

    float GetPixels(const Vector3& middle, float radius) const; // 0: outside
};

/// Which places need more than sun and sky. All others are drawn by cheaper programs.
struct Lighting
{
    enum Kind
    {
        Plain = 0,
        Shadows = 1, // on the shadow map
        Lamps = 2,   // within reach of a lamp
        KindCount = 4
    };
    int GetKind(const Vector3& middle, float radius) const;

    ShadowView shadow;
    std::vector<Vector4> lamps; // w: reach
};
