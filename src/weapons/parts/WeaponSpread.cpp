/*
 * Widens the spread with each shot and narrows it after a pause. Grow restarts that pause, and
 * Limit cuts the spread when aiming or posture allows less.
 */
#include "weapons/parts/WeaponSpread.h"

#include "weapons/Weapon.h"

#include <algorithm>

float WeaponSpread::GetWidest() const
{
    const WeaponConfiguration& figures = weapon.configuration;
    const float widest = weapon.aiming ? figures.followupMaxSpreadAim : figures.followupMaxSpreadHip;
    return weapon.UserIsProne() ? widest * figures.followupSpreadProneMultiplier : widest;
}

void WeaponSpread::Limit()
{
    magnitude = std::min(magnitude, GetWidest());
}

void WeaponSpread::Grow()
{
    magnitude = std::clamp(magnitude + weapon.configuration.followupSpreadGain, 0.0f, GetWidest());
    stayAction.StartLifetime(weapon.configuration.followupSpreadStayTime);
}

void WeaponSpread::Update()
{
    if (magnitude <= 0 || !stayAction.TrueDone())
        return;
    const WeaponConfiguration& figures = weapon.configuration;
    // Measured by the widest spread from the hip, even while aiming: 0.06 over 0.5 seconds gives
    // 0.12 a second. The lower bound avoids division by zero.
    const float rate = figures.followupMaxSpreadHip / std::max(figures.followupSpreadDissipateTime, 0.01f);
    magnitude = MoveTowards(magnitude, 0, rate * Time::delta);
}
