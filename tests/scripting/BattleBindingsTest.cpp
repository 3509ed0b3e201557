/*
 * Lets Lua scripts handle weapons, vehicles, squads, skins and soldiers as a mod would, and
 * compares what they print with the expected words. Each test gives CheckScripts a list of pairs,
 * a script and its words, which work in order on the same battle. A variable without "local" lives
 * on into later scripts of the list, as gun, jeep, both and skin do, so moving or removing a pair
 * can break those after it. In the words, tabs separate the values of one print, "; " separates
 * prints, and the message of an error comes last.
 */
#include "scripting/ScriptWorld.h"

// Covers ammunition, spread and locks first, then weapons that are parts of others, then the
// catalogue. Negative numbers stand for a supply that doesn't run out: with maxAmmo at -1 the gun
// has loaded ammo although it is empty, and with spareAmmo at -2 it has spare ammo. A spread is
// handed out as a copy, so a change to it reaches the gun only when the whole spread is assigned
// back.
TEST(Scripting, WeaponsCanBeTuned)
{
    // Parts are counted from 0, unlike Lua's own lists, and -1 stands for the weapon itself. With
    // a as 0 and b as 1, NextSubWeapon goes from b back to gun. After part 0 has been equipped and
    // removed, the index is -1 again and one part is left. Adding b to itself through gun is
    // refused as well, since a ring of parts would have no end. The locked gun keeps its 7 rounds
    // after Shoot(false), while Shoot(true) fires regardless and leaves 6.
    CheckScripts({
        {R"(gun = ann.activeWeapon
            gun.ammo = 0 print(gun.isEmpty, gun.hasLoadedAmmo, gun.canFire)
            gun.maxAmmo = -1 print(gun.isEmpty, gun.hasLoadedAmmo)
            gun.maxAmmo = 7 gun.ammo = 7 print(gun.isFull))",
         "true\tfalse\tfalse; true\ttrue; true"},
        {R"(gun.maxSpareAmmo = 9 gun.spareAmmo = 0 print(gun.hasSpareAmmo)
            gun.spareAmmo = -2 print(gun.hasSpareAmmo))",
         "false; true"},
        {R"(local spread = gun.followupSpread
            spread.maxSpreadAim = 0.5 print(gun.followupSpread.maxSpreadAim == 0.5)
            gun.followupSpread = spread print(gun.followupSpread.maxSpreadAim))",
         "false; 0.5"},
        {"gun.followupSpread = nil", "argument 'value' is nil"},
        {"gun.effectivenessAir = Effectiveness.Preferred print(gun.effectivenessAir)", "Preferred"},
        {R"(gun.isLocked = true gun:Shoot(false) print(gun.ammo) gun:Shoot(true) print(gun.ammo)
            gun:UnlockWeapon() print(gun.isLocked))",
         "7; 6; false"},
        {"print(gun.onSpawnProjectiles == gun.onSpawnProjectiles)", "true"},

        // Parts of a weapon
        {R"(a, b = ann.weaponSlots[2], bob.weaponSlots[2]
            print(gun:AddSubWeapon(a), gun:AddSubWeapon(b), #gun.alternativeWeapons, b.user)
            gun:EquipSubWeapon(1) print(gun.activeSubWeapon == b)
            gun:NextSubWeapon() print(gun.activeSubWeapon == gun)
            gun:EquipSubWeapon(0) gun:RemoveSubWeapon(0)
            print(gun.activeSubWeaponIndex, #gun.alternativeWeapons))",
         "0\t1\t2\tAnn; true; true; -1\t1"},
        {"print(pcall(gun.EquipSubWeapon, 5)) print(gun.activeSubWeaponIndex)",
         "false\tthere is no such element"},
        {"gun:RemoveSubWeapon(a)", "An exception occured in a wrapper function: there is no such element"},
        {"gun:AddSubWeapon(gun)", "a weapon can't be a part of itself"},
        {"b:AddSubWeapon(gun)", "a weapon can't be a part of itself"},

        // The catalogue
        {R"(local model = gun.weaponEntry:InstantiateImposter(Vector3(1, 2, 3), Quaternion.identity)
            print(model.transform.position, model:GetComponentInChildren(Weapon)))",
         "(1.0, 2.0, 3.0)\tnil"},
        {"gun.weaponEntry:InstantiateImposter(nil, nil)", "argument 'position' is nil"},
        {R"(print(LoadoutPickStrategy(), LoadoutPickStrategy(LoadoutType.Stealth, Distance.Far).distance)
            print(LoadoutSet().gear3))",
         "Normal Any\tFar; nil"},
        {R"(local entry = WeaponManager.GetAiWeaponPrimary(LoadoutPickStrategy(), Team.Red)
            print(entry.slot, entry.isUsableByAi, WeaponManager.IsWeaponAvailableToTeam(entry, Team.Red)))",
         "Primary\ttrue\ttrue"},
        {"WeaponManager.GetAiWeaponPrimary(LoadoutPickStrategy(), Team.Neutral)", "An exception occured"},
    });
}

