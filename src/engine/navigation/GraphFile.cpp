/*
 * Turns graphs into one block of bytes and back. PrintGraphs writes a header and then five lists
 * per graph, each a count followed by the raw memory of its elements; ParseGraphs must read them
 * in the same order. Damaged input ends in a ContentError from Check, before a bad count or index
 * is used.
 */
#include "engine/navigation/GraphFile.h"

#include "engine/files/ContentError.h"

#include <algorithm>
#include <cstring>

namespace
{
constexpr std::uint32_t magic = 0x3156414e, version = 1; // "NAV1"

// Written as raw memory, like the lists, so the order and size of the fields are part of the
// format.
struct Header
{
    std::uint32_t magic, version;
    std::uint32_t length; // of the whole file
    std::uint32_t graphs;
};

template <class List>
void Append(std::string& bytes, const List& values)
{
    const auto count = static_cast<std::uint32_t>(values.size());
    bytes.append(reinterpret_cast<const char*>(&count), sizeof count);
    bytes.append(reinterpret_cast<const char*>(values.data()), count * sizeof(*values.data()));
}

void Check(bool isValid)
{
    if (!isValid)
        throw ContentError("the navigation data is damaged or was made by another version");
}

// Takes values off the front of the bytes. It doesn't own them, so they must outlive it.
class Reader
{
public:
    explicit Reader(std::string_view bytes) : rest(bytes) {}

    template <class T>
    T ReadOne()
    {
        T value;
        Copy(&value, sizeof value);
        return value;
    }
    template <class List>
    List Read()
    {
        const auto count = ReadOne<std::uint32_t>();
        // Compared before resizing, so a damaged count can't claim a huge amount of memory.
        // Dividing avoids the overflow that multiplying could cause: with 1000 bytes left and
        // elements of 4, a count of 300 exceeds 250 and is refused.
        Check(count <= rest.size() / sizeof(typename List::value_type));
        List values;
        values.resize(count);
        Copy(values.data(), count * sizeof(typename List::value_type));
        return values;
    }
    bool IsEmpty() const { return rest.empty(); }

private:
    void Copy(void* target, std::size_t size)
    {
        Check(size <= rest.size());
        // An empty list may have no storage, and memcpy must not be given a null pointer even for
        // 0 bytes.
        if (size > 0)
            std::memcpy(target, rest.data(), size);
        rest.remove_prefix(size);
    }

    std::string_view rest;
};

bool IsPlace(const Vector3& point)
{
    constexpr float farthest = 1e5f;                // metres
    return Dot(point, point) < farthest * farthest; // false for "not a number"
}

bool IsValid(const NavMesh& mesh)
{
    // The sizes are compared first, so front and back never meet an empty list. Starting at 0,
    // never falling and ending at the number of connections keeps each node's range inside the
    // list, as GetConnections doesn't check.
    const std::vector<std::uint32_t>& first = mesh.firstConnection;
    return mesh.states.size() == mesh.corners.size() && first.size() == mesh.corners.size() + 1 &&
           first.front() == 0 && first.back() == mesh.connections.size() && std::ranges::is_sorted(first) &&
           std::ranges::all_of(
               mesh.corners, [](const Corners& corners) { return std::ranges::all_of(corners, IsPlace); }) &&
           std::ranges::all_of(mesh.connections, [&](const Connection& way) {
               return way.target < mesh.GetSize() && IsPlace(way.left) && IsPlace(way.right);
           });
}
} // namespace

std::string PrintGraphs(const std::vector<NavWorld::Graph>& graphs)
{
    // Room for the header, which is filled in last because the length is known only then.
    std::string bytes(sizeof(Header), 0);
    for (const auto& [name, mesh] : graphs)
    {
        std::vector<std::uint32_t> states;
        for (const NodeState& state : mesh.states)
            states.push_back(state.GetWord());
        Append(bytes, name);
        Append(bytes, mesh.corners);
        Append(bytes, states);
        Append(bytes, mesh.firstConnection);
        Append(bytes, mesh.connections);
    }
    const Header header{magic, version, static_cast<std::uint32_t>(bytes.size()),
                        static_cast<std::uint32_t>(graphs.size())};
    std::memcpy(bytes.data(), &header, sizeof header);
    return bytes;
}

std::vector<NavWorld::Graph> ParseGraphs(std::string_view bytes)
{
    Reader reader(bytes);
    const auto header = reader.ReadOne<Header>();
    Check(header.magic == magic && header.version == version && header.length == bytes.size());
    std::vector<NavWorld::Graph> graphs;
    for (std::uint32_t i = 0; i < header.graphs; ++i)
    {
        auto& [name, mesh] = graphs.emplace_back();
        name = reader.Read<std::string>();
        mesh.corners = reader.Read<std::vector<Corners>>();
        // The flag may have been set when the graph was written, but links aren't in the file.
        // Left on, it would make NavWorld::GetLinks look up an entry that doesn't exist, and
        // throw.
        for (const std::uint32_t word : reader.Read<std::vector<std::uint32_t>>())
            mesh.states.emplace_back(word).SetLinks(false);
        mesh.firstConnection = reader.Read<std::vector<std::uint32_t>>();
        mesh.connections = reader.Read<std::vector<Connection>>();
        Check(IsValid(mesh));
    }
    // A graph count that is too high runs out of bytes in the loop; one that is too low leaves
    // some over and fails here.
    Check(reader.IsEmpty());
    return graphs;
}
