/*
 * Picks the camera and the sound mix for a player in a seat. Start begins inside, and Toggle flips
 * isOutside before anything else, because ChooseMix reads it. Cameras are lent to the player's
 * view, which gets its own back when neither weapon nor seat offers one.
 */
#include "player/seats/SeatView.h"

#include "engine/audio/AudioMixer.h"
#include "engine/render/Camera.h"
#include "player/FpsActorController.h"
#include "player/cameras/PlayerView.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/options/Options.h"
#include "vehicles/guns/MountedWeapon.h"

#include <algorithm>

void SeatView::Start(const Seat& seat)
{
    isOutside = false;
    if (seat.camera)
        LookThrough(*seat.camera);
    player.view->HoldHead(seat);
    ChooseMix(0.4f);
}

void SeatView::Toggle()
{
    isOutside = !isOutside;
    // He must be seated when this is called; the seat is not checked.
    Seat& seat = *player.actor->seat;
    if (isOutside)
        LookFromOutside(seat);
    else
        LookFromInside(seat);
    ChooseMix(0.4f);
}

void SeatView::LookFromOutside(Seat& seat) const
{
    if (seat.thirdPersonCamera)
    {
        LookThrough(*seat.thirdPersonCamera);
        player.view->ShowBody(true);
    }
    seat.SetHudRenderersEnabled(false);
}

void SeatView::LookFromInside(Seat& seat) const
{
    player.view->ShowBody(false);
    // The camera of the weapon in use goes before that of the seat, and it is borrowed with its
    // own draw distance.
    if (seat.activeWeapon && seat.activeWeapon->overrideCamera)
        player.view->Borrow(*seat.activeWeapon->overrideCamera);
    else if (seat.camera)
        LookThrough(*seat.camera);
    else
        player.view->GiveBack();
    seat.SetHudRenderersEnabled(true);
}

void SeatView::LookThrough(Camera& camera) const
{
    // The far plane is only ever raised: with an option of 2000, 500 becomes 2000 but 3000 stays.
    camera.farClipPlane = std::max(camera.farClipPlane, Options::maxDrawDistance);
    player.view->Borrow(camera);
}

void SeatView::ChooseMix(float seconds) const
{
    // A player without a seat gets the default mix.
    const Ref<Seat>& seat = player.actor->seat;
    const bool isMuffled = seat && !isOutside && seat->UseMuffledSoundMix();
    (isMuffled ? player.enclosedMix : player.defaultMix)->TransitionTo(seconds);
}
