/*
 * Turns a level's cover points into bytes and back, and moves them between scene objects and plain
 * entries. Collect and Serialize lead out of the scene, Deserialize and Create back into it. The
 * bytes are a flat run of records tied together by ids: a header, the library's name, the root
 * object, its array of references, then the entries that these mean. Writing and reading go
 * through the same records in the same order, so a change on one side needs its counterpart on the
 * other.
 */
#include "ai/ways/CoverPointList.h"

#include "engine/files/ContentError.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>

namespace
{
enum Record : std::uint8_t // that this graph needs
{
    Beginning = 0,
    SameClass = 1,
    ClassWithTypes = 5,
    Array = 7,
    Reference = 9,
    End = 11,
    Library = 12
};
enum Kind : std::uint8_t // of a member
{
    Primitive = 0,
    ClassOfLibrary = 4
};
enum PrimitiveKind : std::uint8_t
{
    Byte = 2,
    Int = 8,
    Float = 11
};

constexpr const char *listClass = "CoverPointList", *entryClass = "CoverPointList+Entry",
                     *typeClass = "CoverPoint+Type",
                     *library = "Game, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
// WriteEntries copies position and rotation whole, so this order must match that of the fields in
// Vector3 and Quaternion.
constexpr const char* numbers[] = {"px", "py", "pz", "qx", "qy", "qz", "qw"};
constexpr std::int32_t listId = 1, libraryId = 2, arrayId = 3, firstEntryId = 4;

class Writer
{
public:
    template <class T>
    requires std::is_trivially_copyable_v<T> Writer& operator<<(T value)
    {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
    // For text this overload and the template fit equally well, and the one that isn't a template
    // wins; without it the pointer itself would be written.
    Writer& operator<<(const char* text) // its length goes first
    {
        const std::size_t length = std::strlen(text);
        // One byte holds lengths up to 127; beyond that its top bit would tell ReadText that
        // another byte follows.
        bytes += static_cast<char>(length); // all of ours are short
        bytes.append(text, length);
        return *this;
    }

    std::string bytes;
};

/// Everything that doesn't look as Serialize writes it is refused; only the ids are free.
class Reader
{
public:
    explicit Reader(std::string_view bytes) : rest(bytes) {}

    template <class T>
    T Read()
    {
        T value;
        // Comes before the copy, so that a file cut short ends in ContentError and not in a read
        // past its end.
        Check(sizeof value <= rest.size());
        std::memcpy(&value, rest.data(), sizeof value);
        rest.remove_prefix(sizeof value);
        return value;
    }
    template <class T>
    void Expect(T value)
    {
        Check(Read<T>() == value);
    }
    void Expect(const char* text) { Check(ReadText() == text); }
    std::string_view ReadText()
    {
        // Each byte brings seven bits of the length, the lowest first, and a top bit that is set
        // announces another byte. A length of 200 is stored as 200 and 1: 72 from the first, plus
        // 1 << 7, makes 200. A fourth byte is refused, which bounds the shift.
        std::size_t length = 0;
        for (int shift = 0;; shift += 7)
        {
            const auto part = Read<std::uint8_t>();
            Check(shift < 21);
            length |= static_cast<std::size_t>(part & 127) << shift;
            if (part < 128)
                break;
        }
        Check(length <= rest.size());
        const std::string_view text = rest.substr(0, length);
        rest.remove_prefix(length);
        return text;
    }
    std::size_t GetRest() const { return rest.size(); }

