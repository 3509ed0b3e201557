#include "support/AnyFile.h"

#include "engine/files/ContentError.h"
#include "engine/files/Json.h"

#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <random>

namespace
{
const std::string reader = std::getenv("READER");

/// Goes down to any value of a file.
Json& Pick(Json& json, std::minstd_rand& random)
{
    if (json.empty() || !json.is_structured() || random() % 8 == 0)
        return json;
    return Pick(*std::next(json.begin(), random() % json.size()), random);
}

void Change(Json& json, std::minstd_rand& random)
{
    static const Json odd[] = {
        nullptr, true, 0,  -1,    1,    9999,      10000,   2147483647, -2147483648,   1e38,          -1e38,
        1e-40,   0.5,  "", "Red", "-7", "../../x", "crate", "AAAA",     Json::array(), Json::object()};
    Json& value = Pick(json, random);
    if (value.is_array() && !value.empty() && random() % 2)
        value.push_back(value[random() % value.size()]);
    else if (value.is_string() && !value.get<std::string>().empty() && random() % 2)
    {
        std::string text = value;
        text[random() % text.size()] = static_cast<char>(random() % 128);
        value = text;
    }
    else
        value = odd[random() % std::size(odd)];
}
} // namespace

extern "C" size_t LLVMFuzzerMutate(uint8_t* data, size_t size, size_t most);

namespace
{
/// Graphs of the wrong length are refused at once.
size_t MutateBytes(uint8_t* data, size_t size, size_t most)
{
    const auto length = static_cast<uint32_t>(LLVMFuzzerMutate(data, size, most));
    if (constexpr size_t place = 8; reader == "graphs" && length >= place + sizeof length)
        std::memcpy(data + place, &length, sizeof length);
    return length;
}
} // namespace

/// Random bytes would hardly ever get past the brackets of a map.
extern "C" size_t LLVMFuzzerCustomMutator(uint8_t* data, size_t size, size_t most, unsigned seed)
{
    std::minstd_rand random(seed + 1);
    if ((reader != "maps" && reader != "levels") || random() % 8 == 0)
        return MutateBytes(data, size, most);
    try
    {
        Json json = ParseJson({reinterpret_cast<char*>(data), size});
        for (int changes = random() % 4; changes >= 0; --changes)
            Change(json, random);
        const std::string text = PrintJson(json);
        if (text.size() <= most)
        {
            std::memcpy(data, text.data(), text.size());
            return text.size();
        }
    }
    catch (const ContentError&)
    {
    }
    return MutateBytes(data, size, most);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string bytes(reinterpret_cast<const char*>(data), size);
    if (reader == "grids")
        ReadAnyGrid(bytes);
    else if (reader == "cover")
        ReadAnyCover(bytes);
    else if (reader == "graphs")
        WalkAnyGraphs(bytes);
    else if (reader == "levels")
        BuildAnyLevel(bytes);
    else
        ReadAnyMap(bytes);
    return 0;
}
