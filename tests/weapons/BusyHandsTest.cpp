/*
 * Plays a long random scuffle with each weapon of the manager's list and checks that the soldier
 * ends with a usable weapon in his hands. Bother does one random thing to him and returns a word
 * for it; the test strings these words into a story that is printed on failure, since the draws
 * differ from run to run. One soldier and one ladder serve for the whole test, so whatever a round
 * leaves behind must be undone before the next.
 */
#include "support/PlayedLevel.h"

#include "ai/ways/Ladder.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/scene/Instantiate.h"
#include "soldiers/Actor.h"
#include "vehicles/Vehicle.h"
#include "weapons/WeaponManager.h"

namespace
{
/// Keys go down and up in any order, and now and then something comes between.
std::string Bother(Actor& soldier, Ladder& ladder, Vehicle& jeep, const Ref<WeaponEntry>& entry)
{
    static constexpr KeyCode keys[]{KeyCode::Mouse0, KeyCode::Mouse1, KeyCode::R,      KeyCode::V,
                                    KeyCode::H,      KeyCode::Alpha1, KeyCode::Alpha2, KeyCode::Alpha3};
    static constexpr const char* names[]{"fire", "aim", "reload", "kick", "mode", "1", "2", "3"};
    const int drawn = Random::RangeInt(0, 20);
    switch (drawn)
    {
    case 0:
        soldier.KnockOver({});
        return "falls";
    case 1:
        soldier.IsOnLadder() ? soldier.ExitLadder() : soldier.GetOnLadder(ladder);
        return "ladder";
    case 2:
        soldier.IsSeated() ? soldier.LeaveSeat(false) : void(soldier.EnterVehicle(jeep));
        return "jeep";
    case 3:
        soldier.EquipNewWeaponEntry(entry, 0, Random::Value() < 0.5f);
        return "another";
    default:
        break;
    }
    // From 4 on the remainder picks the key: 4 gives H, 8 gives Mouse0, 13 gives Alpha1. A key
    // that is down is let go, so presses may stay open across several calls.
    const KeyCode key = keys[drawn % 8];
    (Input::GetKey(key) ? Input::Release : Input::Press)(key);
    return names[drawn % 8];
}
} // namespace

TEST(BusyHands, HoldALoadedWeaponInTheEnd)
{
    PlayedLevel level;
    Actor& soldier = *Ref<Actor>(level.soldier);
    Ladder& ladder = GameObject::Create("Ladder").AddComponent<Ladder>();
    for (const Ref<WeaponEntry>& entry : WeaponManager::instance->weapons)
    {
        Vehicle& jeep =
            Instantiate(Content::Get<Vehicle>("vehicles/jeep"), {.position = Vector3(20, 0.5f, 0)});
        soldier.SpawnAt({}, {});
        soldier.isInvulnerable = true;
        soldier.EquipNewWeaponEntry(entry, 0, true);
        std::string story = entry->prefab->name + ":";
        for (int i = 0; i < 12; ++i)
        {
            story += " " + Bother(soldier, ladder, jeep, entry);
            TestLevel::Run(Random::Range(0.02f, 0.7f));
        }
        // The last random step may have left him with keys down, on the ladder or in the seat. He
        // must be out of the jeep before it is destroyed below.
        PlayedLevel::LetGo();
        if (soldier.IsOnLadder())
            soldier.ExitLadder();
        if (soldier.IsSeated())
            soldier.LeaveSeat(false);
        DestroyNow(jeep.GetGameObject());
        TestLevel::Run(10);

        ASSERT_TRUE(soldier.activeWeapon) << story;
        const Weapon& weapon = soldier.activeWeapon->GetActiveSubWeapon();
        EXPECT_TRUE(weapon.unholstered && !weapon.reloading && !weapon.aiming) << story;
        // An empty weapon passes only if there is nothing left to load it with.
        EXPECT_TRUE(weapon.HasLoadedAmmo() || !weapon.HasSpareAmmo()) << story;
        EXPECT_FALSE(soldier.activeWeapon->isHidden) << story;
    }
}
