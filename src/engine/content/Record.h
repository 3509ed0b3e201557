#pragma once

#include "engine/scene/Class.h"

/// Structs that describe their members, as JSON files of their own. Files from elsewhere may be older, newer
/// or written by hand: unknown members are passed over, and those that are missing or don't fit keep their
/// value.
void ReadRecord(const std::string& json, const MemberType& type, void* record);
std::string PrintRecord(const MemberType& type, const void* record, bool onOneLine);

template <class R>
R ReadRecord(const std::string& json)
{
    R record;
    ReadRecord(json, TypeFor(TypeTag<R>()), &record);
    return record;
}

template <class R>
std::string PrintRecord(const R& record, bool onOneLine = true)
{
    return PrintRecord(TypeFor(TypeTag<R>()), &record, onOneLine);
}
