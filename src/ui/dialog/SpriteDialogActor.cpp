/*
 * Draws a speaker as a base image with two overlay images on top, one for the mouth and one for
 * the eyes. A pose looked up by name is copied into the actor, and later talk frames and blinks
 * are read from that copy. Overlay sprites go through SetOverlayImage, which shows one only while
 * the base image is enabled, so the base has to be visible before a pose is applied. A routine
 * started in Awake keeps the eyes blinking.
 */
#include "ui/dialog/SpriteDialogActor.h"

#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/drawing/Sprite.h"

void SpriteDialogActor::Awake()
{
    image = GetComponent<Image>();
    mouthOverlay = CreateOverlay("Mouth Overlay");
    eyesOverlay = CreateOverlay("Eyes Overlay");
    StartRoutine(BlinkNowAndThen());
}

Image& SpriteDialogActor::CreateOverlay(const std::string& name)
{
    GameObject& made = GameObject::Create(name, &GetTransform());
    Image& overlay = made.AddComponent<Image>();
    overlay.SetEnabled(false);
    return overlay;
}

void SpriteDialogActor::SetActiveDatabases(const SpriteActorDatabase::List& databases)
{
    spriteDatabases = databases;
    if (const auto* const usual = SpriteActorDatabase::GetSpritePoseFromDatabase(databases, ""))
        ApplyPose(*usual);
}

void SpriteDialogActor::TriggerPose(const std::string& name)
{
    // Comes before ApplyPose, because that sets eyes and mouth, and both stay off while the base
    // image is disabled.
    Show();
    if (const auto* const found = SpriteActorDatabase::GetSpritePoseFromDatabase(spriteDatabases, name))
        ApplyPose(*found);
}

void SpriteDialogActor::ApplyPose(const SpriteActorDatabase::Pose& shown)
{
    // A copy, since GetRandomTalkFrame changes the pose it is called on and the one handed in is
    // const.
    pose = shown;
    image->sprite = pose.baseSprite;
    RectTransform& place = RectOf(*image);
    // Only the upper anchor moves: a height of 0.8 ends the picture at 80 percent of its parent.
    // The overlays are scaled from the resulting height, so they are set afterwards.
    place.SetAnchors(place.GetAnchors().min, {place.GetAnchors().max.x, pose.height});
    blipSound = pose.blipSound;
    SetDefaultEyes();
    SetMouthIdleFrame();
}

void SpriteDialogActor::Show()
{
    image->SetEnabled(true);
}

void SpriteDialogActor::Hide()
{
    for (const Ref<Image>& part : {image, mouthOverlay, eyesOverlay})
        part->SetEnabled(false);
}

void SpriteDialogActor::SetDefaultEyes()
{
    SetOverlayImage(*eyesOverlay,
                    pose.blinkOverlaySprites.empty() ? Ref<Sprite>() : pose.blinkOverlaySprites[0]);
}

void SpriteDialogActor::SetMouthIdleFrame()
{
    const bool hasIdleFrame = pose.firstTalkFrameIsIdle && pose.HasTalkFrames();
    SetOverlayImage(*mouthOverlay, hasIdleFrame ? pose.talkOverlaySprites[0] : Ref<Sprite>());
}

void SpriteDialogActor::NextTalkFrame()
{
    if (pose.HasTalkFrames())
        SetOverlayImage(*mouthOverlay, pose.GetRandomTalkFrame());
}

void SpriteDialogActor::Blink()
{
    if (!pose.blinkOverlaySprites.empty() && image->IsEnabled())
        StartRoutine(BlinkOnce());
}

Routine SpriteDialogActor::BlinkNowAndThen()
{
    for (int i = 0;; ++i)
    {
        // The waits run 1.7, 3.4, 3.4 seconds and then start over.
        co_await Seconds(i % 3 ? 3.4f : 1.7f); // chance is for the battle, which must repeat
        Blink();
    }
}

Routine SpriteDialogActor::BlinkOnce()
{
    constexpr float BLINK_FRAME_TIME = 0.05f;
    // Frame 0 is the resting look that SetDefaultEyes puts back, so three frames play as 1, 2, 0.
    // The size is read anew after each wait.
    for (std::size_t i = 1; i < pose.blinkOverlaySprites.size(); ++i) // he may change meanwhile
    {
        SetOverlayImage(*eyesOverlay, pose.blinkOverlaySprites[i]);
        co_await Seconds(BLINK_FRAME_TIME);
    }
    SetDefaultEyes();
}

/// Both pictures have their pivots at the same place of the face.
void SpriteDialogActor::SetOverlayImage(Image& overlay, const Ref<Sprite>& sprite) const
{
    overlay.SetEnabled(sprite && pose.baseSprite && image->IsEnabled());
    if (!overlay.IsEnabled())
        return;
    overlay.sprite = sprite;
    // A base sprite 512 high drawn at 256 gives 0.5, so an overlay of 100 by 40 becomes 50 by 20.
    const float scale = image->GetComponent<RectTransform>().GetRect().height / pose.baseSprite->size.y;
    auto& place = overlay.GetComponent<RectTransform>();
    place.SetAnchors(pose.baseSprite->pivot, pose.baseSprite->pivot);
    place.SetPivot(sprite->pivot);
    place.SetAnchoredPosition({});
    place.SetSizeDelta(sprite->size * scale);
}
