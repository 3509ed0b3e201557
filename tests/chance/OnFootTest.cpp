/*
 * Plays 300 rounds with a soldier on foot, each in a random level and with random settings for
 * aiming, crouching and reloading. Each of up to four phases chooses weapons, puts him into a
 * randomly drawn situation, fumbles and then tries the weapon, while the looks watch for faults.
 * The situations share one signature so that they fit into one table, and each goes through Put,
 * which notes the place and spawns him there. Those that need something the level may lack fall
 * back on BeginAnywhere.
 */
#include "chance/Fumbling.h"
#include "chance/Lies.h"
#include "chance/Trigger.h"
#include "chance/Walls.h"
#include "support/PlayedLevel.h"
#include "support/PlaysOn.h"
#include "support/Recruit.h"

#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "core/Layers.h"
#include "engine/content/Content.h"
#include "engine/files/Preferences.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "ui/options/OptionKey.h"
#include "ui/options/OptionToggle.h"
#include "vehicles/Vehicle.h"
#include "weapons/Destructible.h"

namespace
{
void Put(Gambler& gambler, const char* how, const Vector3& place)
{
    // Noted before he is spawned, so the place is on record even if spawning fails.
    gambler.Note(how, place);
    PlaysOn::GetSoldier().SpawnAt(place, gambler.AnyHeading());
}

void BeginAnywhere(Gambler& gambler)
{
    Put(gambler, "stands", Walls::FindFooting(gambler));
}

void BeginInTheSky(Gambler& gambler)
{
    Put(gambler, "falls", Walls::FindFooting(gambler) + Vector3{0, gambler.Between(3, 100), 0});
    // He falls for a moment before he pulls. From only 3 up he may have landed by then, which is a
    // case worth playing too.
    gambler.Run(gambler.Between(0, 2));
    gambler.Hold(KeyCode::Space, 0.1f); // for his parachute
}

void BeginBelowRock(Gambler& gambler)
{
    Vector3 place, aside;
    // The way out is a ball of radius 0.36 moved 5 aside without touching anything solid, and from
    // there 100 upwards free of scenery. Its centre is 0.45 above the place, so its lowest point
    // passes 0.09 above it. If either test fails, both place and direction are drawn again.
    do // until there is a way out
    {
        place = Walls::FindFooting(gambler, true) + Vector3{0, 0.05f, 0};
        aside = gambler.AnyHeading() * Vector3{0, 0, 5};
    } while (Physics::Sweep(Probe::Sphere(place + Vector3{0, 0.45f, 0}, 0.36f), aside, 5, Layers::solid) ||
             Physics::IsBlocked(place + aside, place + aside + Vector3{0, 100, 0}, Layer::Scenery));
    Put(gambler, "lies", place);
    Ref<Actor>(PlaysOn::GetSoldier())->ForceStance(Stance::Prone);
    // Set once more after the change of stance, so that he lies on the very spot that was tested,
    // should spawning have shifted him.
    FpsActorController::instance->SetPositionAndRotation(place, {});
    TestLevel::Run(0.5f); // his eye follows
}

void BeginBlownOver(Gambler& gambler)
{
    Put(gambler, "is blown over", Walls::FindFooting(gambler));
    // The added 100 shifts the push upwards, whatever direction was drawn.
    PlaysOn::GetSoldier().KnockOver(gambler.AnyWay({300, 200, 300}) + Vector3{0, 100, 0});
}

void BeginAmongEnemies(Gambler& gambler)
{
    const Vector3 place = Walls::FindFooting(gambler);
    // Zero is included, so there is always at least one enemy: a draw of 2 gives three of them, a
    // draw of 3 gives four. They stand where he will stand.
    for (int enemies = gambler.Below(4); enemies >= 0; --enemies)
        TestLevel::AddSoldier(1, place);
    Put(gambler, "is surrounded", place);
}

void BeginAtLadder(Gambler& gambler)
{
    const auto& ladders = ActorManager::instance->ladders;
    if (ladders.empty())
        return BeginAnywhere(gambler);
    const Ladder& ladder = *gambler.AnyOf(ladders);
    Put(gambler, "finds a ladder",
        gambler.Is(0.5f) ? ladder.GetBottomExitPosition() : ladder.GetTopExitPosition());
    gambler.Run(0.5f);
    gambler.Hold(KeyCode::F, 0.1f);
    // Up or down is drawn apart from the end at which he stands, so he may climb or walk away from
    // the ladder.
    gambler.Hold(gambler.Is(0.5f) ? KeyCode::W : KeyCode::S, gambler.Between(0, 8));
}

void BeginOnWhatBreaks(Gambler& gambler)
{
    const std::vector<Ref<Destructible>> things = World::FindAll<Destructible>();
    if (things.empty())
        return BeginAnywhere(gambler);
    const Ref<Destructible> thing = gambler.AnyOf(things);
    const Vector3 place = thing->GetTransform().GetPosition() + gambler.AnyWay({1, 1, 1}) + Vector3{0, 2, 0};
    // The capsule reaches from the place to 1.8 above it, room for a standing man. If something
    // solid is in it, he would be spawned inside, so he begins elsewhere.
    if (Physics::Check(Probe::Capsule(place + Vector3{0, 0.4f, 0}, place + Vector3{0, 1.4f, 0}, 0.4f),
                       Layers::solid))
        return BeginAnywhere(gambler);
    Put(gambler, "stands on what breaks", place);
    gambler.Run(gambler.Between(0, 2));
    // It may have been destroyed while he stood on it.
    if (thing)
        thing->Shatter();
}

void BeginWithFinds(Gambler& gambler)
{
    Put(gambler, "finds weapons", Walls::FindFooting(gambler));
    for (int finds = 0; finds < 3; ++finds)
    {
        Fumbling::Fumble(gambler, gambler.Between(0, 2));
        Trigger::FindWeapon(gambler);
    }
}

/// Somebody drives into him.
void BeginBeforeCar(Gambler& gambler)
{
    constexpr const char* kinds[]{"jeep", "tank", "quad", "carrier"};
    const Vector3 place = Walls::FindFooting(gambler), way = gambler.AnyHeading() * Vector3{0, 0, 7};
    const char* const kind = gambler.AnyOf(kinds);
    Put(gambler, "is run over", place);
    // The car starts 7 away and faces him. With him at (10, 0, 0) and a way along z, it stands at
    // (10, 1, -7).
    Vehicle& car =
        Instantiate(Content::Get<Vehicle>(std::string("vehicles/") + kind),
                    {.position = place - way + Vector3{0, 1, 0}, .rotation = Quaternion::LookRotation(way)});
    Recruit& driver = Recruit::Add(0, car.GetTransform().GetPosition() + Vector3{0, 5, 0});
    // Gives the new driver and car a step of the game before he takes his seat.
    gambler.Run(0);
    driver.actor->EnterSeat(car.seats[0]);
    // Full speed with a little steering, so that the car sometimes only grazes or misses him.
    driver.drive = {gambler.Between(-0.3f, 0.3f), 1};
}
} // namespace

