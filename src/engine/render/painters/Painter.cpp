/*
 * Turns what each active camera sees into a picture. The values shared by all programs are
 * uploaded first and the shadow map is renewed if it is too old; then come solids, opaque
 * surfaces, ground and sky, and last whatever is blended. The batches in seen are emptied and
 * filled again by the rehearsal, by the weapon's depths and by the scene itself, so each of these
 * has to collect before it draws. Much of the order follows from OpenGL's global state: targets,
 * masks and blending stay as the last step left them.
 */
#include "engine/render/painters/Painter.h"

#include "engine/render/Billboard.h"
#include "engine/render/Camera.h"
#include "engine/render/Daylight.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Material.h"
#include "engine/render/Outline.h"
#include "engine/render/Particles.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/Terrain.h"
#include "engine/render/TextMesh.h"
#include "engine/render/Water.h"
#include "engine/render/meshes/Solid.h"
#include "engine/render/meshes/Stage.h"
#include "engine/render/painters/FrameValues.h"
#include "engine/scene/Active.h"
#include "engine/scene/Guard.h"
#include "engine/ui/Screen.h"

#include <epoxy/gl.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <chrono>
#include <utility>

namespace
{
/// Software renderers take and give back megabytes for each picture. If the system had to provide them anew,
/// that would be half of the time.
void KeepMemory()
{
#ifdef __GLIBC__
    // Blocks below 32 MiB now come from the heap instead of mappings of their own, which go back
    // to the system as soon as they are freed. Up to 256 MiB of free memory at the heap's end is
    // kept as well.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
#endif
}

void Upload(const FrameValues& values, unsigned buffer)
{
    glBindBuffer(GL_UNIFORM_BUFFER, buffer);
    // A new store each time lets draws that are still queued read the old values, so nothing has
    // to wait for them.
    glBufferData(GL_UNIFORM_BUFFER, sizeof values, &values, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, GlProgram::FrameBlock, buffer);
}
} // namespace

// In the class skyColumns stands before the sky programs and must stay there: members are set up
// in the order of their declaration, and both programs are given this number.
Painter::Painter()
    : skyColumns(Screen::hasCard ? 48 : 24), sky("sky", {{"COLUMNS", skyColumns}}),
      starrySky("sky", {{"COLUMNS", skyColumns}, {"STARS", 1}}), sun("sun")
{
    only = this;
    KeepMemory();
    Stage::Open();
}

Painter::~Painter()
{
    only = nullptr;
    Stage::Open(false);
    Picture::ForgetAll();
}

void Painter::DrawAll()
{
    std::vector<const Camera*> cameras;
    EachActive<Camera>([&](const Camera& camera) { cameras.push_back(&camera); });
    // Lower depths are drawn first, so later cameras paint over them. Cameras of equal depth keep
    // the order in which they were found.
    std::ranges::stable_sort(cameras, {}, &Camera::depth);
    for (const Camera* camera : cameras)
        Draw(*camera);
}

void Painter::DrawFluently()
{
    using Clock = std::chrono::steady_clock;
    const Clock::time_point start = Clock::now();
    DrawAll();
    if (Screen::hasCard)
        return;
    // OpenGL calls may return before their work is done. Without this wait the measured time would
    // leave out part of the drawing.
    glFinish();
    RenderQuality::Adapt(std::chrono::duration<float>(Clock::now() - start).count());
}

void Painter::Draw(const Camera& camera)
{
    const auto tell = [&](const char* name, void (CameraListener::*moment)()) {
        for (const Ref<CameraListener>& listener : camera.GetGameObject().FindComponents<CameraListener>())
            Guard(camera, name, [&] { ((*listener).*moment)(); });
    };
    // Should a listener draw another camera, that inner call puts this one back when it ends, so
    // GetCamera stays right for the rest of the outer picture.
    const Camera* const outer = std::exchange(current, &camera);
    // This comes before DrawPicture asks for the view, so changes that listeners make to the
    // camera still count.
    tell("OnPreCull", &CameraListener::OnPreCull);
    DrawPicture(camera);
    tell("OnPostRender", &CameraListener::OnPostRender);
    current = outer;
}

