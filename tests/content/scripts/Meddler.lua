-- Does whatever comes into its mind with everything that a battle is made of.
local Meddler = behaviour("Meddler")

local function Chance(share) return Random.value < share end
local function AnyOf(list) return #list > 0 and list[Random.Range(1, #list + 1)] or nil end

-- Each of these may find nothing.
local function AnySoldier()
    return Chance(0.3) and Player.actor or AnyOf(ActorManager.actors)
end
local function AnyLiving() return AnyOf(ActorManager.GetAliveActorsOnTeam(AnyOf({Team.Blue, Team.Red}))) end
local function AnyBot()
    local soldier = AnyOf(ActorManager.actors)
    return soldier and soldier.isBot and soldier or nil
end
local function AnySquad() return AnyOf(ActorManager.GetSquadsOnTeam(AnyOf({Team.Blue, Team.Red}))) end
local function AnyPoint() return AnyOf(ActorManager.spawnPoints) end
local function AnyPlace()
    local soldier = Chance(0.5) and AnyLiving()
    local place = soldier and soldier.position or AnyPoint().spawnPosition
    return place + Vector3(Random.Range(-15.0, 15.0), 1, Random.Range(-15.0, 15.0))
end

local vehicles = {"Jeep", "JeepMachineGun", "Quad", "Tank", "AttackHelicopter", "AttackPlane", "Rhib", "AttackBoat",
    "BomberPlane", "TransportHelicopter", "Apc"}
local function BringVehicle()
    local prefab = VehicleSpawner.GetPrefab(AnyOf({Team.Blue, Team.Red}), VehicleSpawnType[AnyOf(vehicles)])
    if not prefab then return end
    local made = GameObject.Instantiate(prefab)
    made.transform.position = AnyPlace() + Vector3.up
    return made:GetComponent(Vehicle)
end
local function AnyVehicle()
    local soldier = Chance(0.4) and AnySoldier()
    return soldier and soldier.activeVehicle or AnyOf(ActorManager.vehicles) or BringVehicle()
end
local function AnySeat()
    local vehicle = AnyVehicle()
    return vehicle and AnyOf(vehicle.seats)
end
local function AnyWeapon()
    local soldier = AnySoldier()
    return Chance(0.6) and soldier.activeWeapon or AnyOf(soldier.weaponSlots)
end
local function AnyOrder()
    if Chance(0.4) then return Order.CreateMoveOrder(AnyPlace()) end
    return Order.Create(AnyOf({OrderType.Attack, OrderType.Defend, OrderType.Roam, OrderType.Move}), AnyPoint(), AnyPoint())
end
local function AnyPart(owner, kind) return owner and AnyOf(owner.gameObject:GetComponentsInChildren(kind)) end

