#include "game/BattleChoice.h"

#include "engine/content/Content.h"
#include "engine/scene/Scene.h"
#include "game/GameManager.h"
#include "maps/MapDescriptor.h"
#include "maps/construction/SceneConstructor.h"
#include "maps/properties/PropertyBinding.h"

#include <fmt/ranges.h>

#include <charconv>
#include <filesystem>
#include <stdexcept>

MapEntry BattleChoice::FindLevel(const std::string& name)
{
    if (name.ends_with(MapDescriptor::FILE_EXTENSION) || name.ends_with(".json"))
    {
        if (!std::filesystem::is_regular_file(name))
            throw std::invalid_argument("there is no map file " + name);
        return SceneConstructor::InstantActionMapsEntry(std::filesystem::absolute(name), MapEditorMode::Play);
    }
    if (!Scene::Exists(name) && Content::FindFile("levels/" + name + MapDescriptor::FILE_EXTENSION).empty())
        throw std::invalid_argument(fmt::format("there is no level {}, but there are {}", name,
                                                fmt::join(Content::List("levels"), ", ")));
    return {.name = PropertyBinding::TitleCase(name), .sceneName = name};
}

Ref<GameObject> BattleChoice::FindMode(const std::string& name)
{
    std::vector<std::string> playable;
    for (const EnumType::Value& type :
         static_cast<const EnumType&>(TypeFor(TypeTag<GameModeType>())).GetValues())
        if (const Ref<GameObject> mode =
                GameManager::GetGameModePrefab(static_cast<GameModeType>(type.value)))
        {
            if (name == type.name)
                return mode;
            playable.emplace_back(type.name);
        }
    throw std::invalid_argument(
        fmt::format("there is no mode {}, but there are {}", name, fmt::join(playable, ", ")));
}

int BattleChoice::ReadSoldiers(const std::string& text)
{
    constexpr int most = 1000; // so many still get from one frame to the next
    int count = 0;
    const char* const end = text.data() + text.size();
    if (std::from_chars(text.data(), end, count).ptr != end || count < 1 || count > most)
        throw std::invalid_argument(fmt::format("there can be 1 to {} soldiers, not \"{}\"", most, text));
    return count;
}
