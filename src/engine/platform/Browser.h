#pragma once

#include <string>

/// Shows a web page in the player's own browser, and opens nothing else.
void OpenInBrowser(const std::string& address);
