// Draws the reference scenes from their templates, and measures them:
// scenes PROJECT [--out FOLDER] [--frames N] [--samples N] [--detail 0.6] [--hard-shadows]
//        [--on-screen [--scale 0.7]] coast lineup island
#include "support/DrawingTimes.h"
#include "support/OffScreen.h"
#include "support/SceneFiles.h"

#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <epoxy/gl.h>

#include <iostream>

namespace
{
std::string folder, target;
int frames = 0, samples = 4;
bool isOnScreen = false; // as players see them, not in a picture

void Measure(const std::string& name, Painter& painter)
{
    DrawingTimes times;
    for (int i = 0; i < frames; ++i)
        times.Measure([&] {
            Time::now += 0.02;
            painter.DrawAll();
        });
    times.Print(name);
    printf(", %d primitives, %d triangles, error %x\n", painter.GetDrawn(), painter.GetTriangles(),
           glGetError());
}

void Show(const std::string& name, Painter& painter)
{
    OpenScene(folder, name);
    Picture& picture = Picture::Create(1280, 720, samples);
    for (const Ref<Camera>& camera : World::FindAll<Camera>())
        camera->target = isOnScreen ? nullptr : &picture;
    if (frames)
        Measure(name, painter);
    if (!target.empty())
        painter.DrawAll();
    if (!target.empty())
        picture.Save(target + "/" + name + ".png");
    DestroyNow(picture);
    World::Clear();
}
} // namespace

int main(int count, char** arguments)
try
{
    folder = arguments[1];
    std::vector<std::string> scenes;
    for (int i = 2; i < count; ++i)
    {
        const std::string word = arguments[i];
        if (word == "--out")
            target = arguments[++i];
        else if (word == "--frames")
            frames = std::stoi(arguments[++i]);
        else if (word == "--samples")
            samples = std::stoi(arguments[++i]);
        else if (word == "--detail")
            RenderQuality::detail = std::stof(arguments[++i]);
        else if (word == "--scale")
            RenderQuality::scale = std::stof(arguments[++i]);
        else if (word == "--on-screen")
            isOnScreen = true;
        else if (word == "--hard-shadows")
            RenderQuality::hasSoftShadows = false;
        else
            scenes.push_back(word);
    }
    OffScreen screen(1280, 720);
    Engine::Start(folder + "/content");
    Painter painter;
    for (const std::string& name : scenes)
        Show(name, painter);
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
