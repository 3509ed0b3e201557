#pragma once

#include <string>
#include <string_view>

std::string EncodeBase64(std::string_view bytes);

/// White space is ignored; anything else that doesn't belong there is a ContentError.
std::string DecodeBase64(std::string_view text);
