#pragma once

#include <functional>
#include <string>
#include <string_view>

/// How map files keep bytes: packed, and written as text. Both ways throw std::runtime_error with the reason
/// nested inside.
class UtilsIO
{
public:
    static std::string Base64Encode(std::string_view bytes);
    static std::string Base64Decode(std::string_view text);

    /// Without ever holding all of it: the taker gets piece after piece, until it has enough.
    static void Base64Decode(std::string_view text, const std::function<bool(std::string_view)>& take);
};
