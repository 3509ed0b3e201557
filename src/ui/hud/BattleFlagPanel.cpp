/*
 * Colours a graphic by the owner of a spawn point. SetSpawn stores the place, fades to its owner's
 * colour and starts UpdateColor, which ends at once unless the place is a CapturePoint and
 * otherwise keeps polling it.
 */
#include "ui/hud/BattleFlagPanel.h"

#include "core/ColorScheme.h"
#include "engine/scene/Class.h"
#include "engine/ui/Graphic.h"
#include "places/CapturePoint.h"

void BattleFlagPanel::Describe(Class<BattleFlagPanel>& type)
{
    type.Field("targetGraphic", &BattleFlagPanel::targetGraphic);
}

void BattleFlagPanel::SetSpawn(SpawnPoint& place)
{
    spawn = place;
    SetOwner(place.owner);
    StartRoutine(UpdateColor());
}

void BattleFlagPanel::SetOwner(int team)
{
    targetGraphic->CrossFadeColor(ColorScheme::TeamColorBrighter(team), 0.2f, true, false);
}

Routine BattleFlagPanel::UpdateColor()
{
    if (!dynamic_cast<CapturePoint*>(&*spawn))
        co_return;
    const CapturePoint& place = static_cast<const CapturePoint&>(*spawn);
    for (bool flash = false;;)
    {
        const bool isTaken = place.owner != place.pendingOwner;
        if (isTaken || place.isContested)
        {
            flash = !flash;
            // When the place is contested but not changing hands, it flashes between the owner's
            // colour and that of team -1.
            const int other = isTaken ? place.pendingOwner : -1;
            targetGraphic->CrossFadeColor(ColorScheme::TeamColor(flash ? other : place.owner), 0.3f, false,
                                          false);
            // Longer than the fade of 0.3 seconds, so each colour is reached before the next
            // begins.
            co_await Seconds(0.5f);
            continue;
        }
        flash = false;
        targetGraphic->CrossFadeColor(ColorScheme::TeamColor(place.owner), 0.1f, false, false);
        co_await Seconds(0.2f);
    }
}
