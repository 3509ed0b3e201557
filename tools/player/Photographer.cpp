/*
 * Draws the game's cameras into one picture and saves it, or measures how long the game and the
 * drawing take. Shoot points cameras without a target at the picture, and Measure takes it away
 * from them again.
 */
#include "Photographer.h"

#include "support/DrawingTimes.h"
#include "support/OffScreen.h"

#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"

#include <iostream>

void Photographer::Shoot(const std::string& file)
{
    if (!picture)
        picture = Picture::Create(static_cast<int>(Screen::size.x), static_cast<int>(Screen::size.y), 4);
    // Looked for at every shot, as new cameras may have come since; those with a target of their
    // own keep it.
    for (const Ref<Camera>& camera : World::FindAll<Camera>())
        if (!camera->target)
            camera->target = picture;
    painter.DrawAll();
    // After the cameras, so that the interface lies on top.
    AddCanvases(*picture);
    picture->Save(file);
}

void Photographer::Measure(int frames)
{
    for (const Ref<Camera>& camera : World::FindAll<Camera>())
        if (camera->target == picture)
            camera->target = nullptr;
    DrawingTimes game, drawing;
    for (int i = 0; i < frames; ++i)
    {
        game.Measure([] { Engine::Run(1 / 60.0f); });
        drawing.Measure([&] { painter.DrawAll(); });
    }
    game.Print("game");
    std::cout << "\n";
    drawing.Print("picture");
    std::cout << "\n";
}
