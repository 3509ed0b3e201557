/*
 * Packs and unpacks bytes with zlib, whose window bits are the values of Packing. The Inflate()
 * with a limit collects the pieces that the other one delivers.
 */
#include "engine/files/Deflate.h"

#include "engine/files/ContentError.h"

#include <algorithm>
#include <memory>
#include <zlib.h>

namespace
{
using End = std::unique_ptr<z_stream, int (*)(z_stream*)>;

// The stream may be copied here because zlib hasn't set it up yet; afterwards its state points
// back to it, and it must stay in place. zlib doesn't write to its input, hence the cast.
z_stream Read(std::string_view bytes)
{
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    return stream;
}

void WriteTo(z_stream& stream, char* bytes, std::size_t size)
{
    stream.next_out = reinterpret_cast<Bytef*>(bytes);
    stream.avail_out = static_cast<uInt>(size);
}
} // namespace

std::string Deflate(std::string_view bytes, Packing packing)
{
    z_stream stream = Read(bytes);
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, static_cast<int>(packing), 8,
                     Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    const End end(&stream, deflateEnd);
    // With room for the largest possible result, a single call finishes the work.
    std::string packed(deflateBound(&stream, bytes.size()), 0);
    WriteTo(stream, packed.data(), packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    return packed;
}

void Inflate(std::string_view packed, Packing packing, const std::function<bool(std::string_view)>& take)
{
    z_stream stream = Read(packed);
    if (inflateInit2(&stream, static_cast<int>(packing)) != Z_OK)
        throw std::bad_alloc();
    const End end(&stream, inflateEnd);
    // Each round fills the same 65536 bytes anew. Data that is cut off ends here too: without
    // input zlib can't go on and reports an error instead of the end.
    for (int state = Z_OK; state != Z_STREAM_END;)
    {
        char part[1 << 16];
        WriteTo(stream, part, sizeof part);
        state = inflate(&stream, Z_NO_FLUSH);
        if (state != Z_OK && state != Z_STREAM_END)
            throw ContentError("the packed data is damaged");
        if (!take({part, sizeof part - stream.avail_out}))
            return;
    }
}

std::string Inflate(std::string_view packed, Packing packing, std::size_t limit)
{
    constexpr std::size_t usual = 4; // times as large as what was packed
    std::string bytes;
    // The limit keeps this from reserving too much: 1000 packed bytes with a limit of 3000 reserve
    // 3000, not 4000.
    bytes.reserve(std::min(packed.size() * usual, limit));
    Inflate(packed, packing, [&](std::string_view part) {
        // Checked after each piece, so the text outgrows the limit by one piece at most. Exactly
        // as many bytes as the limit are fine.
        bytes.append(part);
        if (bytes.size() > limit)
            throw ContentError("the packed data has more than " + std::to_string(limit) + " bytes");
        return true;
    });
    return bytes;
}
