-- Keeps both teams equally strong, and says every few seconds how the battle stands.
local Marshal = behaviour("Marshal")

function Marshal:Start()
    self.reinforcements = 0
    self.script:StartCoroutine("Report")
end

function Marshal:Report()
    while true do
        coroutine.yield(WaitForSeconds(8))
        local blue, red = self:Count(Team.Blue), self:Count(Team.Red)
        if blue ~= red then
            self:Reinforce(blue < red and Team.Blue or Team.Red)
        end
        print(string.format("%s %d, %s %d, %d places, %d ladders, %d reinforcements",
            GameManager.GetRichTextColorTeamName(Team.Blue), blue, GameManager.GetTeamName(Team.Red), red,
            #ActorManager.capturePoints, #ActorManager.ladders, self.reinforcements))
    end
end

function Marshal:Count(team)
    return #ActorManager.GetAliveActorsOnTeam(team)
end

function Marshal:Reinforce(team)
    local point = ActorManager.RandomFrontlineSpawnPointForTeam(team)
    if not point or self.reinforcements == 10 then return end
    local soldier = ActorManager.CreateAIActor(team)
    soldier.name = "Reserve " .. soldier.actorTeamIndex
    soldier:SpawnAt(point.spawnPosition)
    self.reinforcements = self.reinforcements + 1
end
