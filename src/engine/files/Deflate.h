#pragma once

#include <functional>
#include <string>
#include <string_view>

enum class Packing
{
    Bare = -15, // as in zip archives
    Gzip = 31   // with a checksum
};

std::string Deflate(std::string_view bytes, Packing packing);

/// Throws ContentError for damaged bytes, and as soon as there are more than the limit.
std::string Inflate(std::string_view packed, Packing packing, std::size_t limit);

/// The same in pieces. Ends early when the taker has had enough; what follows is never looked at.
void Inflate(std::string_view packed, Packing packing, const std::function<bool(std::string_view)>& take);
