/*
 * Exposes rotations, rays, planes, 4x4 matrices and boxes to scripts. The tables in ExposeGeometry
 * bind script signatures to engine methods, shared arithmetic templates and the helpers before
 * them, which adapt arguments, check indices and supply overloads. Matrices made from a position,
 * rotation and scale go through PlaceAt, which builds the engine's Matrix and widens it with
 * ToMatrix4. Rays and planes get their directions normalized where they are constructed, and boxes
 * are kept as a center and half sizes, so full sizes from scripts are halved on the way in.
 */
#include "engine/math/Bounds.h"
#include "engine/math/EndlessPlane.h"
#include "engine/math/Matrix4.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <glm/gtc/type_ptr.hpp>

#include <cmath>
#include <cstring>

namespace
{
// The share is not clamped. The turn leading from one rotation to the other has its angle scaled
// and is then applied on top of the start: for a turn of 90 degrees, share 0.5 gives 45, share 2
// gives 180 and share -1 turns 90 degrees backwards.
Quaternion SlerpFreely(const Quaternion& from, const Quaternion& to, float share)
{
    const Quaternion turn = to * Inverse(from);
    return Quaternion::AngleAxis(turn.GetAngle() * share, turn.GetAxis()) * from;
}
Quaternion LerpFreely(const Quaternion& from, const Quaternion& to, float share)
{
    const float side = Dot(from, to) < 0 ? -1.0f : 1.0f; // both signs mean one rotation
    // Blends the four numbers separately, also beyond 0 and 1, and normalizes afterwards because a
    // blend of two unit quaternions is generally shorter than 1: halfway between (1, 0, 0, 0) and
    // (0, 1, 0, 0) the length is about 0.707.
    return Normalize(Each<Quaternion>(
        [&](int i) { return NumbersOf(from)[i] + (NumbersOf(to)[i] * side - NumbersOf(from)[i]) * share; }));
}
void GetAngleAndAxis(const Quaternion& rotation, float& angle, Vector3& axis)
{
    angle = rotation.GetAngle();
    axis = rotation.GetAxis();
}
// A function pointer carries no default arguments, so the form without an up direction needs a
// function of its own.
Quaternion LookAlong(const Vector3& forward)
{
    return Quaternion::LookRotation(forward);
}

// The order of the points decides which way the normal faces. With a at the origin, b at (1, 0, 0)
// and c at (0, 1, 0) the cross product is (0, 0, 1); swapping b and c turns it around. The points
// must not lie on one line, as the product is then zero and gives no direction.
EndlessPlane ThroughPoints(const Vector3& a, const Vector3& b, const Vector3& c)
{
    return EndlessPlane::Through(a, Cross(b - a, c - a));
}
bool MeetPlane(const EndlessPlane& plane, const Ray& ray, float& enter)
{
    return plane.Raycast(ray, enter);
}
// A point exactly on the plane counts as not above, so SameSide groups it with the points below.
bool IsAbove(const EndlessPlane& plane, const Vector3& point)
{
    return plane.GetDistance(point) > 0;
}

// With a direction of length 1, the distances given to GetPoint and returned by raycasts are real
// lengths. The script's direction setter comes through here as well, to keep it so.
Ray AimRay(const Vector3& origin, const Vector3& direction)
{
    return {origin, Normalize(direction)};
}

// Matrices: element (row, column) is values[column * 4 + row].

template <int row, int column>
float GetElement(const Matrix4& m)
{
    // For m03, row 0 and column 3, this is values[12], where ToMatrix4 puts the x of the position.
    return m.values[column * 4 + row];
}
template <int row, int column>
void SetElement(Matrix4& m, float value)
{
    m.values[column * 4 + row] = value;
}

// Returns the index unchanged if it is 0 to 3 and throws otherwise. Callers use it inside the
// address calculation, so a bad index from a script never becomes a read or write outside the 16
// values.
int CheckIndex(int index)
{
    if (index < 0 || index > 3)
        throw ScriptError("a matrix has no row or column " + std::to_string(index));
    return index;
}
Vector4 GetColumn(const Matrix4& m, int index)
{
    // The four numbers of a column lie side by side, so a pointer to the first is enough.
    const float* const column = m.values + CheckIndex(index) * 4;
    return {column[0], column[1], column[2], column[3]};
}
Vector4 GetRow(const Matrix4& m, int index)
{
    return m.GetRow(CheckIndex(index));
}
void SetColumn(Matrix4& m, int index, const Vector4& v)
{
    // Copies the whole vector at once, which relies on Vector4 being exactly four floats in the
    // order x, y, z, w.
    std::memcpy(m.values + CheckIndex(index) * 4, &v, sizeof v);
}
void SetRow(Matrix4& m, int index, const Vector4& v)
{
    // The numbers of a row lie four apart: row 1 is values 1, 5, 9 and 13. A bad index throws in
    // the first round, before anything is written.
    for (int i = 0; i < 4; ++i)
        m.values[i * 4 + CheckIndex(index)] = NumbersOf(v)[i];
}

// Adds up the columns, each weighted by one component of the vector, and keeps the fourth
// component of the result.
Vector4 Transform4(const Matrix4& m, const Vector4& v)
{
    return GetColumn(m, 0) * v.x + GetColumn(m, 1) * v.y + GetColumn(m, 2) * v.z + GetColumn(m, 3) * v.w;
}
// Divides by the fourth component, which a projection needs for its perspective. MultiplyPoint3x4
// leaves the division out, so the two agree only where that component comes out as 1, as it does
// for matrices from PlaceAt.
Vector3 MultiplyPoint(const Matrix4& m, const Vector3& v)
{
    const Vector4 place = m * v;
    return place.GetVector() / place.w;
}
Vector3 MultiplyPoint3x4(const Matrix4& m, const Vector3& v)
{
    return (m * v).GetVector();
}
// The 0 as fourth component cancels the last column, so a direction is rotated and scaled but not
// moved.
Vector3 MultiplyVector(const Matrix4& m, const Vector3& v)
{
    return Transform4(m, {v.x, v.y, v.z, 0}).GetVector();
}

constexpr Matrix4 identity{{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1}};

Matrix4 Transposed(const Matrix4& m)
{
    Matrix4 result;
    // Index i stands for row i % 4 and column i / 4, and the target swaps them: value 7 goes to 13
    // and value 13 to 7, while 0, 5, 10 and 15 stay in place.
    for (int i = 0; i < 16; ++i)
        result.values[i % 4 * 4 + i / 4] = m.values[i];
    return result;
}
float GetDeterminant(const Matrix4& m)
{
    // glm also stores columns first; a determinant would be the same for the transposed matrix
    // anyway.
    return glm::determinant(glm::make_mat4(m.values));
}

Matrix4 PlaceAt(const Vector3& position, const Quaternion& rotation, const Vector3& scale)
{
    return ToMatrix4(Matrix::Place(position, rotation, scale));
}
// Places something at the first point, turned towards the second. This leads from its local space
// to the world; a view matrix would be the inverse.
Matrix4 LookFrom(const Vector3& from, const Vector3& to, const Vector3& up)
{
    return PlaceAt(from, Quaternion::LookRotation(to - from, up), Vector3::one);
}
// The engine's version takes half the width and height and is centered, so the shift for an
// off-center window is written in afterwards. With left 0 and right 10 the half width is 5 and
// values[12] is -1, while -5 and 5 give 0. Left and right must differ, and so must bottom and top,
// because their differences are divisors.
Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far)
{
    Matrix4 m = Matrix4::Orthographic((right - left) / 2, (top - bottom) / 2, near, far);
    m.values[12] = -(right + left) / (right - left);
    m.values[13] = -(top + bottom) / (top - bottom);
    return m;
}

