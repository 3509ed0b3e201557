#pragma once

#include "engine/scene/types/AnyValue.h"

/// One member of a class as files, editor and scripts see it: a place in memory, or a getter and a setter.
class FieldInfo
{
public:
    /// Shown in the editor: lower orders first, under its own name unless it gets another.
    FieldInfo& Edit(int order = 0, const char* title = "");
    FieldInfo& Range(double from, double to); // the ends of the editor's slider
    FieldInfo& Hide();                        // from the editor's list, though maps still keep it
    FieldInfo& Unsaved();                     // files can't set it
    FieldInfo& Uncopied();                    // copies start with their own

    /// Setting is quiet. Whoever changes a living component calls its OnPropertyChanged afterwards.
    AnyValue Get(const void* object) const;
    void Set(void* object, const AnyValue& value) const;

    void Copy(void* to, const void* from) const
    {
        if (IsProperty())
            Set(to, Get(from));
        else
            type->Copy(In(to), In(from));
    }
    void Read(void* to, const JsonSource& from) const;
    void Write(const void* from, const JsonTarget& to) const;

    bool IsProperty() const { return get; }
    void* In(const void* object) const // not for properties
    {
        return const_cast<char*>(static_cast<const char*>(object)) + offset;
    }

    using AnyMethod = void (Object::*)();

    const char* name;
    const MemberType* type;
    std::ptrdiff_t offset = 0;
    AnyMethod getter = nullptr, setter = nullptr;
    void (*get)(const Object& object, AnyMethod getter, void* value) = nullptr;
    void (*set)(Object& object, AnyMethod setter, const void* value) = nullptr;

    const char* title = ""; // empty: the name serves
    int order = 0;
    double lowest = 0, highest = 0; // equal: there is no slider
    bool isEdited = false, isHidden = false, isSaved = true, isCopied = true;
};
