/*
 * Draws the gallery of widgets off screen and saves it twice, first after a tour of the widgets
 * and then after writing in them.
 */
#include "support/Gallery.h"
#include "support/OffScreen.h"
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/platform/CommandLine.h"

int main(int count, char** arguments)
{
    std::string folder;
    ScreenSize size;
    CommandLine line("Draws the gallery of widgets after somebody has used them.");
    line.AddWord("FOLDER", folder, "where the pictures go");
    size.AddTo(line);
    return line.Run(count, arguments, [&] {
        // Made in here because the size is known only once the command line has been read.
        OffScreen screen(size);
        Engine::Start(InProject("content"));
        const auto draw = [&](const std::string& name) {
            DrawList list;
            DrawCanvases(list);
            screen.Draw(list);
            screen.Save(folder + "/" + name);
        };
        Gallery gallery;
        gallery.Tour();
        draw("widgets.png");
        // Carries on with the same gallery, so the second picture also shows what the tour left
        // behind.
        gallery.Write();
        draw("writing.png");
    });
}
