#pragma once

#include "support/Thumb.h"

#include "engine/input/KeyCode.h"
#include "engine/math/Vector3.h"

#include <map>
#include <memory>
#include <string>

enum class Deed
{
    Fire,
    Aim,
    Reload,
    Jump,
    Run,
    Crouch,
    Prone,
    Kick,
    Use,
    Call
};

/// Somebody who plays: he sees what is on the screen, and does what a player can do.
class Hands
{
public:
    virtual ~Hands() = default;

    virtual void Begin(Deed deed) = 0;
    virtual void End(Deed deed) = 0;
    virtual void Go(const Vector2& way) = 0; // x right, y ahead; until he is told otherwise
    virtual void Turn(const Vector2& degrees) = 0;
    virtual void Click(const Vector2& pixel) = 0;
    virtual void TakeNextWeapon() = 0;

    void Do(Deed deed, float seconds);
    void LookAt(const Vector3& place);
    bool WalkTo(const Vector3& place, float seconds); // in time
    void TakeWeapon(int slot);
    void Press(const std::string& widget);  // by its name or the end of its path: "Rules/Night/Box"
    void Choose(const std::string& button); // on the deployment screen
};

/// With mouse and keys.
class KeyHands : public Hands
{
public:
    void Begin(Deed deed) override;
    void End(Deed deed) override;
    void Go(const Vector2& way) override;
    void Turn(const Vector2& degrees) override;
    void Click(const Vector2& pixel) override;
    void TakeNextWeapon() override;
};

/// With keys alone.
class ArrowHands : public KeyHands
{
public:
    void Click(const Vector2& pixel) override;

    void PointAt(const Vector2& pixel);
    static void Tap(KeyCode key);

    float closeness = 0; // pixels, where he means a place and no widget
};

/// With his fingers alone.
class TouchHands : public Hands
{
public:
    void Begin(Deed deed) override;
    void End(Deed deed) override;
    void Go(const Vector2& way) override;
    void Turn(const Vector2& degrees) override;
    void Click(const Vector2& pixel) override;
    void TakeNextWeapon() override;

private:
    Thumb stick{1}, pad{2};
    std::map<Deed, std::unique_ptr<Thumb>> pressed;
};
