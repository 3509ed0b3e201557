/*
 * Binds Vector2, Vector3 and Vector4 to scripts, with their constants, functions and operators.
 * Most rows are instances of shared templates, which gives the three types the same arithmetic.
 * The helpers cover what differs: another order of arguments, radians instead of degrees, or a
 * function the engine has only for three dimensions. Several take non-const references and change
 * them, which is how velocities and axes get back to the caller.
 */
#include "engine/math/Maths.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector4.h"
#include "engine/scene/Time.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>
#include <cmath>

namespace
{
// Handed to scripts as kEpsilon; the helpers here do not compare with it. Constant takes its value
// as a template argument, so it has to stay constexpr.
constexpr float epsilon = 0.00001f;

template <class V>
V SmoothDampFor(const V& from, const V& to, V& velocity, float time, float fastest, float delta)
{
    // Scripts give the top speed before the time step, while the engine's function takes them the
    // other way round. Both are floats, so a mix-up would still compile. The velocity is changed
    // in place and must be passed in again at the next step.
    return SmoothDamp(from, to, velocity, time, delta, fastest);
}
Vector3 SmoothDampNow(const Vector3& from, const Vector3& to, Vector3& velocity, float time, float fastest)
{
    // The short form uses the time of the current frame, so it suits one call per frame. Anything
    // stepped at another pace needs the form with its own deltaTime.
    return SmoothDamp(from, to, velocity, time, Time::delta, fastest);
}

float AngleOnPlane(const Vector2& from, const Vector2& to)
{
    // Puts both vectors on the plane z = 0, so the angle comes from the same function that serves
    // Vector3.
    return Angle(Vector3(from.x, from.y, 0), Vector3(to.x, to.y, 0));
}
Vector2 ClampOnPlane(const Vector2& vector, float longest)
{
    // Shortens without changing the direction: (3, 4) has length 5, so a limit of 2.5 gives (1.5,
    // 2). A vector within the limit comes back untouched, so with a limit of 0 or more a zero
    // vector is not normalized.
    return Length(vector) > longest ? Normalize(vector) * longest : vector;
}
Vector2 ReflectOnPlane(const Vector2& direction, const Vector2& normal)
{
    // Takes away twice the part that lies along the normal: for (1, -1) and the normal (0, 1) the
    // dot product is -1 and the result is (1, 1). The normal must have length 1, or that part is
    // scaled by the square of its length.
    return direction - normal * (2 * Dot(normal, direction));
}

Vector3 RotateByRadians(const Vector3& from, const Vector3& to, float radians, float lengthStep)
{
    // Scripts give the angle in radians and the engine's function takes degrees: 0.5 becomes about
    // 28.65. The step in length has no angle in it and passes through unchanged.
    return RotateTowards(from, to, radians * degreesPerRadian, lengthStep);
}

Vector3 SlerpOn(const Vector3& from, const Vector3& to, float t)
{
    // Length and direction are blended apart. From (2, 0, 0) to (0, 4, 0) at t = 0.5 the length is
    // 3 and the turn 45 of 90 degrees, giving about (2.12, 2.12, 0). Nothing clamps t: at 2 the
    // turn is 180 degrees and the length 6, giving (-6, 0, 0).
    const float length = std::lerp(Length(from), Length(to), t), angle = Angle(from, to);
    const Vector3 axis = Normalize(Cross(from, to));
    // Parallel, opposite and zero vectors have a zero cross product and so no axis to turn about.
    // They are blended along a straight line instead: from (1, 0, 0) to (3, 0, 0) at t = 1.5 gives
    // (4, 0, 0).
    if (axis == Vector3())
        return from + (to - from) * t;
    return Quaternion::AngleAxis(angle * t, axis) * Normalize(from) * length;
}

void OrthoNormalize(Vector3& normal, Vector3& tangent)
{
    // The normal goes first, because the tangent is then projected onto the plane of the finished
    // normal. From (0, 2, 0) and (1, 1, 0) come (0, 1, 0) and (1, 0, 0). The normal keeps its
    // direction and the tangent gives way.
    normal = Normalize(normal);
    tangent = Normalize(ProjectOnPlane(tangent, normal));
}
void OrthoNormalizeAll(Vector3& normal, Vector3& tangent, Vector3& binormal)
{
    OrthoNormalize(normal, tangent);
    const Vector3 third = Cross(normal, tangent);
    // The old binormal only chooses the side; its length and exact direction are lost. With normal
    // (0, 1, 0) and tangent (1, 0, 0) the cross product is (0, 0, -1), so a binormal of (0, 0, 5)
    // gives a dot product of -5 and becomes (0, 0, 1). The cross product of two perpendicular unit
    // vectors has length 1 already, which is why OrthoNormalize must run first.
    binormal = Dot(third, binormal) < 0 ? -third : third;
}

Vector4 Project4(const Vector4& a, const Vector4& b)
{
    // Dividing by the squared length of b means that b need not have length 1: (3, 4, 0, 0) onto
    // (2, 0, 0, 0) is 6 / 4 = 1.5 times b, or (3, 0, 0, 0).
    return b * (Dot(a, b) / Dot(b, b));
}

} // namespace