    static void Check(bool isValid)
    {
        if (!isValid)
            throw ContentError("the list of cover points is damaged");
    }

private:
    std::string_view rest;
};

/// The members of an entry, with their types.
void WriteEntryClass(Writer& out)
{
    out << entryClass << std::int32_t(9);
    for (const char* const name : numbers)
        out << name;
    out << "type"
        << "coverage";
    // The kinds of all nine members come first, then the details for each in the same order: seven
    // times Float, class and library for the type, Byte for the coverage. The last libraryId
    // belongs to the entry class itself.
    for (std::size_t i = 0; i < std::size(numbers); ++i)
        out << Primitive;
    out << ClassOfLibrary << Primitive;
    for (std::size_t i = 0; i < std::size(numbers); ++i)
        out << Float;
    out << typeClass << libraryId << Byte << libraryId;
}

void ExpectEntryClass(Reader& in, std::int32_t ownLibrary)
{
    in.Expect(entryClass);
    in.Expect(std::int32_t(9));
    for (const char* const name : numbers)
        in.Expect(name);
    in.Expect("type");
    in.Expect("coverage");
    for (std::size_t i = 0; i < std::size(numbers); ++i)
        in.Expect(Primitive);
    in.Expect(ClassOfLibrary);
    in.Expect(Primitive);
    for (std::size_t i = 0; i < std::size(numbers); ++i)
        in.Expect(Float);
    in.Expect(typeClass);
    in.Expect(ownLibrary);
    in.Expect(Byte);
    in.Expect(ownLibrary);
}

void WriteEntries(Writer& out, const std::vector<CoverPointList::Entry>& entries)
{
    const auto count = static_cast<std::int32_t>(entries.size());
    // With two entries, these have the ids 4 and 5 and their types -6 and -7, so none collide.
    const std::int32_t firstTypeId = -firstEntryId - count; // values count on, but below zero
    for (std::int32_t i = 0; i < count; ++i)
    {
        const CoverPointList::Entry& entry = entries[i];
        out << (i == 0 ? ClassWithTypes : SameClass) << firstEntryId + i;
        i == 0 ? WriteEntryClass(out) : void(out << firstEntryId);
        out << entry.position << entry.rotation;
        // The type is an object of its own, nested where the member stands, so the coverage comes
        // only after its value.
        out << (i == 0 ? ClassWithTypes : SameClass) << firstTypeId - i;
        if (i == 0)
            out << typeClass << std::int32_t(1) << "value__" << Primitive << Int << libraryId;
        else
            out << firstTypeId;
        out << static_cast<std::int32_t>(entry.type) << entry.coverage;
    }
}

bool IsPlace(const Vector3& point)
{
    constexpr float farthest = 1e5f;                // metres
    return Dot(point, point) < farthest * farthest; // false for "not a number"
}

/// One of the objects that the array refers to. The first of them describes its class.
struct EntryReader
{
    CoverPointList::Entry Read()
    {
        CoverPointList::Entry entry;
        entry.position = in.Read<Vector3>();
        entry.rotation = in.Read<Quaternion>();
        const auto type = ReadType();
        entry.coverage = in.Read<std::uint8_t>();
        const float length = Length(Vector3(entry.rotation.x, entry.rotation.y, entry.rotation.z));
        // Comparisons with "not a number" are false, so such a rotation fails here too. A
        // quaternion must have length 1 within 0.01, and a type outside 0 to 2 is refused before
        // the cast.
        Reader::Check(IsPlace(entry.position) && type >= 0 && type <= 2 &&
                      std::abs(std::hypot(length, entry.rotation.w) - 1) < 0.01f);
        entry.type = static_cast<CoverPointType>(type);
        return entry;
    }

    std::int32_t ReadType()
    {
        const auto record = in.Read<Record>();
        const auto id = in.Read<std::int32_t>();
        if (record == ClassWithTypes)
        {
            in.Expect(typeClass);
            in.Expect(std::int32_t(1));
            in.Expect("value__");
            in.Expect(Primitive);
            in.Expect(Int);
            in.Expect(ownLibrary);
            typeId = id;
        }
        else
        {
            // Zero stands for no description read so far, so a short record can't come before the
            // full one.
            Reader::Check(record == SameClass && typeId != 0);
            in.Expect(typeId);
        }
        return in.Read<std::int32_t>();
    }

