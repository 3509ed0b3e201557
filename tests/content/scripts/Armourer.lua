-- Gives some bots a weapon for close combat, steadies everybody's hands, and makes shots from afar count.
local Armourer = behaviour("Armourer")

function Armourer:Start()
    self.handedOut, self.shots = 0, 0
    self.closeCombat = LoadoutPickStrategy(LoadoutType.Normal, Distance.Short)
    GameEvents.onActorSelectedLoadout:AddListener(self, "OnLoadout")
    GameEvents.onActorSpawn:AddListener(self, "OnSpawn")
    GameEvents.onProjectileSpawned:AddListener(self, "OnShot")
end

function Armourer:OnLoadout(actor, loadout, strategy)
    if actor.isBot and actor.actorIndex % 3 == 0 then
        loadout.primary = WeaponManager.GetAiWeaponPrimary(self.closeCombat, actor.team)
        self.handedOut = self.handedOut + 1
    end
end

function Armourer:OnSpawn(actor)
    for _, weapon in pairs(actor.weaponSlots) do
        local spread = weapon.followupSpread
        spread.maxSpreadAim = spread.maxSpreadAim / 2
        weapon.followupSpread = spread
        weapon.spareAmmo = weapon.maxSpareAmmo
    end
end

function Armourer:OnShot(shot)
    self.shots = self.shots + 1
    if shot.sourceWeapon and shot.sourceWeapon.effectiveRange > 300 then
        shot.damage = shot.damage * 1.5
    end
    if self.shots % 500 == 0 then
        print(self.shots .. " shots, " .. self.handedOut .. " weapons for close combat")
    end
end
