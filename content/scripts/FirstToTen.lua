-- A game mode: ten kills win.
local FirstToTen = behaviour("FirstToTen")

function FirstToTen:Awake()
    self.kills = { [Team.Blue] = 0, [Team.Red] = 0 }
    GameEvents.onActorDied:AddListener(self, "OnKill")
end

function FirstToTen:OnModifyRules(rules)
    rules.spawnDeadActors = true
end

function FirstToTen:OnKill(actor, killer)
    if not killer or killer.team == actor.team then return end
    self.kills[killer.team] = self.kills[killer.team] + 1
    Overlay.ShowMessage(self.kills[Team.Blue] .. " : " .. self.kills[Team.Red])
    if self.kills[killer.team] == 10 then self:Win(killer.team) end
end