    Reader& in;
    std::int32_t ownLibrary, typeId = 0;
};
} // namespace

std::string CoverPointList::Serialize(const std::vector<Entry>& entries)
{
    const auto count = static_cast<std::int32_t>(entries.size());
    Writer out;
    out << Beginning << listId << std::int32_t(-1) << std::int32_t(1) << std::int32_t(0);
    out << Library << libraryId << library;
    out << ClassWithTypes << listId << listClass << std::int32_t(1) << "entries" << ClassOfLibrary
        << "CoverPointList+Entry[]" << libraryId << libraryId << Reference << arrayId;
    out << Array << arrayId << std::uint8_t(0) << std::int32_t(1) << count << ClassOfLibrary << entryClass
        << libraryId;
    // An empty list is valid: there are no references then, and End follows at once.
    for (std::int32_t i = 0; i < count; ++i)
        out << Reference << firstEntryId + i;
    WriteEntries(out, entries);
    out << End;
    return out.bytes;
}

std::vector<CoverPointList::Entry> CoverPointList::Deserialize(std::string_view bytes)
{
    Reader in(bytes);
    in.Expect(Beginning);
    const auto root = in.Read<std::int32_t>();
    in.Read<std::int32_t>();
    in.Expect(std::int32_t(1));
    in.Expect(std::int32_t(0));
    in.Expect(Library);
    const auto ownLibrary = in.Read<std::int32_t>();
    in.ReadText();

    in.Expect(ClassWithTypes);
    in.Expect(root);
    in.Expect(listClass);
    in.Expect(std::int32_t(1));
    in.Expect("entries");
    in.Expect(ClassOfLibrary);
    in.Expect("CoverPointList+Entry[]");
    in.Expect(ownLibrary);
    in.Expect(ownLibrary);
    in.Expect(Reference);
    const auto array = in.Read<std::int32_t>();

    in.Expect(Array);
    in.Expect(array);
    in.Expect(std::uint8_t(0));
    in.Expect(std::int32_t(1));
    // Read without a sign, so a negative count turns into a huge one and fails the check below.
    const auto count = in.Read<std::uint32_t>();
    in.Expect(ClassOfLibrary);
    in.Expect(entryClass);
    in.Expect(ownLibrary);

    // A reference, the entry's record and id, its class id, seven floats, the type's record and
    // id, its class id, its value, and the coverage: 56 bytes. With 560 bytes left, no more than
    // 10 entries are accepted, and that before memory is set aside for them.
    constexpr std::size_t leastBytes = 5 + 5 + 4 + 28 + 5 + 4 + 4 + 1; // for each of them
    constexpr std::size_t most = 100000;                               // that a level can do with
    Reader::Check(count <= std::min(in.GetRest() / leastBytes, most));
    std::unordered_map<std::int32_t, std::size_t> places; // in the list, by id
    for (std::size_t i = 0; i < count; ++i)
    {
        in.Expect(Reference);
        // Two references to the same id would leave a place without an entry, so they are refused.
        Reader::Check(places.emplace(in.Read<std::int32_t>(), i).second);
    }
    std::vector<Entry> entries(count);
    EntryReader reader{in, ownLibrary};
    std::int32_t first = 0;
    for (std::size_t i = 0; i < count; ++i)
    {
        in.Expect(i == 0 ? ClassWithTypes : SameClass);
        const auto id = in.Read<std::int32_t>();
        // Entries may come in another order than the references; the id finds the place. Erasing
        // it below makes a second entry with this id fail, so after count rounds each place is
        // filled exactly once.
        const auto place = places.find(id);
        Reader::Check(place != places.end());
        if (i == 0)
        {
            first = id;
            ExpectEntryClass(in, ownLibrary);
        }
        else
            in.Expect(first);
        entries[place->second] = reader.Read();
        places.erase(place);
    }
    in.Expect(End);
    return entries;
}

std::vector<CoverPointList::Entry> CoverPointList::Collect(const GameObject& parent)
{
    std::vector<Entry> entries;
    // The coverage must lie within 0 to 255, since the cast keeps the low eight bits: 256 would
    // become 0.
    for (const Ref<CoverPoint>& point : parent.FindAllInChildren<CoverPoint>())
        entries.push_back({point->GetTransform().GetPosition(), point->GetTransform().GetRotation(),
                           point->type, static_cast<std::uint8_t>(point->coverage)});
    return entries;
}

void CoverPointList::Create(const std::vector<Entry>& entries, Transform& parent)
{
    // Only adds; children that the parent already has stay.
    for (const Entry& entry : entries)
    {
        GameObject& object = GameObject::Create("Cover Point", &parent);
        object.GetTransform().SetPositionAndRotation(entry.position, entry.rotation);
        auto& point = object.AddComponent<CoverPoint>();
        point.type = entry.type;
        point.coverage = entry.coverage;
    }
}
