// Draws the reference scenes from their templates, and measures them:
// scenes PROJECT [--out FOLDER] [--frames N] [--samples N] [--detail 0.6] [--hard-shadows]
//        [--on-screen [--scale 0.7]] coast lineup island
#include "support/OffScreen.h"
#include "support/SceneFiles.h"

#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderQuality.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <epoxy/gl.h>

#include <ctime>
#include <iostream>

namespace
{
std::string folder, target;
int frames = 0, samples = 4;
bool isOnScreen = false; // as players see them, not in a picture

double Milliseconds(clockid_t clock)
{
    timespec time;
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// The best frame, and how long the processor works on each. That hardly depends on what else the machine
/// does: this thread makes the corners, the workers of a software renderer the pixels.
void Measure(const std::string& name, Painter& painter)
{
    double first = 0, best = 1e9, main = 0, workers = 0;
    for (int i = 0; i < frames; ++i)
    {
        const double start = Milliseconds(CLOCK_MONOTONIC), own = Milliseconds(CLOCK_THREAD_CPUTIME_ID),
                     all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
        Time::now += 0.02;
        painter.DrawAll();
        glFinish();
        const double spent = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - own;
        const double whole = Milliseconds(CLOCK_MONOTONIC) - start;
        first = first == 0 ? whole : first;
        best = std::min(best, whole);
        if (i == 0) // programs are translated
            continue;
        main += spent / (frames - 1);
        workers += (Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all - spent) / (frames - 1);
    }
    printf("%-8s first %5.0f ms, best %5.1f ms, main thread %.1f, workers %.1f, %d primitives, %d triangles, "
           "error %x\n",
           name.c_str(), first, best, main, workers, painter.GetDrawn(), painter.GetTriangles(),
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
