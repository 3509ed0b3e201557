/*
 * Checks that the settings of mutators reach a running battle, return from a saved configuration
 * file, and count as nothing when their text can't be read. The first two tests change the shared
 * entries in ModManager's list directly, so each of them holds a guard that switches the mutators
 * off again at its end. The third needs neither a level nor a manager and works on bare
 * configuration fields.
 */
#include "support/TestLevel.h"

#include "battle/GameInfoContainer.h"
#include "engine/files/File.h"
#include "engine/physics/Physics.h"
#include "mods/ModManager.h"
#include "mods/MutatorEntry.h"
#include "mods/SerializedGameInfo.h"
#include "soldiers/DamageInfo.h"
#include "soldiers/Fighter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

namespace
{
// The name has to be that of a loaded mutator, since the search result is dereferenced at once.
MutatorEntry& GetMutator(const std::string& name)
{
    return **std::ranges::find(ModManager::instance->loadedMutators, name,
                               [](const Ref<MutatorEntry>& mutator) { return mutator->name; });
}

struct SwitchedOff
{
    ~SwitchedOff() { ModManager::DisableAllMutators(); }
};
} // namespace

TEST(Mutators, AreFeltInTheBattleAsThePlayerHasSetThem)
{
    TestLevel level;
    // Declared after the level and so destroyed before it: the mutators go off while the level
    // still exists.
    const SwitchedOff after;
    MutatorEntry& gravity = GetMutator("低重力");
    MutatorEntry& tough = GetMutator("硬汉");
    gravity.configuration.ranges.at(0).value = 0.5f;
    tough.configuration.integers.at(0).value = 1;
    for (const char* const name : {"低重力", "硬汉", "播报员"})
        GetMutator(name).isEnabled = true;
    // Settings and switches come before the restart, so that this battle begins with them.
    TestLevel::Restart();
    Fighter& soldier = TestLevel::AddSoldier(0, {0, 0, -20});
    TestLevel::Run(0.1f);

    EXPECT_NEAR(Physics::gravity.y, -9.81f / 2, 0.01f);
    const float whole = soldier.health;
    // The first hit of 10 costs nothing and the second costs all of its 10.
    for (const float lost : {0.0f, 10.0f})
    {
        soldier.Damage({}, {.healthDamage = 10});
        EXPECT_EQ(soldier.health, whole - lost);
    }
}

TEST(Mutators, ComeBackFromASavedConfigurationAsTheyWere)
{
    TestLevel level;
    const SwitchedOff after;
    const std::string file = std::filesystem::temp_directory_path() / "brackmoor-mutators.cwg";
    MutatorEntry& gravity = GetMutator("低重力");
    gravity.isEnabled = true;
    gravity.configuration.ranges.at(0).value = 0.25f;
    SerializedGameInfo(GameInfoContainer()).WriteToFile(file);

    // Everything that the file should bring back is changed first, so loading has to switch one
    // mutator off, the other on, and turn 1 into 0.25 again.
    ModManager::DisableAllMutators();
    GetMutator("播报员").isEnabled = true;
    gravity.configuration.ranges.at(0).value = 1;
    GameInfoContainer game;
    SerializedGameInfo::DeserializeFile(file, game);
    EXPECT_EQ(ModManager::GetAllEnabledMutators(), std::vector<Ref<MutatorEntry>>{gravity});
    EXPECT_EQ(gravity.configuration.ranges.at(0).value, 0.25f);

    SerializedMutatorInfo foreign(gravity);
    foreign.sourceWorkshopId = 7;
    EXPECT_FALSE(foreign.GetMatchingMutator()); // the game's own come from nowhere else
}

TEST(Mutators, SettingsThatCantBeReadCountAsNothing)
{
    IntegerConfigurationField number;
    RangeConfigurationField range;
    BoolConfigurationField isOn;
    for (const char* const text : {"abc", "", "7 soldiers"})
    {
        // Starting from 5 and true, a field that ignored bad text would fail too. "7 soldiers"
        // must give 0 and not the 7 it begins with.
        number.value = 5;
        range.value = 5;
        isOn.value = true;
        for (MutatorConfigurationSortableField* const field :
             std::initializer_list<MutatorConfigurationSortableField*>{&number, &range, &isOn})
            field->DeserializeValue(text);
        EXPECT_EQ(number.value, 0) << text;
        EXPECT_EQ(range.value, 0) << text;
        EXPECT_FALSE(isOn.value) << text;
    }
}
