local SecondWind = behaviour("SecondWind")

function SecondWind:Awake()
    self.share = self.script.mutator.GetConfigurationRange("share")
    Overlay.ShowMessage(self.gameObject.GetComponent(DataContainer).GetString("greeting"))
    GameEvents.onActorDied:AddListener(self, "OnActorDied")
end

function SecondWind:OnActorDied(actor, killer)
    if killer and killer ~= actor and not killer.isDead then
        killer.health = math.min(killer.maxHealth, killer.health + killer.maxHealth * self.share)
    end
end