void ExposeVectors()
{
    // Equals and == are bound to different comparisons, AreSame and AreClose, so they need not
    // agree on nearly equal vectors. Dot has an overload for each vector type, so As must spell
    // out the signature to pick one. The * operator has two rows, because the number may stand on
    // either side.
    ExposeNumbers<Vector2>("Vector2") = {
        {"Vector2()", Make<Vector2>},
        {"Vector2(x, y)", Make<Vector2, float, float>},
        {"x", &Vector2::x},
        {"y", &Vector2::y},
        {"zero", Constant<Vector2{}>},
        {"one", Constant<Vector2{1, 1}>},
        {"right", Constant<Vector2{1, 0}>},
        {"left", Constant<Vector2{-1, 0}>},
        {"up", Constant<Vector2{0, 1}>},
        {"down", Constant<Vector2{0, -1}>},
        {"kEpsilon", Constant<epsilon>},
        {"magnitude", Size<Vector2>},
        {"sqrMagnitude", Square<Vector2>},
        {"normalized", Unit<Vector2>},
        {"Set(newX, newY)", SetAll<Vector2, float, float>},
        {"Normalize()", NormalizeHere<Vector2>},
        {"Scale(scale)", ScaleHere<Vector2>},
        {"SqrMagnitude()", Square<Vector2>},
        {"ToString()", Print<Vector2>},
        {"ToString(format)", PrintAs<Vector2>},
        {"GetHashCode()", HashOf<Vector2>},
        {"Equals(other)", AreSame},
        {"Angle(from, to)", AngleOnPlane},
        {"ClampMagnitude(vector, maxLength)", ClampOnPlane},
        {"Distance(a, b)", Gap<Vector2>},
        {"Dot(lhs, rhs)", As<float(const Vector2&, const Vector2&)>(Dot)},
        {"Lerp(a, b, t)", Between<Vector2>},
        {"LerpUnclamped(a, b, t)", Beyond<Vector2>},
        {"Max(lhs, rhs)", EachOf<Vector2, std::fmax>},
        {"Min(lhs, rhs)", EachOf<Vector2, std::fmin>},
        {"MoveTowards(current, target, maxDistanceDelta)", MoveTowards<Vector2>},
        {"Reflect(inDirection, inNormal)", ReflectOnPlane},
        {"Scale(a, b)", Product<Vector2>},
        {"SmoothDamp(current, target, currentVelocity, smoothTime, maxSpeed, deltaTime)",
         SmoothDampFor<Vector2>},
        {"SqrMagnitude(a)", Square<Vector2>},
        {"+(a, b)", Sum<Vector2>},
        {"-(a, b)", Difference<Vector2>},
        {"-(a)", Negative<Vector2>},
        {"*(a, d)", Product<Vector2, float>},
        {"*(d, a)", Product<float, Vector2>},
        {"/(a, d)", Quotient<Vector2>},
        {"==(lhs, rhs)", AreClose<Vector2>},
    };

    // Slerp goes to the engine's function but SlerpUnclamped to SlerpOn above, so a change to one
    // does not reach the other. In the short SmoothDamp the top speed defaults to infinity, which
    // means no cap. A script may leave out z, so Vector3(1, 2) is (1, 2, 0).
    ExposeNumbers<Vector3>("Vector3") = {
        {"Vector3()", Make<Vector3>},
        {"Vector3(x, y, z = 0)", Make<Vector3, float, float, float>},
        {"x", &Vector3::x},
        {"y", &Vector3::y},
        {"z", &Vector3::z},
        {"zero", Constant<Vector3{}>},
        {"one", Constant<Vector3{1, 1, 1}>},
        {"right", Constant<Vector3{1, 0, 0}>},
        {"left", Constant<Vector3{-1, 0, 0}>},
        {"up", Constant<Vector3{0, 1, 0}>},
        {"down", Constant<Vector3{0, -1, 0}>},
        {"forward", Constant<Vector3{0, 0, 1}>},
        {"back", Constant<Vector3{0, 0, -1}>},
        {"kEpsilon", Constant<epsilon>},
        {"magnitude", Size<Vector3>},
        {"sqrMagnitude", Square<Vector3>},
        {"normalized", Unit<Vector3>},
        {"Set(new_x, new_y, new_z)", SetAll<Vector3, float, float, float>},
        {"Normalize()", NormalizeHere<Vector3>},
        {"Scale(scale)", ScaleHere<Vector3>},
        {"ToString()", Print<Vector3>},
        {"ToString(format)", PrintAs<Vector3>},
        {"GetHashCode()", HashOf<Vector3>},
        {"Angle(from, to)", As<float(const Vector3&, const Vector3&)>(Angle)},
        {"ClampMagnitude(vector, maxLength)", ClampLength},
        {"Cross(lhs, rhs)", Cross},
        {"Dot(lhs, rhs)", As<float(const Vector3&, const Vector3&)>(Dot)},
        {"Distance(a, b)", Gap<Vector3>},
        {"Magnitude(a)", Size<Vector3>},
        {"SqrMagnitude(a)", Square<Vector3>},
        {"Lerp(a, b, t)", Between<Vector3>},
        {"LerpUnclamped(a, b, t)", Beyond<Vector3>},
        {"Slerp(a, b, t)", As<Vector3(const Vector3&, const Vector3&, float)>(Slerp)},
        {"SlerpUnclamped(a, b, t)", SlerpOn},
        {"Max(lhs, rhs)", As<Vector3(const Vector3&, const Vector3&)>(Max)},
        {"Min(lhs, rhs)", As<Vector3(const Vector3&, const Vector3&)>(Min)},
        {"MoveTowards(current, target, maxDistanceDelta)", MoveTowards<Vector3>},
        {"RotateTowards(current, target, maxRadiansDelta, maxMagnitudeDelta)", RotateByRadians},
        {"Normalize(value)", Unit<Vector3>},
        {"OrthoNormalize(normal, tangent)", OrthoNormalize},
        {"OrthoNormalize(normal, tangent, binormal)", OrthoNormalizeAll},
        {"Project(vector, onNormal)", Project},
        {"ProjectOnPlane(vector, planeNormal)", ProjectOnPlane},
        {"Reflect(inDirection, inNormal)", Reflect},
        {"Scale(a, b)", Product<Vector3>},
        {"SmoothDamp(current, target, currentVelocity, smoothTime, maxSpeed = inf)", SmoothDampNow},
        {"SmoothDamp(current, target, currentVelocity, smoothTime, maxSpeed, deltaTime)",
         SmoothDampFor<Vector3>},
        {"+(a, b)", Sum<Vector3>},
        {"-(a, b)", Difference<Vector3>},
        {"-(a)", Negative<Vector3>},
        {"*(a, d)", Product<Vector3, float>},
        {"*(d, a)", Product<float, Vector3>},
        {"/(a, d)", Quotient<Vector3>},
        {"==(lhs, rhs)", AreClose<Vector3>},
    };

    // Left-out z and w are 0, so Vector4(1, 2) is (1, 2, 0, 0). Each spelling of the magnitude is
    // bound to Size and each of its square to Square, so property, method and function agree.
    // Project needs the helper Project4 above.
    ExposeNumbers<Vector4>("Vector4") = {
        {"Vector4()", Make<Vector4>},
        {"Vector4(x, y, z = 0, w = 0)", Make<Vector4, float, float, float, float>},
        {"x", &Vector4::x},
        {"y", &Vector4::y},
        {"z", &Vector4::z},
        {"w", &Vector4::w},
        {"zero", Constant<Vector4{}>},
        {"one", Constant<Vector4{1, 1, 1, 1}>},
        {"kEpsilon", Constant<epsilon>},
        {"magnitude", Size<Vector4>},
        {"sqrMagnitude", Square<Vector4>},
        {"normalized", Unit<Vector4>},
        {"Set(new_x, new_y, new_z, new_w)", SetAll<Vector4, float, float, float, float>},
        {"Normalize()", NormalizeHere<Vector4>},
        {"Scale(scale)", ScaleHere<Vector4>},
        {"SqrMagnitude()", Square<Vector4>},
        {"ToString()", Print<Vector4>},
        {"ToString(format)", PrintAs<Vector4>},
        {"GetHashCode()", HashOf<Vector4>},
        {"Distance(a, b)", Gap<Vector4>},
        {"Dot(a, b)", As<float(const Vector4&, const Vector4&)>(Dot)},
        {"Lerp(a, b, t)", Between<Vector4>},
        {"LerpUnclamped(a, b, t)", Beyond<Vector4>},
        {"Magnitude(a)", Size<Vector4>},
        {"Max(lhs, rhs)", EachOf<Vector4, std::fmax>},
        {"Min(lhs, rhs)", EachOf<Vector4, std::fmin>},
        {"MoveTowards(current, target, maxDistanceDelta)", MoveTowards<Vector4>},
        {"Normalize(a)", Unit<Vector4>},
        {"Project(a, b)", Project4},
        {"Scale(a, b)", Product<Vector4>},
        {"SqrMagnitude(a)", Square<Vector4>},
        {"+(a, b)", Sum<Vector4>},
        {"-(a, b)", Difference<Vector4>},
        {"-(a)", Negative<Vector4>},
        {"*(a, d)", Product<Vector4, float>},
        {"*(d, a)", Product<float, Vector4>},
        {"/(a, d)", Quotient<Vector4>},
        {"==(lhs, rhs)", AreClose<Vector4>},
    };
}
