/*
 * Scatters clouds in a wide ring around its object when it awakes, each a child with a mesh of
 * balls of its own. Awake draws all chances from one seeded generator and lets Heap build the mesh
 * before handing it to the child's renderer. As these meshes are made with new for one cloud each,
 * OnDestroy destroys them along with the clouds. With the stage closed nothing is made.
 */
#include "engine/render/painters/Clouds.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Solid.h"
#include "engine/render/meshes/Stage.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"

#include <cmath>
#include <random>

void Clouds::Describe(Class<Clouds>& type)
{
    type.Field("count", &Clouds::count);
    type.Field("seed", &Clouds::seed);
    type.Field("color", &Clouds::color);
    type.Field("glow", &Clouds::glow);
    type.Field("shade", &Clouds::shade).Range(0, 1);
    type.Field("material", &Clouds::material);
}

namespace
{
struct Chance
{
    float operator()(float from, float to)
    {
        // Uses the low 16 bits, so the result starts at from and stops just short of to: chance(0,
        // 4) cut to a whole number gives 0 to 3.
        return from + (to - from) * static_cast<float>(random() & 0xffff) / 65536;
    }
    std::mt19937 random;
};

/// Two rows of balls along its longer side, those above smaller and closer together.
Mesh& Heap(Chance& chance, const Vector3& side, float scale, float glow)
{
    Mesh& mesh = *new Mesh;
    mesh.distantBelow = 0;
    // From 5 to 8 balls a row; indices from balls on form the upper one.
    const int balls = 5 + static_cast<int>(chance(0, 4));
    for (int i = 0; i < balls * 2; ++i)
    {
        const bool isTop = i >= balls;
        // Spreads a row evenly between -1 and 1 before the jitter: five balls stand at -0.8, -0.4,
        // 0, 0.4 and 0.8. Width shrinks towards the ends, to about 0.6 of the middle's at 0.8.
        const float along = (static_cast<float>(i % balls) + 0.5f) / static_cast<float>(balls) * 2 - 1 +
                            chance(-0.1f, 0.1f),
                    width = scale * (1 - along * along * 0.62f) * chance(0.6f, 1) * (isTop ? 0.7f : 0.85f);
        const Vector3 size{width, width * (isTop ? 0.85f : 0.55f), width};
        const float pitch = chance(0, 40), yaw = chance(0, 360);
        const Quaternion q = Quaternion::Euler({pitch, yaw, 0});
        mesh.AddPart(
            {.solid = Solid::Sphere,
             .place = {q * Vector3{size.x, 0, 0}, q * Vector3{0, size.y, 0}, q * Vector3{0, 0, size.z},
                       side * (along * scale * (isTop ? 1.1f : 1.9f)) +
                           Vector3{0, width * 0.5f + (isTop ? scale * 0.42f : 0), 0}},
             .glow = glow});
    }
    return mesh;
}
} // namespace

void Clouds::Awake()
{
    if (!Stage::IsOpen())
        return;
    constexpr float goldenAngle = 2.399f; // spreads them evenly, however many there are
    Chance chance{std::mt19937(seed)};
    for (int i = 0; i < count; ++i)
    {
        // The order of these draws is part of what a seed means: adding or moving one changes all
        // clouds after it. Scale grows with distance, so far clouds don't look tiny.
        const float turn = static_cast<float>(i) * goldenAngle + chance(-0.3f, 0.3f),
                    distance = chance(750, 2300), scale = chance(0.7f, 1.7f) * (40 + distance * 0.03f);
        // Farther clouds hang higher: at 750 the height is 262.5 to 352.5. The side runs along the
        // ring, so a cloud turns its long side to the centre.
        const Vector3 middle{std::cos(turn) * distance, 210 + distance * 0.11f + chance(-30, 60),
                             std::sin(turn) * distance},
            side{-std::sin(turn), 0, std::cos(turn)};
        GameObject& cloud = GameObject::Create("Cloud", &GetTransform());
        cloud.GetTransform().SetLocalPosition(middle);
        MeshRenderer& renderer = cloud.AddComponent<MeshRenderer>();
        renderer.mesh = Heap(chance, side, scale, glow);
        renderer.materials = {material};
        renderer.color = color;
        renderer.shadows = ShadowMode::Off;
        renderer.lift = 1000;
        renderer.Refresh();
    }
}

void Clouds::OnDestroy()
{
    // Goes through all renderers found below this object, so a mesh hung there by other code is
    // destroyed too.
    for (const Ref<MeshRenderer>& cloud : GetGameObject().FindAllInChildren<MeshRenderer>(true))
        if (cloud->mesh)
            DestroyNow(*cloud->mesh);
}
