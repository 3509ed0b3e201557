/*
 * Moves structs from and to JSON text, with a MemberType doing the work for each member; reading
 * tolerates misfits, but the text itself must parse.
 */
#include "engine/content/Record.h"

#include "engine/files/Json.h"

void ReadRecord(const std::string& json, const MemberType& type, void* record)
{
    const Json parsed = ParseJson(json);
    type.Read(record, {.json = parsed, .tolerance = Tolerance::Misfits});
}

std::string PrintRecord(const MemberType& type, const void* record, bool onOneLine)
{
    Json json;
    type.Write(record, {json});
    return onOneLine ? PrintJson(json) : PrintJson(json, 4);
}
