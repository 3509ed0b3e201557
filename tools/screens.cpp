// Draws the battle screen and the deployment screen over a battle: screens PROJECT FOLDER [WIDTH HEIGHT
// NOTCH]
#include "support/Screens.h"
#include "support/OffScreen.h"
#include "support/SceneFiles.h"

#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"

#include <iostream>

namespace
{
void Draw(Painter& painter, const std::string& file)
{
    static CanvasPainter canvasPainter;
    Picture& picture = Picture::Create(static_cast<int>(Screen::size.x), static_cast<int>(Screen::size.y), 4);
    World::RunFrame(0.01f);
    World::FindAll<Camera>().at(0)->target = picture;
    painter.DrawAll();
    DrawList list;
    Canvas::ArrangeAll();
    DrawCanvases(list);
    picture.Begin();
    canvasPainter.Paint(list);
    picture.End();
    picture.Save(file);
}
} // namespace

int main(int count, char** arguments)
try
{
    const std::string project = arguments[1], folder = arguments[2];
    OffScreen screen(count > 3 ? std::stoi(arguments[3]) : 1280, count > 4 ? std::stoi(arguments[4]) : 720);
    Screen::notch = count > 5 ? std::stof(arguments[5]) : 0;
    Engine::Start(project + "/content");
    Painter painter;
    OpenScene(project, "coast");
    GameObject& battle = OpenBattleScreen();
    Draw(painter, folder + "/hud.png");
    DestroyNow(battle);
    OpenDeploymentScreen();
    Draw(painter, folder + "/deployment.png");
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
