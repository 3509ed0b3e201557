#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

class AudioClip;
class Sprite;

/// The pictures of a speaker on the radio, by the names of his poses.
class SpriteActorDatabase : public Component
{
public:
    static void Describe(Class<SpriteActorDatabase>& type);

    struct PoseOverlay
    {
        static void Describe(Class<PoseOverlay>& type);

        std::string name;
        Ref<Sprite> sprite;
    };

    struct Pose
    {
        static void Describe(Class<Pose>& type);

        bool HasTalkFrames() const { return !talkOverlaySprites.empty(); }
        bool HasBlinkFrames() const { return !blinkOverlaySprites.empty(); }
        Ref<Sprite> GetRandomTalkFrame(); // another than the last

        std::string name, defaultDisplayName = "???";
        bool firstTalkFrameIsIdle = false; // then it isn't used for talking
        Ref<Sprite> baseSprite;
        std::vector<Ref<Sprite>> talkOverlaySprites, blinkOverlaySprites; // drawn over the base
        std::vector<PoseOverlay> overlays;
        Ref<AudioClip> blipSound;
        float height = 1; // a share of the frame

    private:
        int lastTalkFrameIndex = -1;
    };

    Pose* GetPose(const std::string& name); // none; capitals don't matter
    Pose* DefaultPose() { return poses.empty() ? nullptr : &Fit(poses[0]); }

    using List = std::vector<Ref<SpriteActorDatabase>>;
    /// In these databases, or else among the game's own; or else any pose, so that nobody speaks unseen.
    static Pose* GetSpritePoseFromDatabase(const List& databases, const std::string& name);
    static Pose* GetSpritePoseFromDatabasesNoFallback(const List& databases, const std::string& name);
    static Pose* GetSpritePose(const std::string& name) { return GetSpritePoseFromDatabase({}, name); }

    std::vector<Pose> poses;        // the first one is the usual one
    int sourceTextureMaxHeight = 0; // pixels of a picture that fills the frame; 0: the highest does

private:
    Pose& Fit(Pose& pose) const;
};
