-- Counts the dead of a battle, heals whoever has won his fight, and leaves supplies where many fall.
local FieldMedic = behaviour("FieldMedic")
local deadPerCrate = 5
function FieldMedic:Start()
    self.deaths, self.healed, self.crates = 0, 0, 0
    GameEvents.onActorDied:AddListener(self, "OnActorDied")
    self.script:StartCoroutine("Report")
end

function FieldMedic:OnActorDied(actor, killer, isSilent)
    self.deaths = self.deaths + 1
    if killer and killer.health < killer.maxHealth then
        killer.health = killer.maxHealth
        self.healed = self.healed + 1
    end
    if self.deaths % deadPerCrate == 0 then
        local crate = GameObject.Instantiate(self.targets.supplies)
        crate.transform.position = actor.position
        self.crates = self.crates + 1
    end
    if self.deaths == 3 then
        self.medals[killer.name] = true -- nobody has made this table
    end
end

function FieldMedic:Report()
    while true do
        coroutine.yield(WaitForSeconds(5))
        local words = string.format("%d dead, %d healed, %d crates", self.deaths, self.healed, self.crates)
        Overlay.ShowMessage(words, 10)
        print(words)
    end
end
