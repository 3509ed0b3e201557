/*
 * Describes a member through chained setters, and moves its value between objects, AnyValue and
 * JSON. Plain members are reached by their offset, properties through their getter and setter.
 */
#include "engine/scene/Field.h"

#include "engine/files/ContentError.h"
#include "engine/files/Json.h"

#include <stdexcept>

FieldInfo& FieldInfo::Edit(int newOrder, const char* newTitle)
{
    isEdited = true;
    order = newOrder;
    title = newTitle;
    return *this;
}

FieldInfo& FieldInfo::Range(double from, double to)
{
    lowest = from;
    highest = to;
    return *this;
}

FieldInfo& FieldInfo::Hide()
{
    isHidden = true;
    return *this;
}

FieldInfo& FieldInfo::Unsaved()
{
    isSaved = false;
    return *this;
}

FieldInfo& FieldInfo::Uncopied()
{
    isCopied = false;
    return *this;
}

AnyValue FieldInfo::Get(const void* object) const
{
    if (!IsProperty())
        return AnyValue(*type, In(object));
    AnyValue value(*type);
    get(*static_cast<const Object*>(object), getter, value.GetData());
    return value;
}

void FieldInfo::Set(void* object, const AnyValue& value) const
{
    // Has to come first, because the value is then passed on as an untyped pointer.
    value.Expect(*type);
    if (IsProperty())
        set(*static_cast<Object*>(object), setter, value.GetData());
    else
        type->Copy(In(object), value.GetData());
}

void FieldInfo::Read(void* to, const JsonSource& from) const
try
{
    if (!IsProperty())
        return type->Read(In(to), from);
    // Starts from the current value, so whatever Read leaves alone is kept. The setter runs once,
    // after reading has succeeded.
    AnyValue value = Get(to);
    type->Read(value.GetData(), from);
    Set(to, value);
}
catch (const std::invalid_argument& error) // from a setter
{
    // Callers thus get one kind of error, whether the setter refused the value or the JSON didn't
    // fit.
    throw ContentError(error.what());
}
catch (const Json::exception& error) // a list where a number should be, and the like
{
    throw ContentError(error.what());
}

void FieldInfo::Write(const void* from, const JsonTarget& to) const
{
    if (IsProperty())
        type->Write(Get(from).GetData(), to);
    else
        type->Write(In(from), to);
}
