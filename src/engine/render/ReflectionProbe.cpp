/*
 * Takes six tiny pictures around a probe and keeps the average light of each for reflections. Find
 * offers only probes that have rendered, so Render has to come first.
 */
#include "engine/render/ReflectionProbe.h"

#include "engine/render/Camera.h"
#include "engine/render/Daylight.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Active.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <cmath>

void ReflectionProbe::Describe(Class<ReflectionProbe>& type)
{
    type.Field("size", &ReflectionProbe::size);
}

const ReflectionProbe* ReflectionProbe::Find(const Vector3& eye)
{
    const ReflectionProbe* found = nullptr;
    EachActive<ReflectionProbe>([&](const ReflectionProbe& probe) {
        // Doubled, to compare with the whole size: a box of 10 reaches 5 metres each way. It stays
        // along the world's axes however the object turns, and where boxes overlap the last one
        // visited wins.
        const Vector3 away = (eye - probe.GetTransform().GetPosition()) * 2, &size = probe.size;
        if (probe.knows && std::fabs(away.x) < size.x && std::fabs(away.y) < size.y &&
            std::fabs(away.z) < size.z)
            found = &probe;
    });
    return found;
}

namespace
{
Vector3 GetAverage(const Picture& picture)
{
    Vector3 sum;
    for (std::size_t i = 0; i < picture.pixels.size(); i += 4)
    {
        const unsigned char* const pixel = &picture.pixels[i];
        // Turned into linear light before adding, since an average of the stored values would come
        // out too dark.
        sum += ToLight({static_cast<float>(pixel[0]) / 255, static_cast<float>(pixel[1]) / 255,
                        static_cast<float>(pixel[2]) / 255, 1});
    }
    return sum * (4 / static_cast<float>(picture.pixels.size()));
}
} // namespace

void ReflectionProbe::Render()
{
    if (!Painter::Find())
        return;
    constexpr int side = 16;
    Picture& picture = Picture::Create(side, side);
    Camera& eye = GameObject::Create("Probe").AddComponent<Camera>();
    eye.target = picture;
    // A square picture of 90 degrees covers one side of a cube, so six of them see everything
    // once.
    eye.fieldOfView = 90;
    eye.shadowRange = 0;
    eye.GetTransform().SetPosition(GetTransform().GetPosition());
    for (int i = 0; i < 6; ++i)
    {
        eye.GetTransform().SetRotation(Quaternion::LookRotation(directions[i]));
        eye.Render();
        picture.Read();
        // Entries follow the order of directions.
        seen[i] = GetAverage(picture);
    }
    knows = true;
    DestroyNow(eye.GetGameObject());
    DestroyNow(picture);
}