// A vehicle belongs to whoever sits in it: its team is -1 while it is empty, 0 once Ann of the
// blue team gets in, and -1 again when she leaves. Moving to seats[2] leaves it without a driver
// but not without a team. Leaving twice does no harm. Repair tells whether there was something to
// mend, and it stops at maxHealth: with 5 missing, a repair of 10 restores 5.
TEST(Scripting, VehiclesTakeCrewsAndDamage)
{
    // Bring, defined by the first script, makes copies of prefabs for the rest. The prefab itself
    // is shared by later battles, so destroying it, moving it, detaching its children or hanging
    // something below it has to fail, and pcall shows the reason for each attempt. Car and Vehicle
    // wrappers of one jeep count as equal because they refer to the same object. As with the
    // spread of a gun, turret.springMaxOffset is a copy, so setting its x changes nothing on the
    // turret.
    CheckScripts({
        {R"(function Bring(type, x)
                local prefab = VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType[type])
                local object = GameObject.Instantiate(prefab)
                object.transform.position = Vector3(x, 1, 0)
                return object:GetComponent(Vehicle)
            end)",
         ""},
        {R"(jeep = Bring("Jeep", 0)
            print(jeep.isCar, jeep.isBoat, jeep.isEmpty, jeep.isFull, jeep.team, jeep.driver))",
         "true\tfalse\ttrue\tfalse\t-1\tnil"},
        {R"(print(ann:EnterVehicle(jeep), jeep.driver, jeep.team, ann.activeVehicle == jeep, jeep.isEmpty)
            print(jeep:GetEmptySeat(true) == jeep.seats[2], jeep:GetEmptySeat(false) == jeep.seats[2]))",
         "true\tAnn\t0\ttrue\tfalse; true\ttrue"},
        {"print(ann:SwitchToSeat(jeep.seats[2]), jeep.hasDriver, ann.isPassenger)", "true\tfalse\ttrue"},
        {"ann:ExitVehicle() print(jeep.isEmpty, jeep.team)", "true\t-1"},
        {"ann:ExitVehicle() ann:ExitLadder() print('on foot')", "on foot"},
        {R"(print(jeep:Repair(10))
            jeep.health = jeep.maxHealth - 5 print(jeep:Repair(10), jeep.health == jeep.maxHealth)
            jeep:Damage(nil, 100) print(jeep.maxHealth - jeep.health))",
         "false; true\ttrue; 100"},
        {R"(local car = jeep.gameObject:GetComponent(Car)
            car.acceleration = 20 car.brakeSounds = nil
            print(car.acceleration, car.brakeSounds, car == jeep, car.name == jeep.name))",
         "20\tnil\ttrue\ttrue"},
        {"local car = Car() car.topSpeed = 3 print(car.topSpeed, car == Car()) print(car.gameObject)",
         "3\tfalse; An exception occured in a wrapper function: used a missing GameObject"},
        {"VehicleSpawner.GetPrefab(Team.Neutral, VehicleSpawnType.Jeep)", "An exception occured"},
        {R"(local prefab = VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType.Jeep)
            for _, harm in ipairs({
                function() GameObject.Destroy(prefab) end,
                function() GameObject.Destroy(prefab:GetComponent(Vehicle)) end,
                function() prefab.transform.parent = ann.transform end,
                function() prefab.transform:DetachChildren() end,
                function() ann.transform:SetParent(prefab.transform) end}) do print(pcall(harm)) end)",
         "false\tlater battles need this as well, but copies can be destroyed; "
         "false\tlater battles need this as well, but copies can be destroyed; "
         "false\ta template keeps its parts, but copies can be changed; "
         "false\ta template keeps its parts, but copies can be changed; "
         "false\ta template keeps its parts, but copies can be changed"},

        // Guns of vehicles
        {R"(gun = Bring("AttackHelicopter", 30).seats[1].weapons[1]
            print(gun:IsMountedWeapon(), gun:IsClampedTurret(), gun.seat.vehicle.isHelicopter))",
         "true\tfalse\ttrue"},
        {"gun:OnWeaponFire(nil, nil)", "argument 'muzzlePosition' is nil"},
        {"gun:OnWeaponFire(Vector3.up, nil)", "argument 'fireDirection' is nil"},
        {"gun:Fire(nil, false)", "argument 'direction' is nil"},
        {R"(local turret = Bring("Tank", -30).gameObject:GetComponentInChildren(MountedStabilizedTurret)
            turret.springMaxOffset.x = 5 print(turret.springMaxOffset.x == 5)
            local low, high = turret:GetNotchedClampYValues(0) print(low < high)
            local base = turret.bearingTransform.parent
            print(turret:CanAimAt(base:TransformPoint(Vector3(0, 0, 50)))))",
         "false; true; true"},
    });
}

