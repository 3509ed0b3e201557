-- The first hits of each life do nothing.
local ToughSoldiers = behaviour("ToughSoldiers")

function ToughSoldiers:Awake()
    local mutator = self.script.mutator
    self.shots, self.bots = mutator.GetConfigurationInt("shots"), mutator.GetConfigurationBool("bots")
    self.left, self.known = {}, {}
    GameEvents.onActorSpawn:AddListener(self, "OnActorSpawn")
end

function ToughSoldiers:OnActorSpawn(actor)
    if actor.isBot and not self.bots then return end
    self.left[actor.actorIndex] = self.shots
    if self.known[actor.actorIndex] then return end
    self.known[actor.actorIndex] = true
    actor.onTakeDamage:AddListener(self, "OnTakeDamage")
end

function ToughSoldiers:OnTakeDamage(actor, source, info)
    local left = self.left[actor.actorIndex]
    if left > 0 then
        self.left[actor.actorIndex] = left - 1
        CurrentEvent.Consume()
    end
end
