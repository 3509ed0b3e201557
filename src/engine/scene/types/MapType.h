/*
 * Describes maps from names to values as a member type. MapType does the work that is the same for
 * all of them, and NamedType supplies the few steps that need the real std::map. TypeFor makes one
 * shared description for each value type, built on that of the value.
 */
#pragma once

#include "engine/scene/types/MemberType.h"

#include <map>
#include <vector>

/// std::map from names to any type that has a TypeFor.
class MapType : public MemberType
{
public:
    explicit MapType(const MemberType& element) : element(element) {}
    void Copy(void* to, const void* from) const override;
    bool Equal(const void* a, const void* b) const override;
    void Read(void* to, const JsonSource& from) const override;
    void Write(const void* from, const JsonTarget& to) const override;

protected:
    virtual std::vector<std::string> GetNames(const void* map) const = 0;
    virtual void Clear(void* map) const = 0;
    virtual void* At(void* map, const std::string& name) const = 0; // made if need be

private:
    const void* Find(const void* map, const std::string& name) const
    {
        // At inserts a name that is missing, even though the map is const here. Callers must
        // therefore pass only names that the map already has.
        return At(const_cast<void*>(map), name);
    }

    // Held by reference, so it has to outlive this object; the one TypeFor passes must last as
    // long as its static.
    const MemberType& element;
};

template <class M>
class NamedType final : public MapType
{
public:
    using MapType::MapType;

private:
    using Map = std::map<std::string, M>;
    void* New() const override { return new Map; }
    void Delete(void* value) const override { delete static_cast<Map*>(value); }
    std::vector<std::string> GetNames(const void* map) const override
    {
        // They come out sorted, since std::map keeps its keys in order.
        std::vector<std::string> names;
        for (const auto& [name, value] : *static_cast<const Map*>(map))
            names.push_back(name);
        return names;
    }
    void Clear(void* map) const override { static_cast<Map*>(map)->clear(); }
    void* At(void* map, const std::string& name) const override { return &(*static_cast<Map*>(map))[name]; }
};

template <class M>
const MemberType& TypeFor(TypeTag<std::map<std::string, M>>)
{
    static const NamedType<M> type(TypeFor(TypeTag<M>()));
    return type;
}
