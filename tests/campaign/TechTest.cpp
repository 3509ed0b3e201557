/*
 * Checks how a team buys technologies and what they bring it. The first test spends a small amount
 * of research on a real tree, then feeds a broken tree and an entry with several costs to the same
 * code. The second unlocks a technology for a made-up team and compares the weapons and vehicles
 * before and after. Both need a CommandRoom, because resources and unlocked technologies belong to
 * the campaign in it.
 */
#include "campaign/CampaignBase.h"
#include "campaign/tech/CampaignTeamPrefabs.h"
#include "campaign/tech/TechManager.h"
#include "campaign/tech/TechTree.h"
#include "engine/content/Content.h"
#include "support/CommandRoom.h"
#include "weapons/WeaponManager.h"

TEST(Tech, IsBoughtStepByStep)
{
    const CommandRoom room;
    CampaignBase& campaign = *CampaignBase::instance;
    const TechTree& tree = *campaign.aiTeamTechTrees[0];
    // A reference, so it shows what is left after each purchase.
    int& research = CampaignBase::GetResources(0).availableResources[1];
    research = 13;
    EXPECT_FALSE(tree.IsAvailableForUnlock(0, 2)) << "it builds on another";
    EXPECT_TRUE(campaign.TryUnlockTechTreeEntry(0, tree, 0));
    EXPECT_TRUE(tree.IsAvailableForUnlock(0, 2));
    EXPECT_TRUE(campaign.TryUnlockTechTreeEntry(0, tree, 2));
    EXPECT_EQ(research, 13 - tree.entries[0].price - tree.entries[2].price);
    EXPECT_TRUE(campaign.TryUnlockTechTreeEntry(0, tree, 2)) << "he has it";
    EXPECT_FALSE(campaign.TryUnlockTechTreeEntry(0, tree, 1)) << "too dear";
    // Entries 0 and 2 cost 10 of the 13. Neither asking again for what he has nor failing to pay
    // takes anything more.
    EXPECT_EQ(research, 3);

    TechTree& faulty = GameObject::Create("Tree").AddComponent<TechTree>();
    faulty.entries.resize(2);
    // There are just two entries, so a parent 7 doesn't exist. With entry 0 out, the random choice
    // can fall on entry 1 alone.
    faulty.entries[0].parents = {7};
    faulty.entries[0].techId = "faulty";
    faulty.entries[1].techId = "good";
    EXPECT_EQ(faulty.FindRandomAvailableEntry(0), 1) << "one fault doesn't spoil the rest";

    TechTreeEntry dear;
    dear.additionalCosts = {{ResourceType::Gold, 30}, {ResourceType::Research, 4}};
    const auto cost = dear.GetResourceTransactionAmount(ResourceType::Research);
    EXPECT_EQ(cost[0], 30);
    EXPECT_EQ(cost[1], 4) << "a further cost of the price's own kind takes its place";
}

TEST(Tech, GivesWeaponsAndTheBestVehicles)
{
    const CommandRoom room;
    CampaignTeamPrefabs& prefabs = GameObject::Create("Team").AddComponent<CampaignTeamPrefabs>();
    prefabs.weaponGroups = {{"", {"M4A1自动步枪", "没有的枪"}}, {"assault", {"Mp5冲锋枪"}}};
    // At first there are a jeep and a quad: the third group names a quad of equal priority without
    // a prefab, and that doesn't push out the first. Once assault is unlocked, its jeep of
    // priority 2 beats the one of priority 1 and has no prefab, so the quad alone is left.
    prefabs.vehicleGroups = {{"", {{"", VehicleSpawnType::Jeep, 1}, {"", VehicleSpawnType::Quad, 1}}},
                             {"assault", {{"no such thing", VehicleSpawnType::Jeep, 2}}},
                             {"", {{"no such thing", VehicleSpawnType::Quad, 1}}}};
    const auto count = [&] {
        const TeamInfo team = TechManager::GenerateTeamInfo(0, prefabs);
        return std::array<std::size_t, 2>{team.availableWeapons.size(),
                                          team.AvailableVehiclePrefabs().size()};
    };
    EXPECT_EQ(count(), (std::array<std::size_t, 2>{1, 2}));
    TechManager::UnlockTechId(0, "assault");
    EXPECT_EQ(count(), (std::array<std::size_t, 2>{2, 1}))
        << "the higher priority counts, even if it is nothing";

    // A name that no weapon has is left out silently, as the count above shows, so the real teams
    // are searched for such names here.
    for (const char* const team : {"campaign/team-blue", "campaign/team-red"})
        for (const WeaponGroup& group :
             Content::Get<GameObject>(team).GetComponent<CampaignTeamPrefabs>().weaponGroups)
            for (const std::string& weapon : group.weaponEntryNames)
                EXPECT_TRUE(WeaponManager::GetWeaponEntryByName(weapon)) << team << ": " << weapon;
}
