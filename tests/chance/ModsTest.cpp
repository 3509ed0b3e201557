/*
 * Plays sixty rounds as somebody who makes a mod: one weapon file and one vehicle file of the game
 * are copied, changed at random and packed into an archive. Load hands that archive to the game
 * before the level is made; then the gun is handed out, the car is entered, and chance input
 * follows. A change that the template reader refuses is taken back, so what gets into the archive
 * is odd but readable. The bundles are closed only when the level is gone.
 */
#include "chance/Fumbling.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"
#include "support/Project.h"

#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/content/Template.h"
#include "engine/files/Archive.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Json.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "game/GameManager.h"
#include "mods/ContentBundles.h"
#include "mods/ModManager.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "weapons/WeaponManager.h"

#include <fmt/format.h>

#include <filesystem>

namespace
{
/// One value, or a part with all that it has.
void ChangeOne(Gambler& gambler, Json& json)
{
    // Flattening gives one entry for each single value, under its full path. From {"a": {"b": 1,
    // "c": [2, 3]}} come /a/b, /a/c/0 and /a/c/1, and one of them is drawn.
    const Json values = json.flatten();
    Json::json_pointer place(std::next(values.begin(), gambler.Below(static_cast<int>(values.size()))).key());
    // Climbs from a value to the part that holds it, with a chance of 0.3 at each step: /a/c/0,
    // /a/c, /a. It stops below the root, so the file as a whole is never replaced.
    while (gambler.Is(0.3f) && !place.parent_pointer().empty())
        place = place.parent_pointer();
    Json& value = json.at(place);
    constexpr float factors[]{-1, 0, 0.1f, 0.5f, 2, 5, 20};
    // Whole numbers are tested before numbers in general, which would include them, and they stay
    // whole: 3 times 0.5 becomes 1. Texts, lists and objects end in the last branch.
    if (value.is_boolean())
        value = !value.get<bool>();
    else if (value.is_number_integer())
        value = static_cast<int>(value.get<float>() * gambler.AnyOf(factors));
    else if (value.is_number())
        value = value.get<float>() * gambler.AnyOf(factors);
    else
        value = nullptr; // as if it weren't there
    gambler.Note(fmt::format("writes {} = {}", place.to_string(), value.dump()));
}

/// Somebody has copied a file of the game, and tries out a few things in it.
std::string Change(Gambler& gambler, const std::string& kind, const char* name)
{
    std::vector<std::string> files;
    for (const auto& file : std::filesystem::directory_iterator(InProject("content/" + kind)))
        files.push_back(file.path());
    // A directory is listed in no fixed order. Sorting lets the same draw pick the same file each
    // time.
    std::ranges::sort(files);
    const std::string& file = gambler.AnyOf(files);
    gambler.Note("copies " + std::filesystem::path(file).filename().string());
    std::string text = ReadFile(file);
    for (int changes = gambler.Below(8); changes > 0; --changes)
        try
        {
            Json json = ParseJson(text);
            ChangeOne(gambler, json);
            // The template is built only to see whether the game accepts it, and destroyed at
            // once. If building throws, the assignment below is never reached and text keeps the
            // last version that worked.
            DestroyNow(ReadTemplate(json.dump(), "any"));
            text = json.dump();
        }
        catch (const ContentError&)
        {
            gambler.Note("takes it back, as he is told");
        }
    Json json = ParseJson(text);
    // Set after all changes, since one of them may have hit the name. The test recognises log
    // lines about these things by it.
    json["name"] = name;
    return json.dump();
}

void Load(Gambler& gambler)
{
    // Each round writes to the same path and so replaces the archive of the round before. Inside
    // it the references form a chain: mod.json names catalogue/gun, and that names weapons/gun,
    // which holds the changed copy.
    const std::string file = Folders::GetPersistent() + "/any.cwc";
    WriteFile(file,
              PackArchive({{"bundle.json", R"({ "format": 1, "assets": ["mod"] })"},
                           {"mod.json", R"({ "components": {
                                     "WeaponContentMod": { "weaponEntries": ["content:catalogue/gun"] },
                                     "VehicleContentMod": { "jeep": "content:vehicles/car" } } })"},
                           {"catalogue/gun.json", R"({ "name": "Gun", "prefab": "content:weapons/gun" })"},
                           {"weapons/gun.json", Change(gambler, "weapons", "Gun")},
                           {"vehicles/car.json", Change(gambler, "vehicles", "Car")}}));
    GameManager::instance->TestContentMod(file);
}

void TryGun(Gambler& gambler)
{
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->allWeapons)
        if (entry->sourceMod)
            for (const Ref<Actor>& soldier : ActorManager::instance->actors)
                if (gambler.Is(0.5f) || !soldier->aiControlled)
                    soldier->EquipNewWeaponEntry(entry, 0, true);
}

void TryCar(Gambler& gambler)
{
    const std::vector<Ref<GameObject>>& cars = ModManager::instance->vehiclePrefabs[0];
    // The changed mod may have brought no car, and he may have died while fumbling; either way
    // there is nothing to try.
    if (cars.empty() || !PlaysOn::Lives())
        return;
    Fighter& soldier = PlaysOn::GetSoldier();
    gambler.Note("gets into the car");
    const Vehicle& car =
        Instantiate(*cars[0], {.position = soldier.Position() + Vector3{0, 3, 0}}).GetComponent<Vehicle>();
    // A random change may have removed the seats, so the first one can't be taken for granted.
    if (!car.seats.empty())
        Guard(car, "EnterSeat", [&] { soldier.EnterSeat(car.seats[0], true); });
}
} // namespace

TEST(Chance, WithMods)
{
    PlayRounds(60, [](Gambler& gambler) {
        GameModeParameters rules = PlayedLevel::GetPlayedParameters();
        rules.actorCount = 20;
        // Has to come before the level is made, so that the battle starts with the mod in place.
        Load(gambler);
        {
            TestLevel level(Fumbling::ChooseLevel(gambler), rules);
            // This look refers to the level, so the gambler must do all his running inside this
            // block.
            gambler.looks = {[&](Gambler& he) { // the game may say what is wrong with his things
                he.ComplainOf(level.log, {"Car(Clone)", "/Gun"});
            }};
            PlaysOn::GoOn();
            TryGun(gambler);
            Fumbling::Fumble(gambler, gambler.Between(2, 15));
            TryCar(gambler);
            Fumbling::Fumble(gambler, gambler.Between(2, 15));
            if (!PlaysOn::IsOver())
                TestLevel::Arm(PlaysOn::GetSoldier(), "ak47"); // the other one may do nothing
            Fumbling::Play(gambler);
            gambler.Run(0);
        }
        // Stands outside the block on purpose: the level may hold things made from the bundles and
        // has to be destroyed first.
        ContentBundles::CloseAll();
    });
}
