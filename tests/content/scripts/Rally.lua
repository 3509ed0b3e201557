-- Whoever loses a place sends the squad that is nearest to take it back.
local Rally = behaviour("Rally")

function Rally:Start()
    self.orders = 0
    GameEvents.onCapturePointNeutralized:AddListener(self, "OnLost")
end

function Rally:OnLost(point, formerOwner)
    local squad = self:FindNearestSquad(formerOwner, point.transform.position)
    if not squad then return end
    squad:AssignOrder(Order.Create(OrderType.Attack, ActorManager.RandomSpawnPointForTeam(formerOwner), point))
    squad:SetFormation(FormationType.Line)
    squad:SetFormationSize(5, 3)
    for _, soldier in ipairs(squad.members) do
        soldier.aiController.canSprint = true
    end
    self.orders = self.orders + 1
    print(squad.leader.name .. " shall take " .. point.name .. " back with " .. #squad.members .. " soldiers")
end

function Rally:FindNearestSquad(team, place)
    local nearest, distance = nil, math.huge
    for _, squad in ipairs(ActorManager.GetSquadsOnTeam(team)) do
        local away = Vector3.Distance(squad.leader.position, place)
        if not squad.hasPlayerLeader and not squad.squadVehicle and away < distance then
            nearest, distance = squad, away
        end
    end
    return nearest
end
