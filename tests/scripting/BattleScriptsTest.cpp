/*
 * Runs Lua scripts inside battles and checks how soldiers, vehicles, squads and the player cope
 * with what scripts change or destroy. The usual course is that ScriptWorld runs a piece of Lua,
 * TestLevel::Run lets the battle go on, and another piece of Lua or a look at the C++ objects
 * tells the outcome. Names that a script assigns without "local" stay for later scripts of the
 * same world, so the runs depend on their order. What a script prints comes back as one string,
 * with tabs between the values of one print and "; " between separate prints or a closing error.
 */
#include "scripting/ScriptWorld.h"
#include "support/PlayedLevel.h"

#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "battle/GameModeParameters.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Text.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/cameras/PlayerView.h"
#include "soldiers/Actor.h"
#include "ui/hud/IngameUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "vehicles/TurretSpawner.h"

/// They all change the same battle, and bots fight on.
TEST(Scripting, ScriptsLeadABattle)
{
    GameModeParameters parameters = TestLevel::GetParameters();
    parameters.actorCount = 40;
    parameters.balance = 0.5f;
    parameters.noVehicles = parameters.noTurrets = false;
    const TestLevel level("outpost", parameters);
    for (const std::string name : {"marshal", "rally", "armourer", "motor-pool", "parade"})
        Instantiate(Content::Get<GameObject>("tests/" + name));
    TestLevel::Run(40);
    // The spawn point changes hands in mid-battle, with -1 matching neither team's index, and the
    // scripts get another 20 of game time to react before the log is read.
    ActorManager::instance->spawnPoints.at(0)->SetOwner(-1, false);
    TestLevel::Run(20);

    // Each entry is only a fragment of a logged sentence. EXPECT lets the loop go on after a miss,
    // and the streamed words tell which one was missing.
    for (const std::string words :
         {"ladders", "shall take", "weapons for close combat", "vehicles tuned", "Gold is worn by five"})
        EXPECT_TRUE(HaveScriptsSaid(level.log, words)) << words;
    // A script may have said its sentence before it broke, so the log is searched for errors too.
    EXPECT_FALSE(HaveScriptsSaid(level.log, "Error"));
}

// The display is read straight after world.Run, with no TestLevel::Run between, so a change made
// by a script has to reach the texts without waiting for the battle to go on.
TEST(Scripting, ThePlayerNoticesAtOnceWhatScriptsChange)
{
    ScriptWorld world(PlayedLevel::GetPlayedParameters());
    Fighter& player = *ActorManager::instance->player;
    player.SpawnAt({0, 0, -30}, {});
    TestLevel::Run(1);
    const IngameUi& display = *IngameUi::instance;
    world.Run("me = Player.actor gun = me.activeWeapon me.health = 50 gun.ammo = 3 gun.spareAmmo = 4");
    EXPECT_EQ(display.health->text, "50");
    // One slash is put in here and the other belongs to the display's own texts, hence "3//4".
    EXPECT_EQ(display.currentAmmo->text + "/" + display.spareAmmo->text, "3//4");
    // Raising the maximum must not hand out rounds: the spare ammo stays at 4 while the loaded
    // rounds go from 3 to 7.
    world.Run("gun.ammo = 7 gun.maxSpareAmmo = 99");
    EXPECT_EQ(display.currentAmmo->text + "/" + display.spareAmmo->text, "7//4");

    // The button stays down across both runs, so the field of view changes while the player is
    // already aiming. The camera gets a run to follow, and may be off by 1.
    Input::Press(KeyCode::Mouse1);
    TestLevel::Run(1);
    world.Run("gun.aimFov = 11");
    TestLevel::Run(1);
    EXPECT_NEAR(FpsActorController::instance->fpCamera->fieldOfView, 11, 1);
    PlayedLevel::LetGo();

    // Lua counts from 1, so seats[2] is the second seat. EnterSeat reports success, and isSeated
    // is true within the same script.
    EXPECT_EQ(world.Run(R"(
        local jeep = GameObject.Instantiate(VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType.Jeep))
        jeep.transform.position = Vector3(0, 1, 0)
        print(me:EnterSeat(jeep:GetComponent(Vehicle).seats[2]), me.isSeated))"),
              "true\ttrue");
    const PlayerView& view = *FpsActorController::instance->view;
    world.Run("me.activeSeat.cameraType = SeatCameraType.FreelookUnarmed");
    EXPECT_TRUE(view.MayTurnHead());
    world.Run("me.activeSeat.cameraType = SeatCameraType.AlwaysLockedUnarmed");
    EXPECT_FALSE(view.MayTurnHead());
    EXPECT_EQ(world.Run("GameManager.hudPlayerEnabled = false print(GameManager.hudPlayerEnabled)"), "false");
    // The player has no aiController, which Lua sees as nil, and his squad is the same object
    // whether reached through the actor or through Player.
    EXPECT_EQ(world.Run("print(me.actorIndex, me.aiController, Player.team, me.squad == Player.squad)"),
              "1\tnil\tBlue\ttrue");
}

