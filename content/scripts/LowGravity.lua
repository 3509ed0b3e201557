-- Everything falls more slowly.
local LowGravity = behaviour("LowGravity")

function LowGravity:Start()
    Physics.gravity = Physics.gravity * self.script.mutator.GetConfigurationRange("gravity")
end
