/*
 * Sets the frame rate to the desktop's, kept within 30 to 200.
 */
#include "ui/options/FramerateLimiter.h"

#include "engine/ui/Screen.h"

#include <algorithm>

void FramerateLimiter::Start()
{
    constexpr int least = 30, most = 200;
    Screen::frameRate = std::clamp(Screen::desktop.rate, least, most);
}
