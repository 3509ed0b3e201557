#pragma once

#include "scripting/ScriptedBehaviour.h"

class Actor;

/// Marks the enemy whom a guided weapon would follow while the player aims it. Scripts see it as one of
/// theirs, though none runs in it.
class ASLMLock : public ScriptedBehaviour
{
public:
    using ScriptedBehaviour::Describe;
    static void Describe(Class<ASLMLock>&) {}

    void Awake() override {}
    void OnEnable() override {}
    void Start() override;
    void FixedUpdate() override {}
    void Update() override;
    void LateUpdate() override {}
    void OnDisable() override {}
    void OnDestroy() override {}

    Ref<Actor> User;         // none: a bot
    Ref<Actor> tracedTarget; // stays until there is a better one
    bool isInView = false;   // so that it can be marked
    Ref<GameObject> marker;

private:
    void Scan();
    void ShowMarker();
};
