/*
 * Keeps a picture as large as the place of its RawImage and lets the camera render into it.
 * Refresh only sets a deadline; LateUpdate renders in each frame until it has passed, and then
 * rests until the next Refresh or a change of size.
 */
#include "menus/LivePicture.h"

#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"

void LivePicture::Describe(Class<LivePicture>& type)
{
    type.Field("camera", &LivePicture::camera);
    type.Method("Refresh", &LivePicture::Refresh);
}

/// Long enough for soldiers to take up their posture.
void LivePicture::Refresh()
{
    constexpr double moment = 0.4; // seconds
    until = Time::realNow + moment;
}

void LivePicture::LateUpdate()
{
    // Fit stands first so that the size is checked in every frame, and a new picture is drawn even
    // when the moment is over. There is no picture as long as the place has had no area.
    if ((Fit() || Time::realNow < until) && picture)
        camera->Render();
}

/// As many pixels as it covers. True: it is a new one.
bool LivePicture::Fit()
{
    const Rect place = RectOf(*this).GetBounds();
    const int width = static_cast<int>(place.width), height = static_cast<int>(place.height);
    if (width < 1 || height < 1 || (picture && picture->width == width && picture->height == height))
        return false;
    // Frees the old picture before the new one takes its place.
    OnDestroy();
    constexpr int samples = 4;
    picture = Picture::Create(width, height, samples);
    camera->target = picture;
    GetComponent<RawImage>().texture = picture;
    return true;
}

void LivePicture::OnDestroy()
{
    if (picture)
        Destroy(*picture);
}