// Takes away, one after another, the weapon, vehicle, ladder and camera the player is using. He
// must survive each loss, and so must Ann beside him.
TEST(Scripting, WhoeverUsesWhatAScriptRemovesStaysBehind)
{
    ScriptWorld world(PlayedLevel::GetPlayedParameters());
    const Ref<Fighter> player = ActorManager::instance->player;
    player->SpawnAt({0, 0, -30}, {});
    GameObject& ladder = GameObject::Create("Ladder");
    // He starts on the ladder so that the script can keep it in "rungs" and put him back on it
    // later.
    Ref<Actor>(player)->GetOnLadder(ladder.AddComponent<Ladder>());
    world.Run(R"(
        me = Player.actor
        rungs = me.ladder
        jeep = GameObject.Instantiate(VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType.JeepMachineGun))
        jeep.transform.position = Vector3(0, 1, 0)
        ann:EnterSeat(jeep:GetComponent(Vehicle).seats[1]) me:EnterSeat(jeep:GetComponent(Vehicle).seats[2]))");
    TestLevel::Run(1);
    // Ladder and seat exclude each other: taking the seat has cleared me.ladder, and climbing the
    // rungs ends isSeated. The last call puts him back, since the following steps need him in the
    // jeep.
    EXPECT_EQ(world.Run("print(me.ladder) seat = me.activeSeat me:GetOnLadder(rungs) print(me.isSeated) "
                        "me:EnterSeat(seat)"),
              "nil; false");
    // Both seats are taken when the jeep is copied, yet the copy holds no Actor.
    EXPECT_EQ(world.Run("local copy = GameObject.Instantiate(jeep) print(copy:GetComponentInChildren(Actor)) "
                        "GameObject.Destroy(copy)"),
              "nil");
    const char* const needed = "a battle needs the player, but he can be killed";
    // Destroying the player is refused with this message, whether the script names his actor's
    // object or finds 'Player(Clone)' by name.
    EXPECT_EQ(world.Run("GameObject.Destroy(me.gameObject)"), needed);
    EXPECT_EQ(world.Run("GameObject.Destroy(GameObject.Find('Player(Clone)'))"), needed);
    world.Run("GameObject.Destroy(me.activeWeapon.gameObject)");
    TestLevel::Run(0.1f);
    // The print comes before the jeep is destroyed, so it shows him still seated without a weapon.
    // The cameras are then switched while the jeep under him is on its way out.
    EXPECT_EQ(world.Run("print(me.isSeated, me.activeWeapon) GameObject.Destroy(jeep) "
                        "PlayerCamera.ThirdPersonCamera() PlayerCamera.FirstPersonCamera()"),
              "true\tnil");
    TestLevel::Run(0.1f);
    EXPECT_EQ(world.Run("print(ann.isDead, ann.isSeated, me.isSeated)"), "false\tfalse\tfalse");

    // Teleporting takes him off the ladder, which prints nil. He then climbs it again so that it
    // can be destroyed under him.
    EXPECT_EQ(world.Run("me:GetOnLadder(rungs) me:TeleportTo(Vector3(0, 0, -30), Quaternion.identity) "
                        "print(me.ladder) me:GetOnLadder(rungs) GameObject.Destroy(me.ladder.gameObject)"),
              "nil");
    TestLevel::Run(1);
    EXPECT_FALSE(player->IsOnLadder());
    // While another camera overrides it, the first-person camera is disabled; it has to come back
    // by itself once the overriding one is destroyed.
    world.Run(
        "eye = GameObject('Eye', {Camera}) PlayerCamera.OverrideActiveCamera(eye:GetComponent(Camera))");
    EXPECT_FALSE(FpsActorController::instance->fpCamera->IsEnabled());
    world.Run("GameObject.Destroy(eye)");
    TestLevel::Run(0.1f);
    EXPECT_TRUE(FpsActorController::instance->fpCamera->IsEnabled());
    EXPECT_EQ(world.Run("GameObject.Destroy(me.gameObject)"), needed);
}

