-- One place counts: whoever has held it for two minutes in all wins. Everybody comes from his own base and goes there.
local KingOfTheHill = behaviour("KingOfTheHill")

local wanted = 120 -- seconds
local squadSize = 5

-- Before anything has been placed.
function KingOfTheHill:OnModifyRules(rules)
    rules.noVehicles = true
    rules.spawnDeadActors = true -- nobody waits for the next wave
end

-- The points have their owners. Answering true would mean that this script has made the soldiers itself.
function KingOfTheHill:OnStartGame()
    self.held = { [Team.Blue] = 0, [Team.Red] = 0 }
    self:ChoosePlaces()
    self.targets.hill.text = self.hill.name
    self.script:StartCoroutine("Greet")
    GameEvents.onSquadRequestNewOrder:AddListener(self, "OnSquadRequestNewOrder")
end

-- As soon as the player has stepped out, and the game itself has said what it has to say.
function KingOfTheHill:Greet()
    while Player.isSpectator or Player.actor.isDead do coroutine.yield() end
    coroutine.yield(WaitForSeconds(6))
    Overlay.ShowMessage("Hold the place in the middle for two minutes!", 6)
end

-- The hill lies in the middle of all points, and the bases are the points farthest from it.
function KingOfTheHill:ChoosePlaces()
    local points, middle = ActorManager.capturePoints, Vector3.zero
    for _, point in ipairs(points) do middle = middle + point.transform.position / #points end
    local function distance(point) return Vector3.Distance(point.transform.position, middle) end
    table.sort(points, function(a, b) return distance(a) < distance(b) end)
    self.hill, self.bases = points[1], {}
    for _, point in ipairs(points) do
        if point ~= self.hill and point.defaultOwner ~= Team.Neutral then self.bases[point.defaultOwner] = point end
    end
end

-- The player has chosen his weapons. Answering nothing leaves the rest to the game.
function KingOfTheHill:OnLoadoutAccepted()
    self.hasBegun = true
end

-- A wave: the list says who may come back. With spawnDeadActors the mode asks in every frame.
function KingOfTheHill:OnSpawnActors(wave)
    if not self.hasBegun and not Player.isSpectator then return true end
    local base = self.bases[wave.team]
    if not base or #wave.actorsToSpawn == 0 then return false end -- the usual way will do
    local ground, squad = Pathfinding.FindNodes(base.spawnPosition, 12), {}
    for i, soldier in ipairs(wave.actorsToSpawn) do
        local place = #ground > 0 and ground[Random.Range(1, #ground + 1)]:RandomPointOnSurface() or base.spawnPosition
        soldier:SpawnAt(place, Quaternion.LookRotation(self.hill.transform.position - place))
        if soldier.isBot and self:PlayerWants(soldier) then
            Player.squad:AddMember(soldier)
        elseif soldier.isBot then
            squad[#squad + 1] = soldier
        end
        if #squad == squadSize or (i == #wave.actorsToSpawn and #squad > 0) then
            Squad.Create(squad):AssignOrder(self:MakeOrder(wave.team))
            squad = {}
        end
    end
    return true
end

-- He leads the first who come back with him.
function KingOfTheHill:PlayerWants(soldier)
    local squad = not Player.isSpectator and soldier.team == Player.team and Player.squad
    return squad and not Player.actor.isDead and #squad.members < squadSize
end

function KingOfTheHill:MakeOrder(team)
    local kind = self.hill.owner == team and OrderType.Defend or OrderType.Attack
    return Order.Create(kind, self.bases[team] or self.hill, self.hill)
end

function KingOfTheHill:OnSquadRequestNewOrder(squad)
    if squad.hasPlayerLeader then return end
    squad:AssignOrder(self:MakeOrder(squad.leader.team))
    CurrentEvent.Consume() -- nobody else sends it elsewhere
end

-- Other places change hands in silence.
function KingOfTheHill:OnPointCaptured(change)
    return change.capturePoint ~= self.hill
end

function KingOfTheHill:Update()
    local owner = self.hill and self.hill.owner
    if not owner or owner == Team.Neutral or self.over then return end
    self.held[owner] = self.held[owner] + Time.deltaTime
    self.targets.blue.text = tostring(math.floor(self.held[Team.Blue]))
    self.targets.red.text = tostring(math.floor(self.held[Team.Red]))
    if self.held[owner] >= wanted then
        self.over = true
        self:Win(owner)
    end
end
