/*
 * Feeds the cockpit instruments every frame from the aircraft's current state. The plane's and the
 * helicopter's displays each poll their own vehicle in Update and keep no readings between frames.
 * Both write whole numbers through ShowNumber and switch their lamps through the same Indicator.
 */
#include "ui/guides/CockpitHuds.h"

#include "core/Extensions.h"
#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "player/FpsActorController.h"
#include "player/seats/PlayerSteering.h"
#include "vehicles/flying/Helicopter.h"
#include "vehicles/flying/Plane.h"

#include <algorithm>

namespace
{
void ShowNumber(Text& label, float value)
{
    label.text = std::to_string(RoundToInt(value));
}
} // namespace

void PlaneHud::Indicator::Describe(Class<Indicator>& type)
{
    type.Field("ready", &Indicator::ready);
    type.Field("waiting", &Indicator::waiting);
}

void PlaneHud::Indicator::Show(bool isReady) const
{
    ready->SetActive(isReady);
    // The second picture is optional: without it the lamp just goes dark. The first is used
    // untested, so it has to be assigned.
    if (waiting)
        waiting->SetActive(!isReady);
}

void PlaneHud::Describe(Class<PlaneHud>& type)
{
    type.Field("plane", &PlaneHud::plane);
    type.Field("gearIndicator", &PlaneHud::gearIndicator);
    type.Field("airbrakeIndicator", &PlaneHud::airbrakeIndicator);
    type.Field("countermeasureIndicator", &PlaneHud::countermeasureIndicator);
    type.Field("speedLabel", &PlaneHud::speedLabel);
    type.Field("altitudeLabel", &PlaneHud::altitudeLabel);
}

void PlaneHud::Update()
{
    gearIndicator.Show(!plane->gearsRetracted);
    airbrakeIndicator.Show(plane->airbrake);
    countermeasureIndicator.Show(plane->CountermeasuresAreReady());
    // Speed along the plane's own z axis, cut off at zero: moving backwards at 3 reads 0, not -3.
    ShowNumber(*speedLabel, std::max(0.0f, plane->LocalVelocity().z));
    ShowNumber(*altitudeLabel, plane->altitude);
}

void HelicopterHud::Describe(Class<HelicopterHud>& type)
{
    type.Field("helicopter", &HelicopterHud::helicopter);
    type.Field("autoHover", &HelicopterHud::autoHover);
    type.Field("countermeasureIndicator", &HelicopterHud::countermeasureIndicator);
    type.Field("horizontalSpeedText", &HelicopterHud::horizontalSpeedText);
    type.Field("verticalSpeedText", &HelicopterHud::verticalSpeedText);
    type.Field("altitudeText", &HelicopterHud::altitudeText);
}

void HelicopterHud::Update()
{
    const Ref<FpsActorController>& player = FpsActorController::instance;
    // Hovering is asked of the player's steering, not of the helicopter, so the lamp shows off
    // while there is no player.
    autoHover.Show(player && player->steering->IsHovering());
    countermeasureIndicator.Show(helicopter->CountermeasuresAreReady());
    const Vector3 velocity = helicopter->Velocity();
    ShowNumber(*horizontalSpeedText, Length(ToGround(velocity)));
    // Keeps its sign, unlike the horizontal speed, which is a length: sinking at 4.2 reads -4.
    ShowNumber(*verticalSpeedText, velocity.y);
    ShowNumber(*altitudeText, helicopter->altitude);
}
