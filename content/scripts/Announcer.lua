-- Says who has taken a place.
local Announcer = behaviour("Announcer")

function Announcer:Start()
    local mutator = self.script.mutator
    self.wanted = ({ [1] = Team.Blue, [2] = Team.Red })[mutator.GetConfigurationDropdown("teams")]
    self.greeting = mutator.GetConfigurationString("greeting")
    self.script:StartCoroutine("Greet")
    GameEvents.onCapturePointCaptured:AddListener(self, "OnCaptured")
end

-- As soon as the player has stepped out, and the game itself has said what it has to say.
function Announcer:Greet()
    while Player.isSpectator or Player.actor.isDead do coroutine.yield() end
    coroutine.yield(WaitForSeconds(6))
    Overlay.ShowMessage(self.greeting)
end

function Announcer:OnCaptured(point, owner)
    if self.wanted and owner ~= self.wanted then return end
    Overlay.ShowMessage((owner == Team.Blue and "BLUE" or "RED") .. " has taken a place!")
end
