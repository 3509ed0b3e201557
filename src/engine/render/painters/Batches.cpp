/*
 * Sorts instances into one list per pair of solid and kind of light, keeping the lists' memory
 * between uses. Clear sizes the lists, so it has to run before Get or Add.
 */
#include "engine/render/painters/Batches.h"

#include "engine/render/meshes/Solid.h"

void Instance::Face(const Vector3& eye)
{
    const Vector3 way = eye - GetMiddle();
    // Turns round each axis that points away from the eye; the middle, in column 3, stays.
    for (int axis = 0; axis < 3; ++axis)
        if (rows[0][axis] * way.x + rows[1][axis] * way.y + rows[2][axis] * way.z < 0)
            for (float(&row)[4] : rows)
                row[axis] = -row[axis];
}

void Batches::Clear()
{
    lists.resize(Solid::GetAll().size() * Lighting::KindCount);
    for (InstanceList& list : lists)
        list.count = 0;
    specials.clear();
}

InstanceList& Batches::Get(int solid, int lighting)
{
    return lists[solid * Lighting::KindCount + lighting];
}

void Batches::Add(int number, int lighting, const Instance& instance, const Vector3& eye)
{
    const Solid& solid = Solid::GetAll()[number];
    Instance& copy = Get(solid.half < 0 ? number : solid.half, lighting).Add();
    copy = instance;
    if (solid.half >= 0 || solid.isHalf)
        copy.Face(eye);
}
