/*
 * Hangs a textured square before the eye and reads its colours while materials, camera listeners
 * and projections change; two more tests ask which camera is the main one and what a reflection
 * probe has seen. HangPoster builds the square, and Name turns a colour into a letter, so that a
 * row of places can be compared as a short text.
 */
#include "support/Eye.h"
#include "support/Project.h"
#include "support/TestWorld.h"

#include "engine/Engine.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/scene/Class.h"
#include "engine/scene/Register.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/drawing/Texture.h"

#include <gtest/gtest.h>

namespace
{
/// A square, two metres wide, whose texture has a green, a red and a clear third.
MeshRenderer& HangPoster()
{
    Mesh& mesh = *new Mesh;
    // The square lies at z = 0 and its normals point to negative z, where the eyes of these tests
    // stand.
    mesh.SetTriangles({.positions = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}},
                       .normals = {{0, 0, -1}, {0, 0, -1}, {0, 0, -1}, {0, 0, -1}},
                       .uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}},
                       .corners = {0, 1, 2, 0, 2, 3}});
    Texture& texture = *new Texture;
    texture.width = 3;
    texture.height = 1;
    // Three pixels of four bytes: green, red, and one whose alpha is 0. Spread over two metres,
    // each covers about 0.67, so their middles lie near -0.66, 0 and 0.66.
    texture.pixels = {0, 255, 0, 255, 255, 0, 0, 255, 0, 0, 255, 0};
    MeshRenderer& poster = GameObject::Create("Poster").AddComponent<MeshRenderer>();
    poster.mesh = mesh;
    poster.GetOwnMaterial().SetTexture("_MainTex", texture);
    poster.Refresh();
    return poster;
}

// Green wins only if it exceeds red, and both must pass 0.1. Blue isn't looked at, so the sky or a
// dark place gives '-'.
char Name(const Color& color)
{
    return color.g > color.r && color.g > 0.1f ? 'g' : color.r > 0.1f ? 'r' : '-';
}

/// Hides something from the one camera beside it.
class Blindfold : public Component, public CameraListener
{
public:
    static void Describe(Class<Blindfold>&) {}
    void OnPreCull() override { hidden->SetEnabled(false); }
    // Switches the thing on again after the picture, so other cameras and the code after the
    // drawing find it enabled.
    void OnPostRender() override { hidden->SetEnabled(true); }

    // Has to be set before the camera draws, as both calls use it without asking.
    Ref<MeshRenderer> hidden;
};
} // namespace

TEST(Surfaces, ShowWhatTheirMaterialsSay)
{
    Engine::Start(InProject("content"));
    Eye eye({0, 0, -4});
    MeshRenderer& poster = HangPoster();
    struct Case
    {
        const char* when;
        void (*change)(Material& material);
        const char* thirds; // green, red or nothing
    };
    // The rows share one material and add up: the glass still has the offset of the row before it.
    // A cutoff of 0.4 hides the middle third, whose centre is at u = 0.5, but not the first at
    // 0.17.
    for (const Case& row :
         {Case{"as it is", [](Material&) {}, "gr-"},
          {"cut off in the middle", [](Material& m) { m.SetFloat("_CutoffUV", 0.4f); }, "g--"},
          {"whole again", [](Material& m) { m.SetFloat("_CutoffUV", 1); }, "gr-"},
          {"moved by a third",
           [](Material& m) {
               // A third is added to u. The left place then reads 0.5, which is red, the middle
               // one 0.83, which is clear, and the right one 1.17, which wraps round to green.
               m.SetVector("_Offset", {1 / 3.0f, 0, 0, 0});
           },
           "r-g"},
          {"of glass", [](Material& m) { m.shader = Shader::Clear, m.Refresh(); }, "r-g"}})
    {
        row.change(poster.GetOwnMaterial());
        eye.Look();
        std::string thirds;
        for (const float x : {-0.66f, 0.0f, 0.66f})
            thirds += Name(eye.GetColor({x, 0, 0}));
        EXPECT_EQ(thirds, row.thirds) << row.when;
    }
}

