#pragma once

#include <string>

/// Starts the engine's parts in the order in which they need each other. The game, its tools and its tests
/// all begin here.
class Engine
{
public:
    /// Knows all classes of the engine, and the content in this folder. Nothing needs a window: without one
    /// the same things happen, unseen. A second call does nothing.
    static void Start(const std::string& contentFolder);

    /// Goes on for so much game time, for one frame at least, as fast as the machine can.
    static void Run(float seconds);
    static inline int pace = 60; // frames a second meanwhile

    /// From now on each frame draws what the cameras see and the canvases on top of it.
    static void OpenWindow();
    /// Goes on in real time until the window is closed or somebody quits. Throws when nothing can be drawn.
    static void Play();
    static bool KeepWindow(); // answers while the game stands still; false: it has been closed
    static void Quit() { hasQuit = true; }

private:
    static inline bool hasQuit = false;
};
