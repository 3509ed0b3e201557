/*
 * Starts the engine, runs its frames and shuts it down. Start registers the classes and loads the
 * content; OpenWindow is optional and adds drawing and sound. After that, either Run advances the
 * world by fixed steps or Play follows the real clock until the window closes, someone quits or
 * drawing fails. Such a failure is kept in blindness, by which Draw tells Play to stop.
 */
#include "engine/Engine.h"

#include "engine/animation/Register.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/Register.h"
#include "engine/audio/Sounds.h"
#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/input/Input.h"
#include "engine/math/Color.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Register.h"
#include "engine/physics/Figures.h"
#include "engine/physics/Register.h"
#include "engine/platform/Memory.h"
#include "engine/platform/Window.h"
#include "engine/render/Material.h"
#include "engine/render/Palette.h"
#include "engine/render/Register.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/meshes/Model.h"
#include "engine/render/painters/CanvasPainter.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Register.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EscapeHandler.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Register.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Tween.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/Texture.h"

#include <chrono>
#include <cstdlib>
#include <exception>
#include <memory>

namespace
{
std::unique_ptr<Window> window;
// Draw sets it; Play ends its loop because of it and throws it again once the quit event has been
// raised.
std::exception_ptr blindness; // why nothing can be drawn

/// Each part of the engine registers its classes, and says at which moments of a frame it works.
void RegisterEngine()
{
    RegisterSceneClasses();
    RegisterCanvasClasses();
    RegisterRenderClasses();
    RegisterAnimationClasses();
    RegisterPhysicsClasses();
    RegisterAudioClasses();
    RegisterNavigationClasses();
    World::At(Moment::Input, Navigation::Deliver);
    World::At(Moment::Input, Input::Update);
    World::At(Moment::Input, Overlay::Clear);
    World::At(Moment::Input, Pointers::Update);
    World::At(Moment::Animation, EscapeHandler::ReadKey);
    World::At(Moment::Animation, Tween::Update);
    World::At(Moment::Picture, Sounds::Update);
}

void LoadLook()
{
    Palette::Load(Content::Read("palette.json"), "palette.json");
    Content::AddKind({"palettes", "palettes", ".json", [](const std::string& file) -> Object& {
                          return Palette::Read(Content::Read(file), file);
                      }});
    Content::AddKind({"materials", "materials", ".json",
                      [](const std::string& file) -> Object& { return Material::Load(file); }});
    Mesh::AddPrimitives();
    LoadModels();
    Content::AddKind({"pictures", "pictures", ".png", [](const std::string& file) -> Object& {
                          return Texture::Load(Content::FindFile(file));
                      }});
}

/// A picture as images take it.
Object& LoadSprite(const std::string& file)
{
    // Textures are asked for without the ending: "flag.png" is cut at its last dot, index 4, and
    // gives "flag". "a.b.png" gives "a.b".
    Texture& picture = Content::Get<Texture>(file.substr(0, file.rfind('.')));
    Sprite& sprite = *new Sprite;
    // One unit of the sprite's size is one pixel of the picture.
    sprite.size = {static_cast<float>(picture.width), static_cast<float>(picture.height)};
    sprite.texture = picture;
    return sprite;
}

void LoadWidgets()
{
    // Sprites come from the same folder and files as the pictures kind, but LoadSprite wraps the
    // texture that kind provides.
    Content::AddKind({"sprites", "pictures", ".png", LoadSprite});
    const Json colors = ParseJson(Content::Read("ui/colors.json"), "ui/colors.json");
    // An entry whose value FindColor does not recognise is passed over without an error.
    for (const auto& [name, value] : colors.items())
        if (Color color; FindColor(value.get<std::string>(), color))
            NameColor(name, color);
    for (const std::string folder : {"icons", "shapes", "faces"})
        for (const std::string& file : Content::ListFiles("ui/" + folder))
            Sprite::LoadShapes(Content::Read(file), file, folder);
    for (const std::string& file : Content::ListFiles("ui/parts")) // later ones may use earlier ones
    {
        const Json parts = ParseJson(Content::Read(file), file);
        for (const auto& [name, part] : parts.items())
            Blueprints::Add(name, part);
    }
}

void LoadSounds()
{
    AudioClip::LoadFolder(Folders::GetData() + "/sounds", "sounds");
    Content::AddKind({"sounds", "sounds", ".ogg", [](const std::string& file) -> Object& {
                          return AudioClip::Load(Content::FindFile(file));
                      }});
    for (const std::string& name : Content::List("mixers"))
        AudioMixer::Load(Content::Read("mixers/" + name + ".json"), name, "mixers/" + name);
}

bool IsSkipped()
{
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds apart{50};
    static Clock::time_point last;
    // While hurried, pictures are at least 50 ms apart, about 20 a second at most. After one at 0
    // ms, frames at 16, 32 and 48 ms are skipped and one at 64 ms is drawn. The time is noted only
    // when a picture is due, so skipped frames do not push the next one back.
    if (Screen::isHurried && Clock::now() - last < apart)
        return true;
    last = Clock::now();
    return false;
}

void Draw()
try
{
    if (IsSkipped())
        return;
    // The painters are made at the first picture and not at program start, because the window has
    // to be there before them.
    static Painter painter;
    static CanvasPainter canvasPainter;
    DrawList list;
    // The canvases are arranged first, so that the pointers and the draw list work with this
    // frame's layout. The canvas list is painted after the scene and so lies on top of it.
    Canvas::ArrangeAll();
    Pointers::Refresh();
    DrawCanvases(list);
    painter.DrawFluently();
    canvasPainter.PaintScreen(list);
    window->Show();
}
catch (const ContentError&) // a shader is missing, or the graphics card refuses it
{
    // The error is kept here instead of leaving through the middle of a frame.
    blindness = std::current_exception();
}
} // namespace