// Either a soldier is left whole or he goes entirely: parts he can't do without are refused, while
// destroying his Actor or aiController removes all of him.
TEST(Scripting, NoBattleIsLeftWithHalfASoldier)
{
    ScriptWorld world;
    const Ref<Actor> ann(world.ann);
    ann->FallOver();
    TestLevel::Run(1);
    ann->GetUp();
    // The first four cases try both skeletons, the skin and the animator, and are refused. The
    // last two go through: a material can be spared, and losing Ann's Actor or Bob's aiController
    // costs the whole soldier.
    world.Check({{"GameObject.Destroy(ann:GetHumanoidTransformAnimated(HumanBodyBones.Head).gameObject)",
                  "a soldier needs all his limbs"},
                 {"GameObject.Destroy(ann:GetHumanoidTransformRagdoll(HumanBodyBones.Spine).gameObject)",
                  "a soldier needs all his limbs"},
                 {"GameObject.Destroy(ann.gameObject:GetComponentInChildren(SkinnedMeshRenderer))",
                  "a soldier needs all his limbs"},
                 {"GameObject.Destroy(ann.gameObject:GetComponentInChildren(Animator))",
                  "a soldier needs all his limbs"},
                 {"GameObject.Destroy(ann.gameObject:GetComponentInChildren(Renderer).material)", ""},
                 {"GameObject.Destroy(ann) GameObject.Destroy(bob.aiController)", ""}});
    TestLevel::Run(2);
    EXPECT_FALSE(GameObject::Find("Ann"));
    EXPECT_FALSE(GameObject::Find("Bob"));
    // The scoreboard is brought up after both have gone, and must not list them any more.
    PlayedLevel::Hold(KeyCode::Tab, 0.1f);
    EXPECT_TRUE(ScoreboardUi::instance->entriesOfTeam.at(0).empty());
}

TEST(Scripting, VehiclesLoseSeatsAndAreCopiedWithoutTheirCrew)
{
    ScriptWorld world;
    // The attempt to copy a soldier stands last because its error ends the script. There are 3
    // actors although the copied jeep carried two, so the crew was not doubled.
    EXPECT_EQ(world.Run(R"(
        local function Bring(type, x)
            local made = GameObject.Instantiate(VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType[type]))
            made.transform.position = Vector3(x, 1, 0)
            return made:GetComponent(Vehicle)
        end
        jeep, plane = Bring("JeepMachineGun", 0), Bring("AttackPlane", 30)
        ann:EnterSeat(jeep.seats[1]) bob:EnterSeat(jeep.seats[2])
        copy = GameObject.Instantiate(jeep.gameObject):GetComponent(Vehicle)
        copy.transform.position = Vector3(-10, 1, 0)
        print(copy.isEmpty, #copy.seats == #jeep.seats, #ActorManager.actors)
        GameObject.Destroy(jeep.seats[2])
        GameObject.Destroy(GameObject.Find("FrontLeft"))
        for _, seat in ipairs(plane.seats) do GameObject.Destroy(seat.gameObject) end
        GameObject.Instantiate(ann.gameObject))"),
              "true\ttrue\t3; soldiers can't be copied, but ActorManager.CreateAIActor brings more of them");
    TestLevel::Run(1);
    // Ann still drives, Bob lost his seat with seats[2], and a plane without any seats counts as
    // full, so nobody can look for room in it.
    EXPECT_EQ(world.Run("print(ann.isDriver, bob.isSeated, plane.isFull) GameObject.Destroy(copy)"),
              "true\tfalse\ttrue");
    TestLevel::Run(1);
    EXPECT_EQ(world.GetWords(), "") << "whatever belonged to it has gone as well";
    EXPECT_EQ(
        world.Run(
            "ann:TeleportTo(Vector3(0, 0, -30), Quaternion.identity) print(ann.isSeated, ann.position)"),
        "false\t(0.0, 0.0, -30.0)");
    // The jeep and the plane are left: the destroyed copy has been struck off the list, while a
    // plane without seats stays on it.
    EXPECT_EQ(world.Run("print(#ActorManager.vehicles)"), "2");
}

