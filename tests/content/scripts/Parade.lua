-- Dresses the blue team in gold.
local Parade = behaviour("Parade")

function Parade:Start()
    self.dressed = 0
    GameEvents.onActorSpawn:AddListener(self, "OnSpawn")
    for _, actor in ipairs(ActorManager.GetAliveActorsOnTeam(Team.Blue)) do
        self:OnSpawn(actor)
    end
end

function Parade:OnSpawn(actor)
    if actor.team ~= Team.Blue or actor.isPlayer then return end
    self.skin = self.skin or self:MakeSkin(actor)
    actor:SetSkin(self.skin)
    self.dressed = self.dressed + 1
    if self.dressed == 5 then
        print(self.skin.name .. " is worn by five")
    end
end

function Parade:MakeSkin(model)
    local body = model.gameObject:GetComponentInChildren(SkinnedMeshRenderer)
    local gold = Material(body.sharedMaterial)
    gold.color = Color(1, 0.8, 0.2)
    local skin = ActorSkin()
    skin.name = "Gold"
    skin.characterSkin = MeshSkin(body.sharedMesh, {gold}, -1)
    return skin
end
