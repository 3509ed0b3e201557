/*
 * Passes web addresses to SDL and logs a warning for others or on failure, so the caller never
 * learns the outcome.
 */
#include "engine/platform/Browser.h"

#include "engine/platform/Log.h"

#include <SDL_error.h>
#include <SDL_misc.h>

void OpenInBrowser(const std::string& address)
{
    if (!address.starts_with("https://") && !address.starts_with("http://"))
        Log(LogKind::Warning, "not opened, since it might start a program: " + address);
    else if (SDL_OpenURL(address.c_str()) != 0)
        Log(LogKind::Warning, "no browser for " + address + ": " + SDL_GetError());
}
