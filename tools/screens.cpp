/*
 * Draws two screens of the interface over the same battle scene and saves each as a picture. main
 * opens the scene once, puts up the first screen, calls Draw, takes that screen away and does the
 * same with the second.
 */
#include "support/Screens.h"
#include "support/OffScreen.h"
#include "support/Project.h"
#include "support/SceneFiles.h"

#include "engine/Engine.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"

namespace
{
void Draw(Painter& painter, const std::string& file)
{
    Picture& picture = Picture::Create(static_cast<int>(Screen::size.x), static_cast<int>(Screen::size.y), 4);
    // Gives a screen that has just been opened one short frame to run before it is drawn.
    World::RunFrame(0.01f);
    // Only the first camera draws into the picture; a scene without one ends here with an
    // exception.
    World::FindAll<Camera>().at(0)->target = picture;
    painter.DrawAll();
    // Added after the scene is drawn, which would otherwise cover them.
    AddCanvases(picture);
    picture.Save(file);
}
} // namespace

int main(int count, char** arguments)
{
    std::string folder;
    ScreenSize size;
    CommandLine line("Draws the battle screen and the deployment screen over a battle.");
    line.AddWord("FOLDER", folder, "where the pictures go");
    size.AddTo(line);
    return line.Run(count, arguments, [&] {
        const OffScreen screen(size);
        Engine::Start(InProject("content"));
        Painter painter;
        OpenScene("coast");
        GameObject& battle = OpenBattleScreen();
        Draw(painter, folder + "/hud.png");
        // Removed at once, or it would still be there when the second picture is drawn.
        DestroyNow(battle);
        OpenDeploymentScreen();
        Draw(painter, folder + "/deployment.png");
    });
}
