/*
 * Holds one value per pair of owner id and member. Members are compared by the address of their
 * name, not by its letters, so FindKept needs the same pointer that Keep got.
 */
#include "engine/scene/Ref.h"
#include "scripting/Bind.h"

#include <map>

namespace
{
struct KeptValue
{
    AnyRef owner;
    std::shared_ptr<void> value;
};
std::map<std::pair<std::uint64_t, const char*>, KeptValue> kept; // by the owner's id
std::size_t sweepAt = 1000;
} // namespace

const void* FindKept(const Object& owner, const char* member)
{
    const auto found = kept.find({owner.GetId(), member});
    return found == kept.end() ? nullptr : found->second.value.get();
}

void Keep(const Object& owner, const char* member, std::shared_ptr<void> value)
{
    if (kept.size() >= sweepAt)
    {
        std::erase_if(kept, [](const auto& entry) { return !entry.second.owner; });
        // With 600 entries left, the next sweep waits for 2200.
        sweepAt = kept.size() * 2 + 1000;
    }
    kept[{owner.GetId(), member}] = {AnyRef(const_cast<Object*>(&owner)), std::move(value)};
}
