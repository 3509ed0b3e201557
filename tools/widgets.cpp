// Draws the gallery of widgets after somebody has used them: widgets PROJECT FOLDER [WIDTH HEIGHT]
#include "support/Gallery.h"
#include "support/OffScreen.h"

#include "engine/Engine.h"

#include <iostream>

int main(int count, char** arguments)
try
{
    OffScreen screen(count > 3 ? std::stoi(arguments[3]) : 1280, count > 4 ? std::stoi(arguments[4]) : 720);
    Engine::Start(std::string(arguments[1]) + "/content");
    const auto draw = [&](const std::string& name) {
        DrawList list;
        DrawCanvases(list);
        screen.Draw(list);
        screen.Save(std::string(arguments[2]) + "/" + name);
    };
    Gallery gallery;
    gallery.Tour();
    draw("widgets.png");
    gallery.Write();
    draw("writing.png");
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
