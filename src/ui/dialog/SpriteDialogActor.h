#pragma once

#include "ui/dialog/BaseDialogActor.h"
#include "ui/dialog/SpriteActorDatabase.h"

class Image;

/// The picture of a speaker, with his mouth and his eyes in pictures of their own on top.
class SpriteDialogActor : public BaseDialogActor
{
public:
    static void Describe(Class<SpriteDialogActor>&) {}

    void Awake() override;

    void SetActiveDatabases(const SpriteActorDatabase::List& databases);
    void ApplyPose(const SpriteActorDatabase::Pose& shown);
    void Show();
    void Hide();
    void SetDefaultEyes();
    const SpriteActorDatabase::Pose& GetPose() const { return pose; }

    void NextTalkFrame() override;
    void SetMouthIdleFrame() override;
    void Blink() override;
    void TriggerPose(const std::string& name) override;

private:
    Routine BlinkOnce();
    Routine BlinkNowAndThen();
    Image& CreateOverlay(const std::string& name);
    void SetOverlayImage(Image& overlay, const Ref<Sprite>& sprite) const;

    SpriteActorDatabase::Pose pose;
    SpriteActorDatabase::List spriteDatabases; // the game's own come after them
    Ref<Image> image, mouthOverlay, eyesOverlay;
};
