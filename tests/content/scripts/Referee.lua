-- A panel in the corner: slow motion with a slider, a portrait of the player's team, and a button that ends his life.
local Referee = behaviour("Referee")

function Referee:Start()
    local parts = self.targets
    parts.portrait.sprite = PortraitGenerator.GetTeamActorPortraitSprite(Player.team)
    parts.title.text = GameManager.GetTeamName(Player.team)
    parts.title.color = ColorScheme.GetTeamColorBrighter(Player.team)
    parts.map.texture = Minimap.texture
    parts.speed.onValueChanged:AddListener(self, "OnSpeed")
    parts.quit.onClick:AddListener(self, "OnQuit")
end

function Referee:Update()
    if Input.GetKeyDown(KeyCode.P) then self.targets.speed.value = 0.5 end
end

function Referee:OnSpeed(speed)
    Time.timeScale = speed
    print("speed", Time.timeScale, Time.fixedDeltaTime * 60)
end

function Referee:OnQuit()
    Player.actor:KillSilently()
    Overlay.ShowMessage("The referee has sent you home.")
end
