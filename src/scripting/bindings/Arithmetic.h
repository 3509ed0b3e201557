/*
 * Generic arithmetic on value types made of floats, written as templates so that a binding row can
 * name a function for its type. Component-wise work goes through Each, which reads the operands as
 * a plain run of floats with NumbersOf; the rest leans on the types' own operators, Length and
 * Dot. Printing and hashing hand that same run and its length to two functions that are no
 * templates.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector4.h"

class ScriptValue;

#include <string>

// What vectors and colours have in common, for rows: {"+(a, b)", Sum<Vector3>}.

/// Their numbers, one after the other.
template <class V>
constexpr int sizeOf = sizeof(V) / sizeof(float);
template <class V>
const float* NumbersOf(const V& value)
{
    return reinterpret_cast<const float*>(&value);
}

// The type must hold nothing but floats: padding or another member would be counted by sizeOf and
// overwritten here.
template <class V, class Work>
V Each(const Work& work)
{
    V result;
    for (int i = 0; i < sizeOf<V>; ++i)
        reinterpret_cast<float*>(&result)[i] = work(i);
    return result;
}

template <auto value>
auto Constant()
{
    return value;
}

template <class A, class B = A>
auto Sum(const A& a, const B& b)
{
    return a + b;
}
template <class A, class B = A>
auto Difference(const A& a, const B& b)
{
    return a - b;
}
template <class A, class B = A>
auto Product(const A& a, const B& b)
{
    // With the number on the left the operands are swapped, so 2 * v is worked out as v * 2 and
    // the type needs just one operator.
    if constexpr (std::is_same_v<A, float>)
        return b * a;
    else
        return a * b;
}
template <class V>
V Quotient(const V& a, float b)
{
    return Each<V>([&](int i) { return NumbersOf(a)[i] / b; });
}
template <class V>
V Negative(const V& a)
{
    return a * -1.0f;
}
template <class V>
bool AreClose(const V& a, const V& b)
{
    float square = 0;
    for (int i = 0; i < sizeOf<V>; ++i)
        square += (NumbersOf(a)[i] - NumbersOf(b)[i]) * (NumbersOf(a)[i] - NumbersOf(b)[i]);
    // This is the squared distance, so the limit means less than 0.00001 apart.
    return square < 1e-10f;
}

template <class V>
float Size(const V& a)
{
    return Length(a);
}
template <class V>
float Square(const V& a)
{
    return Dot(a, a);
}
template <class V>
float Gap(const V& a, const V& b)
{
    return Length(a - b);
}
template <class V>
V Unit(const V& a)
{
    const float length = Length(a);
    // A vector of length 0.00001 or less gives V() instead of a division by nearly zero.
    return length > 1e-5f ? a * (1 / length) : V();
}
template <class V>
V Beyond(const V& a, const V& b, float t)
{
    // t isn't limited here: from 2 to 4 with t = 1.5 gives 5, while Between stops at 4.
    return a + (b - a) * t;
}
template <class V>
V Between(const V& a, const V& b, float t)
{
    return Beyond(a, b, Clamp01(t));
}
template <class V, float (*choose)(float, float)>
V EachOf(const V& a, const V& b)
{
    return Each<V>([&](int i) { return choose(NumbersOf(a)[i], NumbersOf(b)[i]); });
}

template <class V, class... A>
void SetAll(V& a, A... numbers)
{
    a = {numbers...};
}
template <class V>
void NormalizeHere(V& a)
{
    a = Unit(a);
}
template <class V>
void ScaleHere(V& a, const V& scale)
{
    a = a * scale;
}

std::string PrintNumbers(const float* numbers, int count, const std::string& format);
int HashNumbers(const float* numbers, int count);

template <class V>
std::string PrintAs(const V& a, const std::string& format)
{
    return PrintNumbers(NumbersOf(a), sizeOf<V>, format);
}
template <class V>
std::string Print(const V& a)
{
    return (std::is_same_v<V, Color> ? "RGBA" : "") + PrintAs(a, std::is_same_v<V, Color> ? "F3" : "F1");
}
template <class V>
int HashOf(const V& a)
{
    return HashNumbers(NumbersOf(a), sizeOf<V>);
}

float ToGamma(float tone); // from linear light, and back
float ToLinear(float tone);
Color FromHsv(float hue, float saturation, float value, bool hdr);

bool AreSame(const ScriptValue& a, const ScriptValue& b); // as scripts compare them
