-- Films the battle: every ten seconds the picture follows whoever has won the last fight, and the radio names him.
local Director = behaviour("Director")

function Director:Start()
    self.camera = GameObject("Director's camera", { Camera }):GetComponent(Camera)
    self.camera.enabled = false
    self.camera.fieldOfView = 40
    GameEvents.onActorDied:AddListener(self, "OnActorDied")
    self.script:StartCoroutine("Film")
end

function Director:OnActorDied(actor, killer)
    if killer and killer.isBot then self.star = killer end
end

function Director:Film()
    while true do
        coroutine.yield(WaitForSeconds(10))
        if self.star and not self.star.isDead then
            self:Open()
            coroutine.yield(WaitForSeconds(6))
            self:Close()
        end
    end
end

function Director:Open()
    self.isOn = true
    EffectUi.FadeOut(FadeType.FullScreen, 0, Color.black)
    EffectUi.FadeIn(FadeType.FullScreen, 0.5, Color.black)
    PlayerCamera.OverrideActiveCamera(self.camera)
    Player.allowMouseLook, GameManager.hudPlayerEnabled = false, false
    local pose = self.star.team == Team.Blue and "p runtime blue" or "p runtime red"
    IngameDialog.PrintActorText(pose, "I'll take the next one as well!", self.star.name)
    print("on " .. self.star.name, PlayerCamera.isUsingOverrideCamera, PlayerCamera.activeCamera == self.camera)
end

function Director:Close()
    self.isOn = false
    PlayerCamera.CancelOverrideCamera()
    Player.allowMouseLook, GameManager.hudPlayerEnabled = true, true
    IngameDialog.HideAfter(1)
    print("off", PlayerCamera.activeCamera == PlayerCamera.fpCamera)
end

function Director:LateUpdate()
    if not self.isOn then return end
    local head = self.star.centerPosition + Vector3.up
    self.camera.transform.position = head - self.star.facingDirection * 5 + Vector3.up
    self.camera.transform:LookAt(head)
end