Bounds MakeBox(const Vector3& center, const Vector3& size)
{
    return {center, size / 2};
}
// Rebuilds the box from both corners, so that the opposite one stays put while center and extents
// change. Moving the minimum from 0 to -2 on an axis with maximum 2 shifts the center from 1 to 0
// and raises the extent from 1 to 2.
void SetMin(Bounds& box, const Vector3& min)
{
    box = Bounds::Between(min, box.GetMax());
}
void SetMax(Bounds& box, const Vector3& max)
{
    box = Bounds::Between(box.GetMin(), max);
}
// The amount is added to the full size, half of it on each side, and the center stays: expanding
// by 2 moves every face out by 1.
void Expand(Bounds& box, const Vector3& amount)
{
    box.extents += amount / 2;
}
bool MeetBox(const Bounds& box, const Ray& ray, float& distance)
{
    return box.Raycast(ray, distance);
}
} // namespace

// The three axes become the first three columns and the position the fourth. The fixed numbers
// make the last row 0, 0, 0, 1.
Matrix4 ToMatrix4(const Matrix& m)
{
    return {{m.x.x, m.x.y, m.x.z, 0, m.y.x, m.y.y, m.y.z, 0, m.z.x, m.z.y, m.z.z, 0, m.position.x,
             m.position.y, m.position.z, 1}};
}

