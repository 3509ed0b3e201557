-- Everything falls more slowly.
local LowGravity = behaviour("LowGravity")

function LowGravity:Awake()
    Physics.gravity = Physics.gravity * self.script.mutator.GetConfigurationRange("gravity")
end
