/*
 * Opens a glTF file, as text or in its binary form, and reads numbers and pictures from it. The
 * constructor parses the JSON and fills the buffers, on which the later reads depend. An accessor
 * leads to a view and the view to a buffer: GetView and Find check each step against the size of
 * the next, so ReadFloats and ReadIndices can go through the bytes by pointer.
 */
#include "engine/render/meshes/GltfFile.h"

#include "engine/files/Base64.h"
#include "engine/files/ContentError.h"

#include <cstring>
#include <string_view>
#include <utility>

namespace
{
enum Kind // of a number, as the format counts them
{
    Int8 = 5120,
    Uint8,
    Int16,
    Uint16,
    // The format has no 5124, so the count starts anew here and Float becomes 5126.
    Uint32 = 5125,
    Float
};

int GetSize(int kind)
{
    switch (kind)
    {
    case Int8:
    case Uint8:
        return 1;
    case Int16:
    case Uint16:
        return 2;
    case Uint32:
    case Float:
        return 4;
    }
    throw ContentError("unknown kind of number " + std::to_string(kind));
}

template <class T>
T Read(const unsigned char* from)
{
    T value;
    // The bytes may lie at an address that doesn't suit T, so they are copied and not read through
    // a cast pointer.
    std::memcpy(&value, from, sizeof value);
    return value;
}

float ReadNumber(const unsigned char* from, int kind, bool isFraction)
{
    // Fractions are stored as whole numbers: as a Uint8, 51 means 51 / 255 = 0.2. Without the flag
    // it stays 51.
    const auto part = [&](float value, float whole) { return isFraction ? value / whole : value; };
    switch (kind)
    {
    case Int8:
        return part(Read<std::int8_t>(from), 127);
    case Uint8:
        return part(*from, 255);
    case Int16:
        return part(Read<std::int16_t>(from), 32767);
    case Uint16:
        return part(Read<std::uint16_t>(from), 65535);
    case Uint32:
        return static_cast<float>(Read<std::uint32_t>(from));
    default:
        return Read<float>(from);
    }
}

std::string ReadData(const std::string& uri)
{
    // The marker is 8 characters long, and what follows it is the data. Paths to other files are
    // refused.
    const std::size_t start = uri.find(";base64,");
    if (!uri.starts_with("data:") || start == uri.npos)
        throw ContentError("the data must be inside the file, not at " + uri);
    return DecodeBase64(std::string_view(uri).substr(start + 8));
}
} // namespace

GltfFile::GltfFile(const std::string& bytes)
{
    if (bytes.starts_with("glTF"))
        ReadBinary(bytes);
    else
        json = ParseJson(bytes);
    // No extension is known here, so a file that can't do without one is refused; those that it
    // merely uses are ignored.
    if (json.contains("extensionsRequired"))
        throw ContentError("it needs " + PrintJson(json["extensionsRequired"]));
    ReadBuffers();
}

/// A head of 12 bytes, then pieces: their length, what they are, their bytes.
void GltfFile::ReadBinary(const std::string& bytes)
{
    constexpr std::uint32_t text = 0x4E4F534A, data = 0x004E4942;
    const auto* const start = reinterpret_cast<const unsigned char*>(bytes.data());
    for (std::size_t at = 12; at + 8 <= bytes.size();)
    {
        const auto length = Read<std::uint32_t>(start + at), kind = Read<std::uint32_t>(start + at + 4);
        at += 8;
        // The loop's condition leaves room for the 8 bytes of the head, so the subtraction can't
        // wrap, as adding a huge length to the position might. Pieces of other kinds are skipped
        // by their length.
        if (length > bytes.size() - at)
            throw ContentError("the file ends too soon");
        if (kind == text)
            json = ParseJson(bytes.substr(at, length));
        else if (kind == data)
            binary = bytes.substr(at, length);
        at += length;
    }
    if (json.is_null())
        throw ContentError("the file says nothing");
}

void GltfFile::ReadBuffers()
{
    if (!json.contains("buffers"))
        return;
    for (const Json& buffer : json["buffers"])
    {
        // The binary piece belongs to one buffer. The first without a uri takes it, and a further
        // one finds it empty and fails below if it expects any bytes.
        buffers.push_back(buffer.contains("uri") ? ReadData(buffer["uri"]) : std::exchange(binary, {}));
        if (buffer.at("byteLength").get<std::size_t>() > buffers.back().size())
            throw ContentError("there is less data than the file says");
    }
}