void Painter::DrawPicture(const Camera& camera)
{
    Stage::Refresh();
    const View view = camera.GetView();
    Lighting lighting;
    FrameValues values(camera, view, lighting);
    // If the old map still serves, IsOld replaces lighting.shadow with the view that map was drawn
    // with. That is why toShadow is copied only afterwards: a newer matrix would look up the wrong
    // places in the older map.
    const bool needsShadows = lighting.shadow.size && shadowMap.IsOld(camera, lighting.shadow);
    values.toShadow = lighting.shadow.toMap;
    Upload(values, frameValues);

    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(true);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glDisable(GL_BLEND);
    // ShadowMap::Begin binds its own framebuffer and viewport and End leaves them bound, so the
    // picture's target has to be bound after this.
    if (needsShadows)
        DrawShadows(view, lighting.shadow);
    const bool isUnfinished = images.Begin(camera);
    if (!isUnfinished)
        ImagePainter::BindTarget(camera);
    shadowMap.Bind();
    // The insertion succeeds once for each pair of isUnfinished and terrain id, with 0 for no
    // terrain, so a new terrain is rehearsed again. For cameras with a target the test stops early
    // and nothing is noted.
    if (const Terrain* const terrain = FindActive<Terrain>();
        !camera.target && rehearsed.emplace(isUnfinished, terrain ? terrain->GetId() : 0).second)
        Rehearse(view, lighting);
    Clear(camera);
    // This has to follow Clear, which would wipe the depths it leaves, and precede the scene,
    // which is tested against them.
    if (!isUnfinished && !Screen::hasCard)
        HideBehindWeapon(camera);
    DrawScene(camera, view, lighting);
    if (isUnfinished)
        images.End(camera);
    if (camera.target)
        camera.target->End();
}

void Painter::DrawScene(const Camera& camera, const View& view, const Lighting& lighting)
{
    // Counting starts here, so shadows, the rehearsal and the weapon's depths are not part of the
    // numbers.
    solids.drawn = solids.triangles = terrains.triangles = 0;
    // Prepare may tint renderers, which has to happen before the stage is collected.
    if (camera.FindComponent<OutlineEffect>())
        outlines.Prepare();
    seen.Clear();
    Stage::Collect(view, lighting, seen);
    Effects effects{view, lighting, seen};
    Collect(effects);
    solids.Draw(seen, SolidPainter::Pass::Color);
    surfaces.DrawOpaque(seen, solids);
    DrawGround(view, lighting);
    // Behind solids and ground, the depth test can spare the sky's pixels that they cover.
    if (camera.clear == ClearMode::Sky)
        DrawSky();
    DrawClear(effects, lighting, camera.clear == ClearMode::Color && camera.backgroundColor.a < 1);
}

/// Software renderers translate each program when it first draws, for up to half a second. That shall not
/// happen in a battle: before the first picture on the screen they draw something of every sort, and all that
/// is there as if lamps shone on it.
void Painter::Rehearse(const View& view, Lighting lighting)
{
    // lighting is a copy, so this lamp doesn't reach the real scene.
    lighting.lamps = {{0, 0, 0, 1e9f}};
    seen.Clear();
    // LitProgram builds a version only when asked for it, so every kind of light has to occur
    // here.
    for (int kind = 0; kind < Lighting::KindCount; ++kind)
        for (const int solid : {Solid::Cube, Solid::Sphere})
            seen.Get(solid, kind).Add() = {};
    static const std::vector<Ref<Material>> materials = [] {
        std::vector<Ref<Material>> all;
        for (const Shader shader : {Shader::Standard, Shader::Clear, Shader::Shine})
            all.emplace_back(Material::GetDefault().Copy())->shader = shader;
        return all;
    }();
    // The batch holds bare pointers to these materials; the static list keeps them alive and
    // spares later rehearsals new copies.
    for (const Ref<Material>& material : materials)
        seen.specials.push_back({&*material, nullptr, Solid::Cube, 0, {}});
    Effects effects{view, lighting, seen};
    effects.puffs.emplace_back();
    effects.glows.emplace_back();
    effects.corners.resize(3);
    effects.signs.push_back({nullptr, effects.corners});
    solids.Draw(seen, SolidPainter::Pass::Color);
    surfaces.DrawOpaque(seen, solids);
    DrawGround(view, lighting);
    DrawClear(effects, lighting, false);
}

void Painter::Clear(const Camera& camera)
{
    const Color& back = camera.backgroundColor;
    glClearColor(back.r, back.g, back.b, back.a);
    if (camera.clear != ClearMode::Nothing) // alone, without the stencil beside it, the depth takes longer
        glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT |
                (camera.clear == ClearMode::Depth ? 0 : GL_COLOR_BUFFER_BIT));
}

