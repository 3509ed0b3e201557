local SecondWind = behaviour("SecondWind")

function SecondWind:Awake()
    self.share = self.script.mutator.GetConfigurationRange("share")
    self.greeting = self.gameObject.GetComponent(DataContainer).GetString("greeting")
    GameEvents.onActorDied:AddListener(self, "OnActorDied")
    self.script:StartCoroutine("Greet")
end

-- As soon as the player has stepped out, and the game itself has said what it has to say.
function SecondWind:Greet()
    while Player.isSpectator or Player.actor.isDead do coroutine.yield() end
    coroutine.yield(WaitForSeconds(6))
    Overlay.ShowMessage(self.greeting, 6)
end

function SecondWind:OnActorDied(actor, killer)
    if killer and killer ~= actor and not killer.isDead then
        killer.health = math.min(killer.maxHealth, killer.health + killer.maxHealth * self.share)
    end
end