// A move order has neither a source nor a target point; its goal is the override position, and
// dropping that leaves it without one. The squad named both is created from Ann, Bob and Ann again
// and has two members, as nobody joins twice. An empty list is refused, because a squad needs
// someone to lead it.
TEST(Scripting, SquadsTakeOrders)
{
    // Follow the members through the split: Bob leaves with a squad of his own and Ann stays
    // behind, one in each. Removing Bob from the old squad must not touch his new one, which still
    // has 1. Adding Ann twice makes it 2, and removing her makes it 1 and leaves her without a
    // squad. Spawn points, squads and orders can't be destroyed by a mod, since the battle goes on
    // relying on them.
    CheckScripts({
        {R"(local order = Order.CreateMoveOrder(Vector3(1, 2, 3))
            print(order.type, order.sourcePoint, order.targetPoint, order:GetOverrideTargetPosition())
            print(order.hasOverrideTargetPosition)
            order:DropOverrideTargetPosition() print(order.hasOverrideTargetPosition))",
         "Move\tnil\tnil\t(1.0, 2.0, 3.0); true; false"},
        {"Order.CreateMoveOrder(nil)", "argument 'targetPosition' is nil"},
        {R"(both = Squad.Create({ann, bob, ann})
            print(#both.members, both.leader, ann.squad == both, both.hasPlayerLeader, both.order))",
         "2\tAnn\ttrue\tfalse\tnil"},
        {R"(local points = ActorManager.spawnPoints
            local order = Order.Create(OrderType.Attack, points[1], points[2])
            both:AssignOrder(order) print(both.order == order, order.targetPoint.owner))",
         "true\tRed"},
        {R"(local other = both:SplitSquad({bob})
            print(other.leader, #both.members)
            both:RemoveMember(bob) print(#other.members)
            other:AddMember(ann) other:AddMember(ann) print(#other.members)
            other:RemoveMember(ann) print(#other.members, ann.squad))",
         "Bob\t1; 1; 2; 1\tnil"},
        {"Squad.Create({})", "a squad needs soldiers"},
        {R"(local point = ActorManager.capturePoints[1]
            print(point.owner, point.isCapturePoint, point.capturePoint == point))",
         "Blue\ttrue\ttrue"},
        {"GameObject.Destroy(ActorManager.spawnPoints[1].gameObject)", "a battle needs all its places"},
        {"GameObject.Destroy(Squad.Create({bob}))", "a battle needs all its squads and orders"},
        {"print(GameObject('Place', {SpawnPoint}):GetComponent(SpawnPoint).capturePoint)",
         "not a CapturePoint"},
        {R"(local bot = ann.aiController
            bot:OverrideDefaultMovement() bot:Goto(Vector3(10, 0, 0))
            print(bot.isDefaultMovementOverridden, bot.lastGotoPoint)
            bot:ReleaseDefaultMovementOverride() print(bot.isDefaultMovementOverridden))",
         "true\t(10.0, 0.0, 0.0); false"},
        {"print(ActorManager.ActorsDistance(ann, bob), ActorManager.ActorsCanSeeEachOther(ann, bob))",
         "5\ttrue"},
    });
}

// Unlike the spread of a gun, a MeshSkin is shared and not copied. The part is changed after it
// was given to the skin, and the skin shows the new teamMaterial of 3.
TEST(Scripting, SkinsAreShared)
{
    // Taking the part away from the skin empties the skin but leaves the part and its 3 intact. A
    // skin set for the whole team has to reach Ann's renderer at once, as the mesh is compared in
    // the same script, before a frame has passed.
    CheckScripts({
        {"skin = ActorSkin() print(skin.name, skin.characterSkin, skin.armSkin)", "New Skin\tnil\tnil"},
        {R"(local part = MeshSkin(Mesh(), {}, 0)
            skin.characterSkin = part part.teamMaterial = 3
            print(skin.characterSkin.teamMaterial, skin.characterSkin == part)
            skin.characterSkin = nil print(skin.characterSkin, part.teamMaterial))",
         "3\ttrue; nil\t3"},
        {R"(local body = ann.gameObject:GetComponentInChildren(SkinnedMeshRenderer)
            local mesh = Mesh() skin.characterSkin = MeshSkin(mesh, {}, 0)
            ActorManager.SetTeamSkin(Team.Blue, skin)
            print(body.sharedMesh == mesh))",
         "true"},
        {"ann:SetSkin(nil)", "argument 'actorSkin' is nil"},
    });
}

