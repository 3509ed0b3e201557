#include "engine/render/meshes/Solid.h"

#include "engine/render/meshes/SolidForms.h"

#include <string_view>

namespace
{
std::vector<int> freeNumbers;
} // namespace

std::vector<Solid>& Solid::GetAll()
{
    static std::vector<Solid> all = MakeSolids();
    return all;
}

int Solid::Find(const char* name)
{
    constexpr std::string_view names[] = {"cube", "bevel", "cylinder", "cone", "capsule", "sphere", "wedge"};
    for (int i = 0; i < static_cast<int>(std::size(names)); ++i)
        if (names[i] == name)
            return i;
    return -1;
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
    ++solid.version;
    freeNumbers.push_back(number);
}
