#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Transform.h"

class Camera;
class MountedWeapon;
class ObjectiveEntry;

// For scenes in which developers try one thing out. What comes of it is logged, or drawn as lines.

/// Has its animator set off again and again.
class TestAnimation : public Behaviour
{
public:
    void Start() override;

private:
    Routine Move();
};

/// A line from a gun to this place: green if it can turn there.
class TestCanAimAt : public Behaviour
{
public:
    static void Describe(Class<TestCanAimAt>& type);

    void Update() override;

    Ref<MountedWeapon> weapon;
};

/// Whether the place beside it lies at the front.
class TestCapturePointIsFrontline : public Behaviour
{
public:
    static void Describe(Class<TestCapturePointIsFrontline>& type);

    void Start() override;

private:
    void Answer();
};

/// Calls no outside service.
class TestCase : public Component
{
};

/// Gives the player something to shoot, and somebody not to.
class TestObjective : public Behaviour
{
public:
    static void Describe(Class<TestObjective>& type);

    void Start() override;
    void OnDisable() override;

private:
    void Create();

    Ref<ObjectiveEntry> shoot, noShoot;
};

/// Takes the place of the weapons on the deployment screen.
class TestOverrideSpawnUI : public Behaviour
{
public:
    static void Describe(Class<TestOverrideSpawnUI>& type);

    void Start() override;

private:
    void Override();
};

/// The shortest way from a point to the line that ends here.
class TestSMath : public Behaviour
{
public:
    static void Describe(Class<TestSMath>& type);

    void Update() override;

    Ref<Transform> end, probe;
};

/// Asks all the time whether one should jump here.
class TestShouldEject : public Behaviour
{
public:
    void Update() override;
};

class TestDisableFpsPlayerHand : public Component
{
public:
    static void Describe(Class<TestDisableFpsPlayerHand>& type);

    Ref<GameObject> weaponParent;
};

class TestPostProcessing : public Component
{
public:
    static void Describe(Class<TestPostProcessing>& type);

    Ref<Camera> fpModelCamera, worldCamera;
};
