-- Says who has taken a place.
local Announcer = behaviour("Announcer")

function Announcer:Start()
    local mutator = self.script.mutator
    self.wanted = ({ [1] = Team.Blue, [2] = Team.Red })[mutator.GetConfigurationDropdown("teams")]
    Overlay.ShowMessage(mutator.GetConfigurationString("greeting"))
    GameEvents.onCapturePointCaptured:AddListener(self, "OnCaptured")
end

function Announcer:OnCaptured(point, owner)
    if self.wanted and owner ~= self.wanted then return end
    Overlay.ShowMessage((owner == Team.Blue and "BLUE" or "RED") .. " has taken a place!")
end
