#pragma once

#include "engine/input/KeyCode.h"
#include "engine/scene/Behaviour.h"

// For whoever builds scenes and tries them out.

/// The mouse belongs to the scene from its start on.
class HideMouseAtStart : public Behaviour
{
public:
    void Start() override;
};

/// L keeps what the main camera sees as screenshot.png, beside the player's settings.
class TakeScreenshot : public Behaviour
{
public:
    void Update() override;
};

/// A key brings one more of something.
class Spawner : public Behaviour
{
public:
    static void Describe(Class<Spawner>& type);

    void Update() override;

    KeyCode key = KeyCode::None;
    Ref<GameObject> prefab;
};

/// Lets buttons and events rename its object.
class BaseDummyObj : public Component
{
public:
    static void Describe(Class<BaseDummyObj>& type);

    void SetName(const std::string& name) { GetGameObject().name = name; }
};