local hidden = {}
local function Hide(what)
    if not what then return end
    what.gameObject:SetActive(false)
    hidden[#hidden + 1] = what.gameObject
end
local function ShowHidden()
    for _, one in ipairs(hidden) do pcall(function() one:SetActive(true) end) end -- some have ended
    hidden = {}
end
local function Remove(what)
    if what then GameObject.Destroy(what) end
end
local function RemoveWhole(what)
    if what then GameObject.Destroy(what.gameObject) end
end

local whims = {
    {"removes a vehicle", function() RemoveWhole(AnyVehicle()) end},
    {"removes what makes it a vehicle", function() Remove(AnyVehicle()) end},
    {"blows up a vehicle", function() AnyVehicle():Damage(AnySoldier(), 99999) end},
    {"moves a vehicle", function() AnyVehicle().transform.position = AnyPlace() + Vector3.up * 3 end},
    {"throws a vehicle", function()
        AnyVehicle().rigidbody:AddForce(Random.onUnitSphere * 50, ForceMode.VelocityChange)
    end},
    {"copies a vehicle", function() GameObject.Instantiate(AnyVehicle().gameObject) end},
    {"hides a vehicle", function() Hide(AnyVehicle()) end},
    {"removes a seat", function() RemoveWhole(AnySeat()) end},
    {"removes what makes it a seat", function() Remove(AnySeat()) end},
    {"removes a part of a vehicle", function()
        Remove(AnyPart(AnyVehicle(), AnyOf({Rigidbody, AudioSource, Collider, Camera, ParticleSystem, Renderer})))
    end},
    {"removes a piece of a vehicle", function() RemoveWhole(AnyPart(AnyVehicle(), Transform)) end},
    {"removes a gun", function() RemoveWhole(AnyPart(AnyVehicle(), MountedWeapon)) end},
    {"removes a turret", function() RemoveWhole(AnyPart(AnyVehicle(), MountedStabilizedTurret)) end},

    {"removes a soldier", function() RemoveWhole(AnyBot()) end},
    {"hides a soldier", function() Hide(AnyBot()) end},
    {"removes a part of a soldier", function()
        Remove(AnyPart(AnyBot(), AnyOf({AudioSource, Collider, Renderer, Animator, Rigidbody})))
    end},
    {"removes a piece of a soldier", function() RemoveWhole(AnyPart(AnyBot(), Transform)) end},
    {"hangs a soldier on something", function() AnySoldier().transform.parent = AnyVehicle().transform end},
    {"hangs the player on something", function() Player.actor.transform.root.parent = AnyVehicle().transform end},
    {"hangs a vehicle on something", function() AnyVehicle().transform.parent = AnyVehicle().transform end},
    {"changes a soldier's size", function() AnySoldier().transform.localScale = Vector3.one * Random.Range(0.5, 2.0) end},
    {"brings a soldier", function() ActorManager.CreateAIActor(AnyOf({Team.Blue, Team.Red})) end},
    {"brings a soldier into a squad", function()
        local soldier = ActorManager.CreateAIActor(AnyOf({Team.Blue, Team.Red}))
        soldier:SpawnAt(AnyPlace())
        AnySquad():AddMember(soldier)
    end},
    {"wakes somebody up", function() AnySoldier():SpawnAt(AnyPlace()) end},
    {"kills somebody", function() AnySoldier():Damage(AnySoldier(), 999, 0, false, false) end},
    {"kills somebody silently", function() AnySoldier():KillSilently() end},
    {"lets somebody fall", function() AnySoldier():FallOver() end},
    {"knocks somebody over", function() AnySoldier():KnockOver(Random.onUnitSphere * 400) end},
    {"beams somebody away", function() AnySoldier():TeleportTo(AnyPlace(), Random.rotation) end},
    {"puts somebody to sleep", function() AnySoldier():Deactivate() end},
    {"wakes all sleepers", function()
        for _, soldier in ipairs(ActorManager.actors) do
            if soldier.isDeactivated then soldier:Activate() end
        end
    end},
    {"changes somebody's health", function() AnySoldier().health = AnyOf({0, 1, 1000}) end},
    {"makes somebody unsteady", function() AnySoldier().balance = -50 end},
    {"opens a parachute", function() AnySoldier():DeployParachute() end},
    {"cuts a parachute", function() AnySoldier():CutParachute() end},
    {"sends somebody up a ladder", function() AnySoldier():GetOnLadder(AnyOf(ActorManager.ladders)) end},
    {"removes a ladder", function() RemoveWhole(AnyOf(ActorManager.ladders)) end},
    {"takes over a bot", function() ActorManager.PlayerTakeOverBot(AnyBot()) end},

    {"puts somebody into a vehicle", function() AnySoldier():EnterVehicle(AnyVehicle()) end},
    {"puts the player into a vehicle", function() Player.actor:EnterVehicle(AnyVehicle()) end},
    {"puts somebody on a seat", function() AnySoldier():EnterSeat(AnySeat()) end},
    {"exchanges two who sit", function() AnySoldier():SwapWithSeat(AnySeat()) end},
    {"gets somebody out", function() AnySoldier():ExitVehicle() end},
    {"sends a bot to a vehicle", function() AnyBot().aiController:GotoAndEnterVehicle(AnyVehicle()) end},
    {"sends a bot away", function() AnyBot().aiController:Goto(AnyPlace()) end},
    {"calls a bot out", function() AnyBot().aiController:LeaveVehicle() end},

    {"makes a squad", function()
        local members = {}
        for i = 1, 5 do members[#members + 1] = AnyBot() end
        Squad.Create(members):AssignOrder(AnyOrder())
    end},
    {"gives an order", function() AnySquad():AssignOrder(AnyOrder()) end},
    {"shows a squad its enemy", function() AnySquad().attackTarget = AnyLiving() end},
    {"splits a squad", function() AnySquad():SplitSquad(Random.Range(1, 4)) end},
    {"adds to a squad", function() AnySquad():AddMember(AnySoldier()) end},
    {"adds to the player's squad", function() Player.squad:AddMember(AnyBot()) end},
    {"empties a squad", function()
        local squad = AnySquad()
        for _, member in ipairs(squad.members) do squad:RemoveMember(member) end
    end},
    {"removes a squad's leader", function()
        local leader = AnySquad().leader
        if not leader.isPlayer then RemoveWhole(leader) end
    end},

    {"removes a weapon", function() RemoveWhole(AnyWeapon()) end},
    {"removes what makes it a weapon", function() Remove(AnyWeapon()) end},
    {"removes a piece of a weapon", function() RemoveWhole(AnyPart(AnyWeapon(), Transform)) end},
    {"takes all weapons away", function()
        local soldier = AnySoldier()
        for slot = 0, 4 do soldier:RemoveWeapon(slot) end
    end},
    {"gives a weapon", function()
        AnySoldier():EquipNewWeaponEntry(AnyOf(WeaponManager.allWeapons), Random.Range(0, 5), Chance(0.5))
    end},
    {"takes the rounds away", function() AnyWeapon():SetProjectilePrefab(nil) end},
    {"fires a weapon", function() AnyWeapon():Shoot(true) end},
    {"joins two weapons", function() AnyWeapon():AddSubWeapon(AnyWeapon()) end},
    {"lets a weapon go", function() AnyWeapon().transform.parent = nil end},
    {"hides a weapon", function() Hide(AnyWeapon()) end},
    {"removes a projectile", function() RemoveWhole(AnyOf(GameObject.FindObjectsOfType(Projectile))) end},

    {"hides a place", function() Hide(AnyPoint()) end},
    {"removes a vehicle's place", function() RemoveWhole(AnyOf(AnyPoint().vehicleSpawners)) end},
    {"removes a turret's place", function() RemoveWhole(AnyOf(AnyPoint().turretSpawners)) end},
    {"removes a light", function() RemoveWhole(AnyOf(GameObject.FindObjectsOfType(Light))) end},
    {"shows what it has hidden", ShowHidden},

    {"looks through an eye of its own", function()
        local eye = GameObject("Third Eye", {Camera})
        eye.transform.position = AnyPlace()
        PlayerCamera.OverrideActiveCamera(eye:GetComponent(Camera))
    end},
    {"removes that eye", function() Remove(GameObject.Find("Third Eye")) end},
    {"gives the player's eye back", function() PlayerCamera.CancelOverrideCamera() end},
    {"shows the player from behind", function() PlayerCamera.ThirdPersonCamera() end},
    {"shows what the player sees", function() PlayerCamera.FirstPersonCamera() end},
    {"opens the deployment screen", function() SpawnUi.Open() end},
    {"closes the deployment screen", function() SpawnUi.Close() end},
    {"lets the player blink", function()
        EffectUi.FadeOut(FadeType.FullScreen, 0.5, Color.black)
        EffectUi.FadeIn(FadeType.FullScreen, 1, Color.black)
    end},
}

function Meddler:Start()
    self.script:StartCoroutine("Meddle")
end

function Meddler:Meddle()
    while true do
        coroutine.yield(WaitForSeconds(Random.Range(0.0, 0.8)))
        self.whim = AnyOf(whims)
        print(self.whim[1])
        self.script:StartCoroutine("Follow") -- an error ends this whim alone
    end
end

function Meddler:Follow()
    self.whim[2]()
end

-- What only a script can put right.
function Meddler:OnDisable()
    ShowHidden()
    PlayerCamera.CancelOverrideCamera()
    PlayerCamera.FirstPersonCamera()
    EffectUi.Clear()
    for _, soldier in ipairs(ActorManager.actors) do
        if soldier.isDeactivated then soldier:Activate() end
    end
end