TEST(Chance, OnFoot)
{
    PlayRounds(300, [](Gambler& gambler) {
        // BeginAnywhere fills three of the eleven places, so the plain start comes up more often
        // than any other.
        constexpr void (*beginnings[])(Gambler&){BeginAnywhere,     BeginAnywhere,  BeginAnywhere,
                                                 BeginBelowRock,    BeginInTheSky,  BeginBlownOver,
                                                 BeginAtLadder,     BeginBeforeCar, BeginAmongEnemies,
                                                 BeginOnWhatBreaks, BeginWithFinds};
        // Written before the level is made, so that it starts with these settings.
        for (const OptionToggle::Id choice :
             {OptionToggle::ToggleAim, OptionToggle::ToggleCrouch, OptionToggle::AutoReload})
            Preferences::SetInt(GetOptionKey(OptionToggle::KEY_PREFIX, choice), gambler.Below(2));
        const PlayedLevel level(Fumbling::ChooseLevel(gambler));
        gambler.looks = {LookForLies, Walls(), Trigger()};
        for (int phase = 0; phase < 4 && !PlaysOn::IsOver(); ++phase)
        {
            Trigger::ChooseWeapons(gambler);
            gambler.AnyOf(beginnings)(gambler);
            Fumbling::Play(gambler);
            Trigger::TryWeapon(gambler);
        }
    });
}
