/*
 * Moves objects and cameras after another camera, in LateUpdate. FollowMainCamera copies the place
 * and, if wished, the rotation; MimicCamera copies the lens and, for the main camera only, the
 * pose as well. BackgroundCamera takes its camera from MimicCamera but follows nobody, and puts on
 * a given projection for each rendering.
 */
#include "player/cameras/FollowingCameras.h"

#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "ui/options/Options.h"

void FollowMainCamera::Describe(Class<FollowMainCamera>& type)
{
    type.Field("followRotation", &FollowMainCamera::followRotation);
}

void FollowMainCamera::LateUpdate()
{
    const Ref<Camera> eye = CurrentBattle::GetMainCamera();
    if (!eye)
        return;
    GetTransform().SetPosition(eye->GetTransform().GetPosition());
    if (followRotation)
        GetTransform().SetRotation(eye->GetTransform().GetRotation());
}

void MimicCamera::Describe(Class<MimicCamera>& type)
{
    type.Field("mimicMain", &MimicCamera::mimicMain);
    type.Field("parentCamera", &MimicCamera::parentCamera);
}

void MimicCamera::Awake()
{
    camera = FindComponent<Camera>();
}

void MimicCamera::LateUpdate()
{
    // Without mimicMain, parentCamera has to be set, as it is read unchecked.
    const Ref<Camera> source = mimicMain ? CurrentBattle::GetMainCamera() : parentCamera;
    camera->fieldOfView = source->fieldOfView;
    camera->SetEnabled(source->IsEnabled());
    if (!mimicMain)
        return;
    const Transform& eye = source->GetTransform();
    GetTransform().SetPositionAndRotation(eye.GetPosition(), eye.GetRotation());
}

void BackgroundCamera::Awake()
{
    // Has to come first: it finds the camera that is set up below.
    MimicCamera::Awake();
    instance = *this;
    camera->allowHDR = Options::GetToggle(OptionToggle::HDR);
}

void BackgroundCamera::OnPreCull()
{
    // OnPostRender resets the projection after each rendering, so it must be put on again every
    // time.
    if (hasCustomProjectionMatrix)
        camera->SetProjectionMatrix(customProjectionMatrix);
}

void BackgroundCamera::SetProjectionMatrix(const Matrix4& projection)
{
    // Needs a BackgroundCamera that has been through Awake. The flag is not cleared again, so the
    // last matrix given stays in force.
    instance->hasCustomProjectionMatrix = true;
    instance->customProjectionMatrix = projection;
}