TEST(Scripting, SeatsMayGoWhileTheirVehicleIsBlownUp)
{
    ScriptWorld world;
    // Each death destroys the tank's first remaining seat, so the seats change while the crew is
    // being killed. The listener looks up the global "tank" only when it is called, which is why
    // it can be added before the tank exists.
    ScriptWorld::Add("Wrecker", R"(
        behaviour("Wrecker")
        function Wrecker:Start() GameEvents.onActorDied.AddListener(self, "OnDied") end
        function Wrecker:OnDied() if tank.seats[1] then GameObject.Destroy(tank.seats[1]) end end)");
    world.Run(R"(
        tank = GameObject.Instantiate(VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType.Tank)):GetComponent(Vehicle)
        tank.transform.position = Vector3(0, 1, 0)
        ann:EnterSeat(tank.seats[1]) bob:EnterSeat(tank.seats[2]))");
    TestLevel::Run(1);
    world.Run("tank:Damage(nil, 100000)");
    TestLevel::Run(12);
    // Only Ann's death is required. Of Bob it is just asked that he no longer sits in the wreck.
    EXPECT_EQ(world.Run("print(tank.isDead, ann.isDead, bob.isSeated)"), "true\ttrue\tfalse");
}

TEST(Scripting, WhateverAPartBelongedToGoesOnWithoutIt)
{
    ScriptWorld world;
    SpawnPoint& base = *ActorManager::instance->spawnPoints.at(0);
    // The list is replaced by one holding just the nest, so its length must be 0 once the nest is
    // destroyed. Lua's spawnPoints[1] is at(0) here.
    base.turretSpawners = {GameObject::Create("Nest").AddComponent<TurretSpawner>()};
    // Ann's gun gets two sub weapons made from its own entry, and the first alternative is
    // destroyed after sub weapon 1 was equipped. Index 0 stands for the gun itself, and the checks
    // below expect it to fall back to that.
    world.Check(
        {{"GameObject.Destroy(GameObject.Find('Nest')) print(#ActorManager.spawnPoints[1].turretSpawners)",
          "0"},
         {"gun = ann.activeWeapon "
          "for slot = 1, 2 do gun:AddSubWeapon(ann:EquipNewWeaponEntry(gun.weaponEntry, slot, false)) end "
          "gun:EquipSubWeapon(1) GameObject.Destroy(gun.alternativeWeapons[1].gameObject)",
          ""},
         {"for _, sound in ipairs(bob.gameObject:GetComponentsInChildren(AudioSource)) do "
          "GameObject.Destroy(sound) end",
          ""}});
    TestLevel::Run(0.1f);
    world.Check({{"bob:Damage(500) print(bob.isDead)", "true"}, // silently
                 {"print(gun.activeSubWeaponIndex) ann:RemoveWeapon(2)", "0"}});
    TestLevel::Run(2);
    EXPECT_EQ(world.Run("print(gun.activeSubWeapon == gun, gun.isUnholstered)"), "true\ttrue");
}

