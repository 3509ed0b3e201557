local Thing = behaviour("Thing")
function Thing:Start()
    for _, part in pairs(self.gameObject:GetComponentsInChildren(Animator)) do part.SetTrigger("open") end
end
