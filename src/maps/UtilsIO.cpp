/*
 * Packs bytes with gzip and writes them as Base64, and undoes both in reverse order. Each failure
 * is wrapped with the cause nested inside, so GetFullMessage can tell both.
 */
#include "maps/UtilsIO.h"

#include "engine/files/Base64.h"
#include "engine/files/Deflate.h"

#include <stdexcept>

std::string UtilsIO::Base64Encode(std::string_view bytes)
try
{
    return EncodeBase64(Deflate(bytes, Packing::Gzip));
}
catch (const std::exception&)
{
    std::throw_with_nested(std::runtime_error("Unable to compress or encode Base64 data."));
}

std::string UtilsIO::Base64Decode(std::string_view text)
try
{
    // 268,435,456 bytes, or 256 MiB, once unpacked. The overload with a taker sets no limit; there
    // the taker's answer ends the work.
    constexpr std::size_t limit = 1 << 28; // far above the graphs of any map
    return Inflate(DecodeBase64(text), Packing::Gzip, limit);
}
catch (const std::exception&)
{
    std::throw_with_nested(std::runtime_error("Unable to decompress or decode Base64 data."));
}

void UtilsIO::Base64Decode(std::string_view text, const std::function<bool(std::string_view)>& take)
try
{
    Inflate(DecodeBase64(text), Packing::Gzip, take);
}
catch (const std::exception&)
{
    std::throw_with_nested(std::runtime_error("Unable to decompress or decode Base64 data."));
}