// Both bots have their default movement overridden before they are sent anywhere. Ann's override
// is released again before her squad gets its order.
TEST(Scripting, BotsGoWhereTheyAreSent)
{
    ScriptWorld world;
    world.Run(R"(
        jeep = GameObject.Instantiate(VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType.Jeep))
        jeep.transform.position = Vector3(-10, 1, -20)
        walker, driver = ann.aiController, bob.aiController
        walker.enabled, driver.enabled = true, true
        walker:OverrideDefaultMovement() walker:Goto(Vector3(15, 0, -20))
        driver:OverrideDefaultMovement() driver:GotoAndEnterVehicle(jeep:GetComponent(Vehicle)))");
    TestLevel::Run(10);
    // Ann must be within 1 of her goal with her path used up, and Bob at the wheel, before both
    // get their next goals.
    EXPECT_EQ(world.Run(R"(
        print(Vector3.Distance(ann.position, Vector3(15, 0, -20)) < 1, walker.hasPath, bob.isDriver)
        driver:Goto(Vector3(0, 0, 20))
        local squad = Squad.Create({ann}) walker:ReleaseDefaultMovementOverride()
        squad:AssignOrder(Order.CreateMoveOrder(Vector3(-25, 0, -20))))"),
              "true\tfalse\ttrue");
    TestLevel::Run(10);
    // The jeep may stop up to 8 away from its goal. Ann, who started from x = 15 towards -25, need
    // only have crossed 0.
    EXPECT_EQ(world.Run(R"(
        print(Vector3.Distance(jeep.transform.position, Vector3(0, 0, 20)) < 8)
        print(ann.position.x < 0)
        driver:LeaveVehicle() print(bob.isSeated))"),
              "true; true; false");
}

TEST(Scripting, WhoeverLosesHisSquadServesInTheNext)
{
    ScriptWorld world;
    world.Run(R"(
        ann.aiController.enabled, bob.aiController.enabled = true, true
        squad = Squad.Create({ann, bob})
        squad:AssignOrder(Order.CreateMoveOrder(Vector3(0, 0, 20))))");
    TestLevel::Run(2);
    EXPECT_EQ(world.Run("squad:AssignOrder(Order.Create(OrderType.Move, nil, nil))"),
              "this order needs a target");
    // The order loses its target, Ann her path and Bob his squad, all at once. The run after it
    // must pass without a word from the scripts.
    world.Run(
        "squad.order:DropOverrideTargetPosition() ann.aiController:CancelPath() squad:RemoveMember(bob)");
    TestLevel::Run(1);
    EXPECT_EQ(world.GetWords(), "");
    world.Run("Squad.Create({bob}):AssignOrder(Order.CreateMoveOrder(Vector3(-25, 0, -20)))");
    TestLevel::Run(3);
    // Being beyond x = -15 shows that Bob follows his new squad. He is then added to the old one
    // when already dead, which must raise no error.
    EXPECT_EQ(world.Run("print(bob.position.x < -15) bob:KillSilently() squad:AddMember(bob)"), "true");
    new Squad({world.bob->controller}, {}, {}, {}, 0); // he comes back
    // One member each: Bob's death and return have left no trace of him in Ann's squad.
    EXPECT_EQ(world.Run("print(#squad.members, #bob.squad.members)"), "1\t1");

    // This order has no points to go to, only a target squad. Unlike the Move order without a
    // target above, it must be accepted when the script assigns it again.
    Order& hunt = *new Order(OrderType::Attack, {}, {}, true);
    hunt.targetSquad = world.bob->controller->GetSquad();
    world.ann->controller->GetSquad()->AssignOrder(hunt);
    EXPECT_EQ(world.Run("squad:AssignOrder(squad.order)"), "") << "whom it hunts is where it goes";
}

TEST(Scripting, ThePlayerTakesOverABotButNoSquadOfEnemies)
{
    ScriptWorld world(PlayedLevel::GetPlayedParameters());
    ActorManager::instance->player->SpawnAt({0, 0, -30}, {});
    TestLevel::AddSoldier(1, {0, 0, 30});
    TestLevel::AddSoldier(1, {5, 0, 30});
    // Taking over an enemy kills the bot but leaves the player alone in his squad. A newly created
    // bot counts as dead until it spawns, so it is refused. In the last case "led" keeps hold of
    // the old squad, because after the removal Player.squad is a different one, led by the player
    // himself.
    world.Check(
        {{"local enemies = ActorManager.GetActorsOnTeam(Team.Red) Squad.Create(enemies) "
          "ActorManager.PlayerTakeOverBot(enemies[1]) print(#Player.squad.members, enemies[1].isDead)",
          "1\ttrue"},
         {"ActorManager.PlayerTakeOverBot(Player.actor)", "only a player who fights"},
         {"ActorManager.PlayerTakeOverBot(ActorManager.CreateAIActor(Team.Red))", "a dead bot"},
         {"local led = Player.squad led:AddMember(ann) led:RemoveMember(Player.actor) "
          "print(led.leader, Player.squad.leader == Player.actor)",
          "Ann\ttrue"}});
}