void Engine::Start(const std::string& contentFolder)
{
    // A data folder that is already set means that the engine has started, and a second call does
    // nothing.
    if (!Folders::GetData().empty())
        return;
    Memory::UseLargePages();
    // The folder must be known before the loading below, which reads from it.
    Folders::SetData(contentFolder);
    RegisterEngine();
    LoadLook();
    AddFigures();
    LoadWidgets();
    LoadSounds();
}

void Engine::Run(float seconds)
{
    const auto rate = static_cast<float>(pace);
    // The time is rounded to whole frames, with one as the minimum. At a pace of 60, 0.51 seconds
    // give 30.6 + 0.5 = 31.1 and so 31 frames, while 0 seconds give 0 and are raised to 1. Every
    // step has the same length, however long it takes to compute.
    for (int frames = std::max(1, static_cast<int>(seconds * rate + 0.5f)); frames > 0; --frames)
        World::RunFrame(1 / rate);
}

void Engine::OpenWindow()
{
    window =
        std::make_unique<Window>(static_cast<int>(Screen::size.x), static_cast<int>(Screen::size.y), true);
    // Drawing joins the frame only here, so without a window the world runs unseen.
    World::At(Moment::Picture, Draw);
    if (Voices::Open())
        AudioClip::Prepare();
}

bool Engine::KeepWindow()
{
    // Without a window there is nothing to close, and the answer is true. After quitting, the
    // window is no longer polled.
    return !window || (!hasQuit && window->Poll());
}

void Engine::Play()
{
    using Clock = std::chrono::steady_clock;
    // Static, because the exit handler captures nothing and may run after this function has been
    // left.
    static bool isPlaying;
    isPlaying = true;
    std::atexit([] {
        if (isPlaying) // the display has gone, and closing the window would wait for it for ever
            std::_Exit(EXIT_FAILURE);
    });
    for (Clock::time_point last = Clock::now(); window->Poll() && !hasQuit && !blindness;)
    {
        const Clock::time_point now = Clock::now();
        // Measures from the start of one frame to the start of the next, drawing included; the
        // exchange stores the new start in the same step.
        World::RunFrame(std::chrono::duration<float>(now - std::exchange(last, now)).count());
    }
    Scene::onQuit.Raise();
    // From here on an exit is an ordinary one, and the handler above lets it run its course.
    isPlaying = false;
    if (blindness)
        std::rethrow_exception(blindness);
    World::Clear(); // while there is still all that its goodbyes need
}