const Json& GltfFile::Get(const char* list, const Json& index) const
{
    // Both steps use at(), so a missing list or a number out of range throws instead of giving an
    // empty entry.
    return json.at(list).at(index.get<std::size_t>());
}

std::string_view GltfFile::GetView(const Json& index) const
{
    const Json& view = Get("bufferViews", index);
    const std::string_view buffer = buffers.at(view.at("buffer").get<std::size_t>());
    const auto offset = view.value("byteOffset", std::size_t()),
               length = view.at("byteLength").get<std::size_t>();
    // Comparing with what is left after the offset avoids a sum that could wrap.
    if (offset > buffer.size() || length > buffer.size() - offset)
        throw ContentError("a view reaches beyond the data");
    return buffer.substr(offset, length);
}

GltfFile::Layout GltfFile::Find(const Json& index, int numbers) const
{
    const Json& accessor = Get("accessors", index);
    if (accessor.contains("sparse"))
        throw ContentError("sparse data can't be read");
    const Json& place = accessor.at("bufferView");
    const std::string_view view = GetView(place);
    const int kind = accessor.at("componentType"), size = GetSize(kind);
    const auto item = static_cast<std::size_t>(size) * numbers,
               offset = accessor.value("byteOffset", std::size_t()),
               count = accessor.at("count").get<std::size_t>(),
               stride = Get("bufferViews", place).value("byteStride", item);
    // The last item needs its own bytes and not a whole stride: 10 items of 12 bytes at a stride
    // of 16 end at 9 * 16 + 12 = 156. Count and stride are limited first, to keep that product
    // small.
    if (stride < item || stride > 252 + item || count > view.size() || offset > view.size() ||
        (count > 0 && (count - 1) * stride + item > view.size() - offset))
        throw ContentError("accessor " + index.dump() + " reaches beyond its data");
    constexpr std::size_t most = 50'000'000;
    // The sum runs over the reads of the whole file: 1000 corners of 3 numbers add 3000. The limit
    // also lets count fit into an int.
    if ((taken += count * numbers) > most) // a few bytes can name the same data again and again
        throw ContentError("it has more than " + std::to_string(most) + " numbers");
    return {reinterpret_cast<const unsigned char*>(view.data()) + offset, kind, size,
            static_cast<int>(stride), static_cast<int>(count)};
}

std::vector<float> GltfFile::ReadFloats(const Json& index, int numbers) const
{
    const Layout layout = Find(index, numbers);
    const bool isFraction = Get("accessors", index).value("normalized", false);
    std::vector<float> values;
    values.reserve(static_cast<std::size_t>(layout.count) * numbers);
    for (int item = 0; item < layout.count; ++item)
        for (int i = 0; i < numbers; ++i)
            values.push_back(
                ReadNumber(layout.first + static_cast<std::size_t>(item) * layout.stride + i * layout.size,
                           layout.kind, isFraction));
    return values;
}

std::vector<int> GltfFile::ReadIndices(const Json& index, int limit) const
{
    std::vector<int> indices;
    const Layout layout = Find(index, 1);
    for (int item = 0; item < layout.count; ++item)
    {
        const unsigned char* const at = layout.first + static_cast<std::size_t>(item) * layout.stride;
        const std::uint32_t value = layout.kind == Uint32   ? Read<std::uint32_t>(at)
                                    : layout.kind == Uint16 ? Read<std::uint16_t>(at)
                                                            : *at;
        // Of 24 corners, 23 is the last that may be named. The check comes before the cast to int,
        // so huge values can't turn negative and slip through.
        if (value >= static_cast<std::uint32_t>(limit))
            throw ContentError("a triangle has a corner that doesn't exist");
        indices.push_back(static_cast<int>(value));
    }
    return indices;
}

std::string GltfFile::ReadImage(const Json& image) const
{
    // The picture comes back still encoded. Bytes from a view are copied, since the view only
    // points into the buffers.
    return image.contains("uri") ? ReadData(image["uri"]) : std::string(GetView(image.at("bufferView")));
}