/// What a later camera draws over this picture, as the weapon in one's hands, needn't be drawn first: it
/// takes the nearest depth, so that no pixel behind it is worked out.
void Painter::HideBehindWeapon(const Camera& camera)
{
    glColorMask(false, false, false, false);
    glDepthRange(0, 0);
    EachActive<Camera>([&](const Camera& later) {
        // Only a camera that keeps the colours but clears the depth counts, and only if it draws
        // later to the same target: with this camera at depth 0, one at 1 qualifies and another at
        // 0 doesn't. As it clears the depth itself, the zeros left here don't hide its own
        // picture.
        if (later.clear != ClearMode::Depth || later.depth <= camera.depth || later.target != camera.target)
            return;
        const View view = later.GetView();
        Lighting lighting;
        // A buffer of its own leaves the frame's values intact, so binding those again below is
        // enough.
        Upload(FrameValues(later, view, lighting), weaponValues);
        seen.Clear();
        Stage::Collect(view, lighting, seen);
        // Specials are left out, since clear ones among them must let the picture behind them
        // show.
        solids.Draw(seen, SolidPainter::Pass::Color);
    });
    glBindBufferBase(GL_UNIFORM_BUFFER, GlProgram::FrameBlock, frameValues);
    glDepthRange(0, 1);
    glColorMask(true, true, true, true);
}

void Painter::Collect(Effects& effects)
{
    const auto add = [&](const auto& component) {
        if (effects.view.Sees(component))
            component.Collect(effects);
    };
    EachActive<Light>(add);
    EachActive<Particles>(add);
    EachActive<LineRenderer>(add);
    EachActive<TrailRenderer>(add);
    EachActive<TextMesh>(add);
    EachActive<Billboard>(add);
    LineRenderer::CollectOnce(effects);
}

void Painter::DrawShadows(const View& view, const ShadowView& shadow)
{
    casters.Clear();
    Stage::CollectCasters(view, shadow, casters);
    shadowMap.Begin();
    solids.Draw(casters, SolidPainter::Pass::Shadow);
    surfaces.DrawShadows(casters, solids);
    shadowMap.End();
}

/// Last of all the one whose heights the water wants to know.
void Painter::DrawGround(const View& view, const Lighting& lighting)
{
    EachActive<Terrain>([&](Terrain& terrain) {
        // Terrain out of view is brought up to date too; only its drawing is skipped.
        terrains.Update(terrain);
        if (view.Sees(terrain))
            terrains.Draw(terrain, view, lighting);
    });
}

void Painter::DrawSky()
{
    constexpr int rows = 28;
    const Daylight& day = Daylight::GetNow();
    glDepthMask(false);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(noArrays);
    (day.stars > 0 ? starrySky : sky).Use();
    // Each row is a strip of (48 + 1) * 2 = 98 corners, hence 96 triangles, or 48 with the 24
    // columns of software. No corner data is bound.
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, (skyColumns + 1) * 2, rows);
    // Culling and depth writes may stay off here, because DrawClear, which comes next, sets them
    // itself.
    if (!day.hasSun)
        return;
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    sun.Use();
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

/// Whatever lets light through comes last.
void Painter::DrawClear(Effects& effects, const Lighting& lighting, bool isPictureClear)
{
    glDepthMask(false);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Opacity adds up instead of being weighted twice: a layer of 0.5 over a picture of 0.5 gives
    // 0.5 + 0.5 * 0.5 = 0.75, where the colours' factors would give 0.5. Surfaces and outlines
    // choose their own blending later.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glColorMask(true, true, true, isPictureClear); // software saves a tenth of the frame without the opacity
    EachActive<Water>([&](const Water& water) {
        if (effects.view.Sees(water))
            waters.Draw(water, FindActive<Terrain>(), lighting);
    });
    surfaces.DrawClear(seen, solids);
    glEnable(GL_CULL_FACE); // a ball's far side would shine through
    effectPainter.Draw(effects, solids);
    if (const Ref<OutlineEffect> outlined = current->FindComponent<OutlineEffect>();
        outlined && outlined->IsActiveAndEnabled())
        outlines.Draw(*outlined, effects.view, solids);
    // glClear obeys this mask and DrawPicture doesn't reset it, so the next picture's opacity
    // could otherwise not be cleared.
    glColorMask(true, true, true, true);
    glDisable(GL_BLEND);
    glDepthMask(true);
}
