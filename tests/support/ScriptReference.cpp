/*
 * Writes a Markdown page of what the type registry offers to scripts. WriteReference sorts the
 * types that have a handle by name and lets WriteType add a section for each to one growing
 * string. An enum is listed by its values, any other type by its constructors, operators, own
 * members and, behind the type's name, the members of its handle. What a type merely takes over
 * from its base is left out, as the section links to the base instead.
 */
#include "support/ScriptReference.h"

#include "engine/files/Text.h"
#include "scripting/TypeRegistry.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

namespace
{
std::string NameOf(const Parameter& parameter)
{
    switch (parameter.takes)
    {
    case Takes::Anything:
        return "any";
    case Takes::Boolean:
        return "boolean";
    case Takes::Number:
    case Takes::Result:
        return "number";
    case Takes::WholeNumber:
        return "integer";
    case Takes::Text:
        return "string";
    case Takes::Name:
        return "string or integer";
    case Takes::Table:
        return "table";
    case Takes::List:
        // Calls itself for what the list holds, so a list within a list reads "list of list of
        // number". Without parts nothing more than "table" can be said.
        return parameter.parts ? "list of " + NameOf(*parameter.parts) : "table";
    case Takes::Event: {
        std::string told;
        for (int i = 0; i < parameter.count; ++i)
            told += (i ? ", " : "") + NameOf(parameter.parts[i]);
        return "event(" + told + ")";
    }
    case Takes::Value:
    case Takes::Object:
    case Takes::ObjectOrNil:
    case Takes::Enum:
        // The type is reached through two pointers, and where the inner one is null the page says
        // "any". ObjectOrNil reads the same as Object.
        return *parameter.type ? (*parameter.type)->name : "any";
    }
    return "";
}

std::string ResultOf(const Function& function)
{
    return function.result ? ": " + NameOf(*function.result) : "";
}

/// "Damage(source, health = 10)" -> "Damage(source: Actor, health: number = 10): boolean"
std::string WriteForm(const Function& form)
{
    const std::string text = form.signature;
    std::string made = text.substr(0, text.find('(') + 1);
    std::size_t at = made.size();
    // With the form above, the first pass takes "source" from 7 to 13 and goes on at 15, behind
    // the comma and its space. The second takes "health = 10", splits it at the first blank and
    // puts the type in between. So a signature must separate its parameters by ", ", have no comma
    // or closing bracket in a default, and name as many as count says.
    for (int i = 0; i < form.count; ++i)
    {
        const std::size_t end = text.find_first_of(",)", at);
        const std::string part = text.substr(at, end - at);
        const std::size_t name = std::min(part.find(' '), part.size());
        made +=
            (i ? ", " : "") + part.substr(0, name) + ": " + NameOf(form.parameters[i]) + part.substr(name);
        at = end + 2;
    }
    return made + ")" + ResultOf(form);
}

void WriteMember(const Member& member, const std::string& owner, std::string& page)
{
    // A member called "name" isn't marked as idle, even if its getter is.
    const bool isIdle = member.get && member.get->isIdle && member.name != std::string("name");
    if (member.get)
        page += owner + member.name + ResultOf(*member.get) + (member.set ? "" : " (read only)") +
                (isIdle ? " (without effect)" : "") + "\n";
    for (const Function* form = member.forms; form; form = form->next)
        page += owner + WriteForm(*form) + "\n";
}

bool IsInherited(const Member& member, const ScriptType* base)
{
    const Member* const known = base ? base->members.Find(member.name) : nullptr;
    // Equal pointers mean that the type took the member over unchanged. One that it defines anew
    // differs from the base's and is written again.
    return known && known->get == member.get && known->forms == member.forms;
}

std::map<std::string, const Member*> Sort(const MemberTable& members, const ScriptType* base)
{
    std::map<std::string, const Member*> sorted;
    // Entries without a name are passed over. The map keeps pointers into the table, so the table
    // has to outlive it.
    for (const Member& member : members)
        if (member.name && !IsInherited(member, base))
            sorted[member.name] = &member;
    return sorted;
}

void WriteValues(const ScriptType& type, std::string& page)
{
    // Sorted by number, then by name, so two names for one number both stay. The getter of an
    // enum's member carries the number itself in target.offset.
    std::set<std::pair<std::ptrdiff_t, std::string>> values;
    for (const Member& member : type.handle->members)
        if (member.name)
            values.emplace(member.get->target.offset, member.name);
    for (const auto& [value, name] : values)
        page += fmt::format("{} = {}\n", name, value);
}

void WriteOperators(const ScriptType& type, std::string& page)
{
    // These stand in the order of the Operator values before Construct, since the same index picks
    // the sign and the operator.
    constexpr const char* signs[] = {"a + b", "a - b", "a * b", "a / b", "-a", "a == b"};
    for (int i = 0; i < static_cast<int>(Operator::Construct); ++i)
        if (type.operators[i] && (!type.base || type.base->operators[i] != type.operators[i]))
            page += std::string(signs[i]) + "\n";
}

bool IsEnum(const ScriptType& type)
{
    return std::ranges::any_of(type.handle->members, [](const Member& member) {
        return member.get && member.get->call == &GetEnumValue;
    });
}

void WriteType(const ScriptType& type, std::string& page)
{
    page += fmt::format("\n## {}\n\n", type.name);
    if (type.base)
        page += fmt::format("Has all that [{}](#{}) has.\n\n", type.base->name, ToLower(type.base->name));
    const std::size_t start = page.size();
    page += "```\n";
    if (IsEnum(type))
        WriteValues(type, page);
    else
    {
        const Function* form = type.handle->operators[static_cast<int>(Operator::Construct)];
        for (; form; form = form->next)
            page += WriteForm(*form) + "\n";
        WriteOperators(type, page);
        for (const auto& [name, member] : Sort(type.members, type.base))
            WriteMember(*member, "", page);
        for (const auto& [name, member] : Sort(type.handle->members, nullptr))
            WriteMember(*member, type.name + std::string("."), page);
    }
    // The opening fence with its line break has four characters. If nothing came after it, it is
    // cut off again, so that no empty block is left.
    if (page.size() == start + 4)
        page.resize(start);
    else
        page += "```\n";
}
} // namespace

std::string WriteReference()
{
    std::map<std::string, const ScriptType*> types;
    for (const ScriptType& type : GetScriptTypes())
        if (type.handle)
            types[type.name] = &type;
    std::string page =
        "# What scripts see\n\n"
        "How to use it stands in [Scripts](scripting.md). `build/release/members --reference` "
        "prints this page. "
        "What is \"without effect\" can be set and read for the sake of older scripts, and the game "
        "looks the same.\n";
    for (const auto& [name, type] : types)
        WriteType(*type, page);
    return page;
}
