/*
 * Places every strut that has both its ends.
 */
#include "engine/animation/Strut.h"

#include "engine/scene/Active.h"
#include "engine/scene/Transform.h"

void Strut::Describe(Class<Strut>& type)
{
    type.Field("from", &Strut::from);
    type.Field("awayFrom", &Strut::awayFrom);
}

void Strut::UpdateAll()
{
    EachActive<Strut>([](Strut& strut) {
        if (!strut.from || !strut.awayFrom)
            return;
        const Vector3 place = strut.from->GetPosition(), up = place - strut.awayFrom->GetPosition();
        // Borrowing this axis fixes the twist about y. The cross product is perpendicular to up,
        // so y keeps exactly to the line.
        const Vector3 side = strut.awayFrom->GetRight();
        strut.GetTransform().SetPositionAndRotation(place, Quaternion::LookRotation(Cross(side, up), up));
    });
}
