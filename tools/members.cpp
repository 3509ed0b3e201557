/*
 * Prints what scripts can use, either as plain sorted names or as a reference page. The game is
 * started first with the project's content, and then each global type is listed with its members.
 */
#include "support/Project.h"
#include "support/ScriptReference.h"

#include "engine/platform/CommandLine.h"
#include "engine/platform/Log.h"
#include "game/Game.h"
#include "scripting/TypeRegistry.h"

#include <set>

namespace
{
/// Both what belongs to the name itself and what its objects have.
void PrintMembers(const ScriptType& type)
{
    std::set<std::string> names;
    // The handle must point to a ScriptType too. The set sorts the names and prints one found on
    // both sides only once; members without a name are left out.
    for (const ScriptType* side : {&type, static_cast<const ScriptType*>(type.handle)})
        for (const Member& member : side->members)
            if (member.name)
                names.insert(member.name);
    printf("%s\n", type.name);
    for (const std::string& name : names)
        printf("%s.%s\n", type.name, name.c_str());
}
} // namespace

int main(int count, char** arguments)
{
    CommandLine line(
        "Prints all that scripts see: the names that they find, and Name.member for each member.");
    bool isReference = false;
    line.Add("--reference", isReference,
             "as a page to read, with the types of whatever goes in and comes out");
    return line.Run(count, arguments, [&] {
        const LogRecorder log; // nothing else is printed
        Game::Start(InProject("content"));
        // The cast makes this return void, as the other path through the lambda does.
        if (isReference)
            return static_cast<void>(fputs(WriteReference().c_str(), stdout));
        for (const ScriptType& type : GetScriptTypes())
            if (type.isGlobal)
                PrintMembers(type);
    });
}
