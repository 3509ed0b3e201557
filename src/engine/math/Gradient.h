#pragma once

#include "engine/math/Color.h"

#include <vector>

class MemberType;
template <class M>
struct TypeTag;

/// Colours along a way from 0 to 1, blended between the points; level before the first and beyond the last.
struct Gradient
{
    struct Point
    {
        float at;
        Color color;
        bool operator==(const Point&) const = default;
    };
    std::vector<Point> points; // in ascending order

    Color Evaluate(float at) const; // white without points
    bool operator==(const Gradient&) const = default;
};

const MemberType& TypeFor(TypeTag<Gradient>); // written as [[at, "colour"], ...]
