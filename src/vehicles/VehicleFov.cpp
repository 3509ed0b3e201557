#include "vehicles/VehicleFov.h"

#include "engine/render/Camera.h"
#include "ui/options/Options.h"

void VehicleFov::Apply()
{
    GetComponent<Camera>().fieldOfView = Options::GetSlider(OptionSlider::VehicleFov);
}
