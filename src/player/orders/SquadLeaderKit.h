#pragma once

#include "weapons/Weapon.h"

class Canvas;
class Text;

/// Measures distances, and opens the map on which the squad is sent about.
class SquadLeaderKit : public Weapon
{
public:
    static void Describe(Class<SquadLeaderKit>& type);

    void Update() override;
    void Fire(const Vector3& direction, bool useMuzzleDirection) override;
    void Unholster() override;
    void Holster() override;

    int lastRangeReading = 0; // metres
    Ref<Canvas> rangeCanvas;
    Ref<Text> rangeText;

private:
    void ShowUsing(bool isUsed);

    TimedAction findRangeAction{0.3f};
};