// The loadout event comes before the weapons are handed out, and listeners get the loadout itself,
// so what they write into it decides what the soldier carries. The wanted entry therefore ends up
// in weaponSlots[1]. When the other entries are cleared, slots 2 to 5 have to stay empty; this is
// tried over 20 spawns, so that one loadout that happened to be small can't pass for success.
TEST(Scripting, TheBattleIsKnown)
{
    // The numbers rest on the little battle the scripts start with: two soldiers in blue, none in
    // red, so red counts as dead. A range of 1 around Ann finds her alone. A new bot is dead until
    // SpawnAt puts him on the field, and then red has one soldier alive. He needs one of the two
    // sides, so Team.Neutral is refused. The colour tag leaves out alpha: Color(1, 0, 0, 0)
    // becomes #FF0000 although it is fully transparent.
    CheckScripts({
        {"local wanted = WeaponManager.allWeapons[4] function piece:Arm(_, loadout) loadout.primary = wanted "
         "end GameEvents.onActorSelectedLoadout:AddListener(self, 'Arm') ann:SpawnAt(ann.position) "
         "print(ann.weaponSlots[1].weaponEntry == wanted, ann.weaponSlots[2] ~= nil)",
         "true\ttrue"},
        {"function piece:Strip(_, loadout) loadout.secondary, loadout.gear1, loadout.gear2, loadout.gear3 = "
         "nil "
         "end GameEvents.onActorSelectedLoadout:AddListener(self, 'Strip') local more = 0 for i = 1, 20 do "
         "ann:SpawnAt(ann.position) for slot = 2, 5 do if ann.weaponSlots[slot] then more = more + 1 end end "
         "end "
         "print(ann.weaponSlots[1] ~= nil, more)",
         "true\t0"},
        {R"(print(#ActorManager.GetActorsOnTeam(Team.Blue), ActorManager.GetNumberOfBotsInTeam(Team.Red))
            print(ActorManager.IsTeamDead(Team.Red), #ActorManager.ActorsInRange(ann.position, 1)))",
         "2\t0; true\t1"},
        {"ActorManager.ActorsInRange(nil, 5)", "argument 'point' is nil"},
        {R"(local bot = ActorManager.CreateAIActor(Team.Red) print(bot.isDead, bot.team)
            bot:SpawnAt(Vector3(0, 0, 20)) print(bot.isDead, #ActorManager.GetAliveActorsOnTeam(Team.Red))
            print(ActorManager.ActorsDistance(ann, bot) >= 0))",
         "true\tRed; false\t1"},
        {"ActorManager.CreateAIActor(Team.Neutral)", "a soldier needs a team"},
        {R"(print(ColorScheme.RichTextColorTag(Color(1, 0, 0, 0)), Player.enemyTeam, Player.isSpectator))",
         "<color=#FF0000>\tRed\ttrue"},
        {"print(GameManager.hudPlayerEnabled, GameManager.isPaused, GameManager.buildNumber > 0)",
         "true\tfalse\ttrue"},
    });
}
