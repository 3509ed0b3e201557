/*
 * Writes and reads zip archives in memory. PackArchive() puts each packed file behind a short
 * header and collects a directory, which follows the files and is found through the end mark.
 * UnpackArchive() takes the way back: from the end mark to the directory, and from its entries to
 * the data. Numbers and pieces are taken out through Cut(), which refuses whatever lies outside
 * the archive.
 */
#include "engine/files/Archive.h"

#include "engine/files/ContentError.h"
#include "engine/files/Deflate.h"

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <zlib.h>

namespace
{
constexpr std::uint32_t localMark = 0x04034b50, centralMark = 0x02014b50, endMark = 0x06054b50;
// The date holds the day in its lowest five bits and the month above them, with years counted from
// 1980: month 1 * 32 + day 1 = 33.
constexpr std::uint32_t version = 20, deflated = 8, namesAreUtf8 = 1 << 11, firstDayOf1980 = 33;

/// A number as archives store it, the lowest byte first.
struct Number
{
    std::uint32_t value;
    int size; // bytes
};

void Append(std::string& to, std::initializer_list<Number> numbers)
{
    // The local mark 0x04034b50 becomes the bytes 50 4b 03 04, which read "PK" at the start.
    for (const Number& number : numbers)
        for (int i = 0; i < number.size; ++i)
            to += static_cast<char>(number.value >> i * 8);
}

std::uint32_t GetChecksum(std::string_view bytes)
{
    return static_cast<std::uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

[[noreturn]] void Refuse()
{
    throw ContentError("the archive is damaged, or of a kind that the game doesn't read");
}

std::string_view Cut(std::string_view bytes, std::size_t at, std::size_t size)
{
    // Subtracting avoids a sum that could overflow. In 100 bytes, 20 from position 90 on are
    // refused, because 20 > 10.
    if (at > bytes.size() || size > bytes.size() - at)
        Refuse();
    return bytes.substr(at, size);
}

std::uint32_t Read(std::string_view bytes, std::size_t at, int size)
{
    const std::string_view part = Cut(bytes, at, size);
    std::uint32_t value = 0;
    // Goes from the last byte to the first, so 50 4b gives 0x4b50. Without the cast, bytes from
    // 0x80 on could count as negative.
    while (size-- > 0)
        value = value << 8 | static_cast<unsigned char>(part[size]);
    return value;
}

/// What the directory says about a file.
struct Entry
{
    // An entry has 46 fixed bytes, then its path, extra data and a comment. With
    // "textures/rust.png" (17 bytes) and nothing after it, the next one starts 63 bytes further
    // on. Members are initialised in the order of their declaration, so path must stay declared
    // before next.
    Entry(std::string_view archive, std::size_t at)
        : method(Read(archive, at + 10, 2)), checksum(Read(archive, at + 16, 4)),
          packedSize(Read(archive, at + 20, 4)), size(Read(archive, at + 24, 4)),
          start(Read(archive, at + 42, 4)), path(Cut(archive, at + 46, Read(archive, at + 28, 2))),
          next(at + 46 + path.size() + Read(archive, at + 30, 2) + Read(archive, at + 32, 2))
    {
        if (Read(archive, at, 4) != centralMark || (method != 0 && method != deflated))
            Refuse();
    }

    std::string Unpack(std::string_view archive) const
    {
        // The header before the data has 30 fixed bytes and lengths of its own, which may differ
        // from those in the directory.
        const std::size_t data = start + 30 + Read(archive, start + 26, 2) + Read(archive, start + 28, 2);
        const std::string_view packed = Cut(archive, data, packedSize);
        // The promised size is also the limit, so data that unpacks to more is stopped early; less
        // is noticed below.
        std::string bytes = method == deflated ? Inflate(packed, Packing::Bare, size) : std::string(packed);
        if (bytes.size() != size || GetChecksum(bytes) != checksum)
            Refuse();
        return bytes;
    }

    std::uint32_t method, checksum, packedSize, size, start;
    std::string_view path;
    std::size_t next;
};

bool StaysInside(const std::filesystem::path& path)
{
    // The path is compared part by part: "a/../b" is refused, "a..b" isn't. Backslashes and colons
    // would separate folders and drives on Windows. The length 3 is needed because the text would
    // otherwise end at its zero byte.
    return path.is_relative() && std::ranges::find(path, "..") == path.end() &&
           path.string().find_first_of(std::string_view("\\:\0", 3)) == std::string::npos;
}
} // namespace

std::string PackArchive(const ArchiveFiles& files)
{
    std::string archive, directory;
    for (const auto& [path, bytes] : files)
    {
        const std::string packed = Deflate(bytes, Packing::Bare);
        std::string facts;
        // These 26 bytes stand in both places. With the mark they make the 30 bytes before the
        // data; with the mark, another version and 14 more bytes they make the 46 of a directory
        // entry.
        Append(facts, {{version, 2},
                       {namesAreUtf8, 2},
                       {deflated, 2},
                       {0, 2},
                       {firstDayOf1980, 2},
                       {GetChecksum(bytes), 4},
                       {static_cast<std::uint32_t>(packed.size()), 4},
                       {static_cast<std::uint32_t>(bytes.size()), 4},
                       {static_cast<std::uint32_t>(path.size()), 2},
                       {0, 2}});
        // Taken before the mark is added, because the directory has to point to the header and not
        // to the data.
        const auto start = static_cast<std::uint32_t>(archive.size());
        Append(archive, {{localMark, 4}});
        archive += facts + path + packed;
        Append(directory, {{centralMark, 4}, {version, 2}});
        directory += facts;
        Append(directory, {{0, 2}, {0, 2}, {0, 2}, {0, 4}, {start, 4}});
        directory += path;
    }
    const auto count = static_cast<std::uint32_t>(files.size()),
               start = static_cast<std::uint32_t>(archive.size());
    archive += directory;
    Append(archive, {{endMark, 4},
                     {0, 4},
                     {count, 2},
                     {count, 2},
                     {static_cast<std::uint32_t>(directory.size()), 4},
                     {start, 4},
                     {0, 2}});
    return archive;
}

ArchiveFiles UnpackArchive(std::string_view archive, std::size_t limit)
{
    // The search starts from the back, since packed data may happen to contain the same four
    // bytes.
    const std::size_t end = archive.rfind("PK\5\6"); // the end mark
    if (end == std::string_view::npos)
        Refuse();
    ArchiveFiles files;
    std::size_t at = Read(archive, end + 16, 4);
    for (std::uint32_t count = Read(archive, end + 10, 2); count > 0; --count)
    {
        const Entry entry(archive, at);
        at = entry.next;
        if (entry.path.ends_with('/'))
            continue; // a folder
        if (!StaysInside(entry.path))
            throw ContentError("a file in the archive must not be called " + std::string(entry.path));
        // Checked before unpacking, and before the subtraction, which would wrap around below 0.
        // With a limit of 100, a file of 60 leaves 40, and a second one of 50 is refused.
        if (entry.size > limit)
            throw ContentError("the archive has more bytes than the game accepts");
        limit -= entry.size;
        // Two entries with the same path are refused, too.
        if (!files.emplace(entry.path, entry.Unpack(archive)).second)
            Refuse();
    }
    return files;
}