void ExposeGeometry()
{
    // Quaternion() gives scripts four zeros, while identity is the engine's own default, so the
    // two must not be merged. Writing eulerAngles replaces the whole rotation. As picks one
    // overload by its signature where a name such as Angle or Lerp is shared by several types.
    ExposeNumbers<Quaternion>("Quaternion") = {
        {"Quaternion()", Constant<Quaternion{0, 0, 0, 0}>},
        {"Quaternion(x, y, z, w)", Make<Quaternion, float, float, float, float>},
        {"x", &Quaternion::x},
        {"y", &Quaternion::y},
        {"z", &Quaternion::z},
        {"w", &Quaternion::w},
        {"eulerAngles", &Quaternion::GetEuler,
         [](Quaternion& rotation, const Vector3& value) { rotation = Quaternion::Euler(value); }},
        {"identity", Constant<Quaternion{}>},
        {"kEpsilon", Constant<0.000001f>},
        {"Set(new_x, new_y, new_z, new_w)", SetAll<Quaternion, float, float, float, float>},
        {"SetFromToRotation(fromDirection, toDirection)",
         [](Quaternion& rotation, const Vector3& from, const Vector3& to) {
             rotation = Quaternion::FromToRotation(from, to);
         }},
        {"SetLookRotation(view)",
         [](Quaternion& rotation, const Vector3& view) { rotation = LookAlong(view); }},
        {"SetLookRotation(view, up)",
         [](Quaternion& rotation, const Vector3& view, const Vector3& up) {
             rotation = Quaternion::LookRotation(view, up);
         }},
        {"ToAngleAxis(angle, axis)", GetAngleAndAxis},
        {"ToString()", Print<Quaternion>},
        {"ToString(format)", PrintAs<Quaternion>},
        {"GetHashCode()", HashOf<Quaternion>},
        {"Equals(other)", AreSame},
        {"Angle(a, b)", As<float(const Quaternion&, const Quaternion&)>(Angle)},
        {"Dot(a, b)", As<float(const Quaternion&, const Quaternion&)>(Dot)},
        {"AngleAxis(angle, axis)", Quaternion::AngleAxis},
        {"Euler(x, y, z)", [](float x, float y, float z) { return Quaternion::Euler(Vector3(x, y, z)); }},
        {"Euler(euler)", Quaternion::Euler},
        {"FromToRotation(fromDirection, toDirection)", Quaternion::FromToRotation},
        {"LookRotation(forward)", LookAlong},
        {"LookRotation(forward, upwards)", Quaternion::LookRotation},
        {"Inverse(rotation)", As<Quaternion(const Quaternion&)>(Inverse)},
        {"Lerp(a, b, t)", As<Quaternion(const Quaternion&, const Quaternion&, float)>(Lerp)},
        {"LerpUnclamped(a, b, t)", LerpFreely},
        {"Slerp(a, b, t)", As<Quaternion(const Quaternion&, const Quaternion&, float)>(Slerp)},
        {"SlerpUnclamped(a, b, t)", SlerpFreely},
        {"RotateTowards(from, to, maxDegreesDelta)",
         As<Quaternion(const Quaternion&, const Quaternion&, float)>(RotateTowards)},
        {"*(lhs, rhs)", Product<Quaternion>},
        {"*(rotation, point)", Product<Quaternion, Vector3>},
        {"==(lhs, rhs)", AreClose<Quaternion>},
    };

    // The origin is written straight into the ray, but a new direction rebuilds it through AimRay.
    ExposeNumbers<Ray>("Ray") = {
        {"Ray()", Make<Ray>},
        {"Ray(origin, direction)", AimRay},
        {"origin", &Ray::origin},
        {"direction", &Ray::direction,
         [](Ray& ray, const Vector3& value) { ray = AimRay(ray.origin, value); }},
        {"GetPoint(distance)", &Ray::GetPoint},
        {"ToString()",
         [](const Ray& ray) { return "Origin: " + Print(ray.origin) + ", Dir: " + Print(ray.direction); }},
        {"ToString(format)",
         [](const Ray& ray, const std::string& format) {
             return "Origin: " + PrintAs(ray.origin, format) + ", Dir: " + PrintAs(ray.direction, format);
         }},
    };

    ExposeNumbers<EndlessPlane>("Plane") = {
        {"Plane()", Make<EndlessPlane>},
        {"Plane(inNormal, inPoint)",
         [](const Vector3& normal, const Vector3& point) { return EndlessPlane::Through(point, normal); }},
        {"Plane(inNormal, d)",
         [](const Vector3& normal, float distance) {
             // Only the normal is normalized and the distance is taken as given: normal (0, 2, 0)
             // with distance 4 becomes (0, 1, 0) with 4, not with 2.
             return EndlessPlane{Normalize(normal), distance};
         }},
        {"Plane(a, b, c)", ThroughPoints},
        {"normal", &EndlessPlane::normal},
        {"distance", &EndlessPlane::distance},
        {"GetDistanceToPoint(inPt)", &EndlessPlane::GetDistance},
        {"GetSide(inPt)", IsAbove},
        {"SameSide(inPt0, inPt1)", [](const EndlessPlane& plane, const Vector3& a,
                                      const Vector3& b) { return IsAbove(plane, a) == IsAbove(plane, b); }},
        {"Raycast(ray, enter)", MeetPlane},
        {"Set3Points(a, b, c)", [](EndlessPlane& plane, const Vector3& a, const Vector3& b,
                                   const Vector3& c) { plane = ThroughPoints(a, b, c); }},
        {"SetNormalAndPosition(inNormal, inPoint)",
         [](EndlessPlane& plane, const Vector3& normal, const Vector3& point) {
             plane = EndlessPlane::Through(point, normal);
         }},
        {"ToString()",
         [](const EndlessPlane& plane) {
             return "(normal:" + Print(plane.normal) + ", distance:" + std::to_string(plane.distance) + ")";
         }},
    };

    // The digits in m00 to m33 are row, then column, the same order as the template arguments.
    // Inverse, transpose and determinant are offered both as properties of a matrix and as
    // functions taking one, with the same code behind them. Comparison with identity uses
    // AreClose, as == does.
    ExposeNumbers<Matrix4>("Matrix4x4") = {
        {"Matrix4x4()", Make<Matrix4>},
        {"identity", Constant<identity>},
        {"zero", Constant<Matrix4{}>},
        {"m00", GetElement<0, 0>, SetElement<0, 0>},
        {"m01", GetElement<0, 1>, SetElement<0, 1>},
        {"m02", GetElement<0, 2>, SetElement<0, 2>},
        {"m03", GetElement<0, 3>, SetElement<0, 3>},
        {"m10", GetElement<1, 0>, SetElement<1, 0>},
        {"m11", GetElement<1, 1>, SetElement<1, 1>},
        {"m12", GetElement<1, 2>, SetElement<1, 2>},
        {"m13", GetElement<1, 3>, SetElement<1, 3>},
        {"m20", GetElement<2, 0>, SetElement<2, 0>},
        {"m21", GetElement<2, 1>, SetElement<2, 1>},
        {"m22", GetElement<2, 2>, SetElement<2, 2>},
        {"m23", GetElement<2, 3>, SetElement<2, 3>},
        {"m30", GetElement<3, 0>, SetElement<3, 0>},
        {"m31", GetElement<3, 1>, SetElement<3, 1>},
        {"m32", GetElement<3, 2>, SetElement<3, 2>},
        {"m33", GetElement<3, 3>, SetElement<3, 3>},
        {"determinant", GetDeterminant},
        {"inverse", As<Matrix4(const Matrix4&)>(Inverse)},
        {"transpose", Transposed},
        {"isIdentity", [](const Matrix4& m) { return AreClose(m, identity); }},
        {"GetColumn(i)", GetColumn},
        {"GetRow(i)", GetRow},
        {"SetColumn(i, v)", SetColumn},
        {"SetRow(i, v)", SetRow},
        {"MultiplyPoint(v)", MultiplyPoint},
        {"MultiplyPoint3x4(v)", MultiplyPoint3x4},
        {"MultiplyVector(v)", MultiplyVector},
        {"SetTRS(pos, q, s)", [](Matrix4& m, const Vector3& position, const Quaternion& rotation,
                                 const Vector3& scale) { m = PlaceAt(position, rotation, scale); }},
        {"ToString()", Print<Matrix4>},
        {"ToString(format)", PrintAs<Matrix4>},
        {"GetHashCode()", HashOf<Matrix4>},
        {"Determinant(m)", GetDeterminant},
        {"Inverse(m)", As<Matrix4(const Matrix4&)>(Inverse)},
        {"Transpose(m)", Transposed},
        {"LookAt(from, to, up)", LookFrom},
        {"Ortho(left, right, bottom, top, zNear, zFar)", Orthographic},
        {"Perspective(fov, aspect, zNear, zFar)", Matrix4::Perspective},
        {"Scale(v)", [](const Vector3& scale) { return PlaceAt({}, {}, scale); }},
        {"Translate(v)", [](const Vector3& place) { return PlaceAt(place, {}, Vector3::one); }},
        {"TRS(pos, q, s)", PlaceAt},
        {"*(lhs, rhs)", Product<Matrix4>},
        {"*(lhs, v)", Transform4},
        {"==(lhs, rhs)", AreClose<Matrix4>},
    };

    // Expand exists twice under one signature: a single number is spread over all three axes, a
    // vector is used as it is. SqrDistance measures to the closest point of the box, so it is 0
    // where that point is the given one.
    ExposeNumbers<Bounds>("Bounds") = {
        {"Bounds()", Make<Bounds>},
        {"Bounds(center, size)", MakeBox},
        {"center", &Bounds::center},
        {"extents", &Bounds::extents},
        {"min", &Bounds::GetMin, SetMin},
        {"max", &Bounds::GetMax, SetMax},
        {"size", &Bounds::GetSize, [](Bounds& box, const Vector3& size) { box.extents = size / 2; }},
        {"ClosestPoint(point)", &Bounds::GetClosestPoint},
        {"Contains(point)", &Bounds::Contains},
        {"Encapsulate(point)", [](Bounds& box, const Vector3& point) { box.Encapsulate(point); }},
        {"Encapsulate(bounds)", [](Bounds& box, const Bounds& other) { box.Encapsulate(other); }},
        {"Expand(amount)", [](Bounds& box, float amount) { Expand(box, Vector3::one * amount); }},
        {"Expand(amount)", Expand},
        {"IntersectRay(ray)",
         [](const Bounds& box, const Ray& ray) {
             // Raycast insists on somewhere to put the distance, but this overload answers only
             // whether the box was hit.
             float distance;
             return box.Raycast(ray, distance);
         }},
        {"IntersectRay(ray, distance)", MeetBox},
        {"Intersects(bounds)", &Bounds::Overlaps},
        {"SetMinMax(min, max)",
         [](Bounds& box, const Vector3& min, const Vector3& max) { box = Bounds::Between(min, max); }},
        {"SqrDistance(point)",
         [](const Bounds& box, const Vector3& point) { return Square(box.GetClosestPoint(point) - point); }},
        {"ToString()",
         [](const Bounds& box) {
             return "Center: " + Print(box.center) + ", Extents: " + Print(box.extents);
         }},
        {"ToString(format)",
         [](const Bounds& box, const std::string& format) {
             return "Center: " + PrintAs(box.center, format) + ", Extents: " + PrintAs(box.extents, format);
         }},
        {"GetHashCode()", HashOf<Bounds>},
        {"==(lhs, rhs)", AreClose<Bounds>},
    };
}
