/*
 * Geometry lives in one table and is known by its number, which stays valid when the table grows,
 * unlike a reference. Freed numbers are given out again before new ones.
 */
#include "engine/render/meshes/Solid.h"

#include "engine/render/meshes/SolidForms.h"

#include <algorithm>
#include <iterator>

namespace
{
std::vector<int> freeNumbers;
} // namespace

std::vector<Solid>& Solid::GetAll()
{
    static std::vector<Solid> all = MakeSolids();
    return all;
}

int Solid::Find(std::string_view name)
{
    const auto* const found = std::ranges::find(names, name);
    return found == std::end(names) ? -1 : static_cast<int>(found - names);
}

int Solid::Add()
{
    if (freeNumbers.empty())
    {
        GetAll().emplace_back();
        return static_cast<int>(GetAll().size()) - 1;
    }
    const int number = freeNumbers.back();
    freeNumbers.pop_back();
    return number;
}

void Solid::Remove(int number)
{
    Solid& solid = GetAll()[number];
    solid.corners.clear();
    solid.indices.clear();
    // Counts on instead of starting anew, so that the number's next owner is not taken for this
    // one.
    ++solid.version;
    freeNumbers.push_back(number);
}
