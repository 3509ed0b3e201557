/*
 * Opens the named scenes one after another, times their drawing over a number of frames if asked,
 * and saves a picture of each if a folder is given. The options fill variables at file level,
 * which Show and Measure read. One off-screen context, one engine start and one Painter serve the
 * whole run, while the picture and the world are made anew for each scene.
 */
#include "support/DrawingTimes.h"
#include "support/OffScreen.h"
#include "support/Project.h"
#include "support/SceneFiles.h"

#include "engine/Engine.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <epoxy/gl.h>

namespace
{
std::string target;
// With 0 frames Show leaves out Measure.
int frames = 0, samples = 4;
bool isOnScreen = false; // as players see them, not in a picture

void Measure(const std::string& name, Painter& painter)
{
    DrawingTimes times;
    for (int i = 0; i < frames; ++i)
        times.Measure([&] {
            // Only the clock moves between frames, by 0.02: 100 frames cover two seconds.
            Time::now += 0.02;
            painter.DrawAll();
        });
    times.Print(name);
    // glGetError may report a call made before the measured ones; 0 means that none has failed.
    printf(", %d primitives, %d triangles, error %x\n", painter.GetDrawn(), painter.GetTriangles(),
           glGetError());
}

void Show(const std::string& name, Painter& painter)
{
    OpenScene(name);
    Picture& picture = Picture::Create(1280, 720, samples);
    for (const Ref<Camera>& camera : World::FindAll<Camera>())
        camera->target = isOnScreen ? nullptr : &picture;
    if (frames)
        Measure(name, painter);
    if (!target.empty())
    {
        // Drawn once more, because without --frames nothing has been drawn yet.
        painter.DrawAll();
        picture.Save(target + "/" + name + ".png");
    }
    // Both go before the next scene opens, so that FindAll meets only that scene's cameras.
    DestroyNow(picture);
    World::Clear();
}
} // namespace

int main(int count, char** arguments)
{
    std::vector<std::string> scenes;
    CommandLine line("Draws and measures the reference scenes in tests/reference/scenes.");
    line.Add("--out", target, "a folder", "where the pictures go");
    line.Add("--frames", frames, 0, 100000, "measures so many of each");
    line.Add("--samples", samples, 1, 16, "of each pixel");
    line.Add("--detail", RenderQuality::detail, 0.01f, 10, "how soon things become simpler");
    line.Add("--scale", RenderQuality::scale, 0.1f, 1, "of pictures on a screen");
    line.Add("--on-screen", isOnScreen, "draws as players see it, not into a picture");
    line.AddWords("SCENE", scenes, "as coast, lineup and island");
    return line.Run(count, arguments, [&] {
        // Declared before the painter and therefore destroyed after it.
        const OffScreen screen(1280, 720);
        Engine::Start(InProject("content"));
        Painter painter;
        for (const std::string& name : scenes)
            Show(name, painter);
    });
}