TEST(Cameras, HideThingsFromOnePictureAndBringTheirOwnProjection)
{
    Engine::Start(InProject("content"));
    // The class must be known to the engine before a component of it is added.
    Register<Blindfold>();
    Eye eye({0, 0, -4});
    MeshRenderer& poster = HangPoster();
    constexpr Vector3 left{-0.66f, 0, 0};
    Blindfold& blindfold = eye.camera.GetGameObject().AddComponent<Blindfold>();
    blindfold.hidden = poster;
    eye.Look();
    // The poster is missing from the picture, yet enabled afterwards: both calls of the listener
    // came, one on each side of the drawing.
    EXPECT_EQ(Name(eye.GetColor(left)), '-');
    EXPECT_TRUE(poster.IsEnabled());
    // Without this the poster would be hidden from the next picture too.
    DestroyNow(blindfold);

    // The two tens act as half sizes, so the picture is 20 metres wide: -0.66 / 20 puts the point
    // 0.033 left of the middle, and 0.6 lies 0.1 * 20 = 2 metres to the right.
    eye.camera.SetProjectionMatrix(Matrix4::Orthographic(10, 10, 0.1f, 100));
    eye.Look();
    EXPECT_EQ(Name(eye.GetColor(left)), 'g');
    EXPECT_NEAR(eye.camera.WorldToViewportPoint(left).x, 0.5f - 0.033f, 1e-3f);
    const Ray ray = eye.camera.ViewportPointToRay({0.6f, 0.5f});
    EXPECT_NEAR(ray.direction.z, 1, 1e-4f) << "all its rays are parallel";
    EXPECT_NEAR(ray.origin.x, 2, 1e-3f);
    eye.camera.ResetProjectionMatrix();
    // In perspective, from 4 metres away, the same point lies much farther from the middle than
    // 0.467.
    EXPECT_LT(eye.camera.WorldToViewportPoint(left).x, 0.4f);
}

TEST(Cameras, TheMainOneIsAtWork)
{
    const TestWorld world;
    Camera &scenery = TestWorld::Add<Camera>("Scenery", {}), &eye = TestWorld::Add<Camera>("Eye", {});
    // Both carry the tag, so the tag alone can't decide. The camera added first is found until it
    // is switched off.
    scenery.GetGameObject().tag = eye.GetGameObject().tag = "MainCamera";
    EXPECT_EQ(Camera::FindMain(), Ref<Camera>(scenery));
    scenery.SetEnabled(false);
    EXPECT_EQ(Camera::FindMain(), Ref<Camera>(eye));
}

TEST(ReflectionProbes, KnowTheirSurroundingsWithinTheirBox)
{
    Engine::Start(InProject("content"));
    Eye eye({0, 0, -4});
    HangPoster().SetMaterial(Material::GetDefault()); // white, before a bright sky
    ReflectionProbe& probe = GameObject::Create("Probe").AddComponent<ReflectionProbe>();
    probe.GetTransform().SetPosition({0, 0, -0.6f});
    // The origin is within the box, but a probe that hasn't rendered yet has nothing to offer and
    // isn't found.
    EXPECT_FALSE(ReflectionProbe::Find({}));
    probe.Render();
    const Vector3 &ahead = probe.seen[4], &behind = probe.seen[5];
    // Red is divided by blue, so only the tint is compared and not the brightness. Ahead is the
    // white poster, behind is the sky.
    EXPECT_GT(ahead.x / ahead.z, 1.2f * behind.x / behind.z) << "less blue";
    EXPECT_EQ(ReflectionProbe::Find({4, 4, 4}), &probe);
    EXPECT_FALSE(ReflectionProbe::Find({6, 0, 0}));
    // A box without size holds nothing, not even its own centre.
    probe.size = {};
    EXPECT_FALSE(ReflectionProbe::Find(probe.GetTransform().GetPosition()));
}
