/*
 * Turns the table of adverts into AdKind entries and finds them by manager, number or library. The
 * table is read at the first question and then kept unchanged, so the pointers handed out stay
 * valid until the program ends. An entry may build on another one through "like"; those that end
 * up without a type serve only as such a basis.
 */
#include "ads/AdKind.h"

#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"

#include <algorithm>
#include <array>

namespace
{
constexpr const char* tableFile = "adverts.json";

/// What the entry says itself takes the place of what it is like.
Json Resolve(const Json& table, const std::string& name)
{
    Json entry = table.at(name);
    if (!entry.contains("like"))
        return entry;
    // The basis is resolved first, so chains work as long as they end somewhere. The merge goes
    // into nested objects: if the basis names "a" and the entry names "b", the result has both. A
    // list is replaced as a whole, and null removes a key.
    Json whole = Resolve(table, entry.at("like").get<std::string>());
    entry.erase("like");
    whole.merge_patch(entry);
    return whole;
}

EADStyle ReadStyle(const std::string& name)
{
    // The position becomes the value of EADStyle, so the order has to be that of the enum from
    // Banner = 0 on. "RewardVideo" is at 2.
    constexpr std::array names{"Banner", "Interstitial", "RewardVideo", "FullScreenVideo"};
    const auto found = std::ranges::find(names, name);
    if (found == names.end())
        throw ContentError("there is no kind of advert called " + name);
    return static_cast<EADStyle>(found - names.begin());
}

AdKind ReadKind(const std::string& name, const Json& entry)
{
    AdKind kind{.manager = name};
    // Texts become words and lists become works, whatever their keys are. Other values are passed
    // over here, so type and names are read separately below. The style is a text and has to be
    // among the words before ReadStyle gets it.
    for (const auto& [key, value] : entry.items())
        if (value.is_string())
            kind.words[key] = value.get<std::string>();
        else if (value.is_array())
            kind.works[key] = value.get<std::vector<std::string>>();
    kind.type = entry.at("type").get<int>();
    kind.style = ReadStyle(kind.GetWord("style"));
    kind.names = entry.at("names").get<std::map<std::string, std::string>>();
    return kind;
}

std::map<std::string, AdKind> ReadTable()
try
{
    std::map<std::string, AdKind> kinds;
    const Json table = ParseJson(Content::Read(tableFile));
    for (const auto& [name, entry] : table.items())
        if (const Json whole = Resolve(table, name); whole.contains("type")) // others only lend what they say
            kinds.emplace(name, ReadKind(name, whole));
    return kinds;
}
catch (const Json::exception& error)
{
    // Wrong or missing values in the JSON are reported with the file's name.
    throw ContentError(error.what()).InFile(tableFile);
}

const std::map<std::string, AdKind>& GetTable()
{
    // If reading throws, nothing is kept, and the next question reads the file again.
    static const std::map<std::string, AdKind> kinds = ReadTable(); // not before somebody asks
    return kinds;
}
} // namespace

const AdKind* AdKind::Find(const std::string& manager)
{
    const auto found = GetTable().find(manager);
    return found == GetTable().end() ? nullptr : &found->second;
}

const AdKind* AdKind::FindNumber(int number)
{
    const auto found = std::ranges::find_if(GetTable(), [number](const auto& kind) {
        // An entry's own number takes the place of its type. With type 1103 and number "7" it is
        // found by 7 and not by 1103.
        const std::string& own = kind.second.GetWord("number");
        return own.empty() ? kind.second.type == number : own == std::to_string(number);
    });
    return found == GetTable().end() ? nullptr : &found->second;
}

bool AdKind::IsNetwork(const std::string& library)
{
    return std::ranges::any_of(GetTable(),
                               [&](const auto& kind) { return kind.second.GetWord("bridge") == library; });
}

const std::string& AdKind::GetWord(const std::string& key) const
{
    // Static, because a reference to it is returned.
    static const std::string none;
    const auto found = words.find(key);
    return found == words.end() ? none : found->second;
}

const std::string* AdKind::FindAnswer(const std::string& message) const
{
    // Searches the names backwards, from the message to its key. If two keys share a message, the
    // first in alphabetical order wins.
    const auto found = std::ranges::find(names, message, [](const auto& name) { return name.second; });
    return found == names.end() ? nullptr : &found->first;
}
