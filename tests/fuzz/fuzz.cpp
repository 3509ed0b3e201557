// Feeds damaged files to the game, and follows every new way that they take through its code. See `run`.
#include "support/AnyFile.h"

#include "engine/files/Archive.h"
#include "engine/files/ContentError.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <random>

namespace
{
// Read while the program starts, so KIND has to be set in the environment before that. It tells
// UseAnyFile what kind of file the bytes are.
const std::string kind = std::getenv("KIND");

/// How often each place in the code was passed; the fuzzer finds them by the name of their section.
__attribute__((section("__libfuzzer_extra_counters"))) std::uint8_t passes[1 << 18];

using Dice = std::minstd_rand;

/// Goes down to any value of a file.
Json& Pick(Json& json, Dice& dice)
{
    // Stops at a value with nothing inside, which also keeps the modulo below from dividing by
    // zero, and otherwise one time in eight at each level, so that whole branches get changed too.
    if (json.empty() || !json.is_structured() || dice() % 8 == 0)
        return json;
    return Pick(*std::next(json.begin(), dice() % json.size()), dice);
}

// Doubles an element of a list, drops a member of an object or replaces one byte of a text; when
// the dice decide against that, or the value is of another type, one of the odd values takes its
// place.
void Change(Json& json, Dice& dice)
{
    static const Json odd[] = {
        nullptr, true, 0,  -1,    1,    9999,      10000,   2147483647, -2147483648,   1e38,          -1e38,
        1e-40,   0.5,  "", "Red", "-7", "../../x", "crate", "AAAA",     Json::array(), Json::object()};
    Json& value = Pick(json, dice);
    if (value.is_array() && !value.empty() && dice() % 2)
        value.push_back(value[dice() % value.size()]);
    else if (value.is_object() && !value.empty() && dice() % 4 == 0)
        value.erase(std::next(value.begin(), dice() % value.size()));
    else if (value.is_string() && !value.get<std::string>().empty() && dice() % 2)
    {
        std::string text = value;
        text[dice() % text.size()] = static_cast<char>(dice() % 128);
        value = text;
    }
    else
        value = odd[dice() % std::size(odd)];
}
} // namespace

// The address of the calling place picks the counter, modulo 262144, so places that far apart
// share one. A counter is a byte and goes from 255 back to 0.
extern "C" void __wrap___sanitizer_cov_trace_pc()
{
    ++passes[reinterpret_cast<std::uintptr_t>(__builtin_return_address(0)) % sizeof passes];
}

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t most);

namespace
{
std::string Damage(std::string bytes, std::size_t most, Dice& dice);

std::string DamageBytes(std::string bytes, std::size_t most)
{
    const std::size_t size = std::min(bytes.size(), most);
    // Gives the mutator room to grow the data up to most; the second resize then cuts it to the
    // length returned.
    bytes.resize(most);
    bytes.resize(LLVMFuzzerMutate(reinterpret_cast<std::uint8_t*>(bytes.data()), size, most));
    const auto length = static_cast<std::uint32_t>(bytes.size());
    if (constexpr std::size_t place = 8; kind == "graphs" && length >= place + sizeof length)
        std::memcpy(bytes.data() + place, &length, sizeof length); // those of the wrong length are refused
    return bytes;
}

std::string DamageValues(const std::string& bytes, Dice& dice)
{
    Json json = ParseJson(bytes);
    // Makes one to four changes, as the count starts at 0 to 3 and runs down through 0.
    for (int changes = static_cast<int>(dice() % 4); changes >= 0; --changes)
        Change(json, dice);
    return PrintJson(json);
}

std::string DamageArchive(const std::string& bytes, std::size_t most, Dice& dice)
{
    ArchiveFiles files = UnpackArchive(bytes, most * 10);
    // An empty archive has no file to choose; the error sends Damage on to the raw bytes.
    if (files.empty())
        throw ContentError("nothing is in it");
    std::string& inside = std::next(files.begin(), static_cast<long>(dice() % files.size()))->second;
    inside = Damage(inside, most, dice);
    return PackArchive(files);
}

/// Random bytes would hardly ever get past the brackets of a map, or the checksums of a mod.
std::string Damage(std::string bytes, std::size_t most, Dice& dice)
{
    // Seven times in eight the content is damaged through its own format. What cannot be parsed
    // falls through to the raw bytes, so bytes must still be whole after the try.
    if (dice() % 8 > 0)
        try
        {
            return bytes.starts_with("PK") ? DamageArchive(bytes, most, dice) : DamageValues(bytes, dice);
        }
        catch (const ContentError&)
        {
        }
    return DamageBytes(std::move(bytes), most);
}
} // namespace

extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t most,
                                               unsigned seed)
{
    Dice dice(seed + 1);
    const std::string bytes = Damage({reinterpret_cast<char*>(data), size}, most, dice);
    // Too long to write back: the data stays as it was, under its old size.
    if (bytes.size() > most)
        return size;
    std::memcpy(data, bytes.data(), bytes.size());
    return bytes.size();
}

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    Folders::SetPersistent(std::filesystem::temp_directory_path() / "Brackmoor");
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    UseAnyFile(kind, {reinterpret_cast<const char*>(data), size});
    return 0;
}
