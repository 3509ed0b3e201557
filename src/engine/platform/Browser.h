#pragma once

#include <string>

/// Shows a web page in the player's own browser.
void OpenInBrowser(const std::string& address);
