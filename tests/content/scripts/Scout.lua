-- Marks whoever the player could hit from where he stands, and a dry way to the nearest of them.
local Scout = behaviour("Scout")

function Scout:Start()
    self.script:StartCoroutine("Look")
end

function Scout:Look()
    while true do
        coroutine.yield(WaitForSeconds(2))
        if Player.actor and not Player.actor.isDead then self:MarkTargets() end
    end
end

function Scout:MarkTargets()
    local eye, seen = PlayerCamera.fpCamera.transform.position, 0
    for _, enemy in ipairs(ActorManager.GetAliveActorsOnTeam(Player.enemyTeam)) do
        local chest = enemy.centerPosition
        if not Physics.Linecast(eye, chest, RaycastTarget.Opaque) then
            seen = seen + 1
            Debug.DrawLine(chest, chest + Vector3.up * 5, ColorScheme.GetTeamColor(enemy.team), 2)
            self.nearest = enemy
        end
    end
    if self.nearest then self:MarkWay(eye, self.nearest.position) end
    print(seen .. " in sight at " .. math.floor(Time.timeSinceLevelLoad))
end

function Scout:MarkWay(from, to)
    local nodes = Pathfinding.FindNodes((from + to) / 2, Vector3.Distance(from, to) / 2)
    for _, node in ipairs(nodes) do
        local off = Vector3.Distance(node.position, MathUtils.LineSegmentVsPointClosest(from, to, node.position))
        if off < 3 and not Water.IsInWater(node.position) then
            Debug.DrawRay(node.position, Vector3.up, Color.yellow, 2)
        end
    end
end
