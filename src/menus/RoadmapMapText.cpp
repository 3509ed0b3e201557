#include "menus/RoadmapMapText.h"

#include "engine/math/Random.h"
#include "engine/ui/Text.h"

void RoadmapMapText::OnEnable()
{
    constexpr int most = 6;
    GetComponent<Text>().text =
        std::string(Random::RangeInt(1, most + 1), '?') + std::string(Random::RangeInt(1, most + 1), '!');
}
