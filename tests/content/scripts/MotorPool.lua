-- Tunes what leaves the factory, mends what nobody uses, and lets no gun overheat.
local MotorPool = behaviour("MotorPool")

function MotorPool:Start()
    self.tuned, self.mended = 0, 0
    GameEvents.onVehicleSpawn:AddListener(self, "OnSpawn")
    GameEvents.onTurretActivated:AddListener(self, "OnSpawn")
    for _, vehicle in ipairs(ActorManager.vehicles) do
        self:OnSpawn(vehicle)
    end
    self.script:StartCoroutine("Mend")
end

function MotorPool:OnSpawn(vehicle)
    local car = vehicle.gameObject:GetComponent(Car)
    if car then
        car.acceleration = car.acceleration * 1.2
    end
    for _, seat in ipairs(vehicle.seats) do
        for _, gun in ipairs(seat.weapons) do
            gun.applyHeat = false
        end
    end
    self.tuned = self.tuned + 1
end

function MotorPool:Mend()
    while true do
        coroutine.yield(WaitForSeconds(5))
        local driven = 0
        for _, vehicle in ipairs(ActorManager.vehicles) do
            if vehicle.isEmpty and not vehicle.isDead and vehicle:Repair(200) then
                self.mended = self.mended + 1
            elseif not vehicle.isEmpty and not vehicle.isTurret and vehicle.hasDriver then
                driven = driven + 1
            end
        end
        print(self.tuned .. " vehicles tuned, " .. self.mended .. " repairs, " .. driven .. " on their way")
    end
end
