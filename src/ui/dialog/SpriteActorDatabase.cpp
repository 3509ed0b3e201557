/*
 * Finds the pose that belongs to a name, and picks its talking pictures. GetPose searches one
 * database, GetSpritePoseFromDatabasesNoFallback a list in its order, and
 * GetSpritePoseFromDatabase tries the game's default databases after that. A pose found by name
 * passes through Fit, so its height is worked out anew at each lookup and follows a base sprite
 * that was replaced meanwhile. The result points at the database's own pose, not at a copy, so
 * changes to it stay.
 */
#include "ui/dialog/SpriteActorDatabase.h"

#include "engine/audio/AudioClip.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/ui/drawing/Sprite.h"
#include "game/GameManager.h"

#include <algorithm>

void SpriteActorDatabase::Describe(Class<SpriteActorDatabase>& type)
{
    type.Field("poses", &SpriteActorDatabase::poses);
    type.Field("sourceTextureMaxHeight", &SpriteActorDatabase::sourceTextureMaxHeight);
}

void SpriteActorDatabase::PoseOverlay::Describe(Class<PoseOverlay>& type)
{
    type.Field("name", &PoseOverlay::name);
    type.Field("sprite", &PoseOverlay::sprite);
}

void SpriteActorDatabase::Pose::Describe(Class<Pose>& type)
{
    type.Field("name", &Pose::name);
    type.Field("defaultDisplayName", &Pose::defaultDisplayName);
    type.Field("firstTalkFrameIsIdle", &Pose::firstTalkFrameIsIdle);
    type.Field("baseSprite", &Pose::baseSprite);
    type.Field("talkOverlaySprites", &Pose::talkOverlaySprites);
    type.Field("blinkOverlaySprites", &Pose::blinkOverlaySprites);
    type.Field("overlays", &Pose::overlays);
    type.Field("blipSound", &Pose::blipSound);
}

Ref<Sprite> SpriteActorDatabase::Pose::GetRandomTalkFrame()
{
    const int count = static_cast<int>(talkOverlaySprites.size());
    // A single picture can only repeat, and without any the result is an empty reference.
    if (count < 2)
        return count ? talkOverlaySprites[0] : Ref<Sprite>();
    const int first = firstTalkFrameIsIdle ? 1 : 0;
    int frame = Random::RangeInt(first, count);
    // Moves a repeated picture one on: of 4 with the first idle, a second 2 becomes 3 and a second
    // 3 wraps to 1. If only one is left to choose from, it still repeats.
    if (frame == lastTalkFrameIndex)
        frame = frame + 1 < count ? frame + 1 : first;
    lastTalkFrameIndex = frame;
    return talkOverlaySprites[frame];
}

namespace
{
bool IsSameName(const std::string& a, const std::string& b)
{
    // The lengths must match as well: Ann equals ANN, but not Anna.
    return std::ranges::equal(
        a, b, {}, [](char c) { return std::tolower(c); }, [](char c) { return std::tolower(c); });
}
} // namespace

SpriteActorDatabase::Pose* SpriteActorDatabase::GetPose(const std::string& name)
{
    const auto found =
        std::ranges::find_if(poses, [&](const Pose& pose) { return IsSameName(pose.name, name); });
    // An empty name finds nothing, even if a pose has none itself. Of two poses with the same name
    // the first wins.
    return name.empty() || found == poses.end() ? nullptr : &Fit(*found);
}

/// Small people stay small.
SpriteActorDatabase::Pose& SpriteActorDatabase::Fit(Pose& pose) const
{
    float highest = static_cast<float>(sourceTextureMaxHeight);
    // Without a given height, the tallest base sprite in this database becomes the measure.
    if (highest <= 0)
        for (const Pose& other : poses)
            highest = std::max(highest, other.baseSprite ? other.baseSprite->size.y : 0);
    // A sprite 300 high against a measure of 600 gives 0.5. One that is taller than the measure is
    // held at 1, and a pose without a sprite gets 1 too.
    pose.height = pose.baseSprite && highest > 0 ? std::min(pose.baseSprite->size.y / highest, 1.0f) : 1;
    return pose;
}

SpriteActorDatabase::Pose* SpriteActorDatabase::GetSpritePoseFromDatabasesNoFallback(const List& databases,
                                                                                     const std::string& name)
{
    for (const Ref<SpriteActorDatabase>& database : databases)
        if (Pose* const pose = database->GetPose(name))
            return pose;
    return nullptr;
}

SpriteActorDatabase::Pose* SpriteActorDatabase::GetSpritePoseFromDatabase(const List& databases,
                                                                          const std::string& name)
{
    const List& usual = GameManager::instance->defaultSpriteActorDatabases;
    if (Pose* const pose = GetSpritePoseFromDatabasesNoFallback(databases, name))
        return pose;
    if (Pose* const pose = GetSpritePoseFromDatabasesNoFallback(usual, name))
        return pose;
    // The name is unknown everywhere, so a default pose has to do, from the caller's first
    // database if he gave any. With both lists empty the result is null.
    const List& any = databases.empty() ? usual : databases;
    return any.empty() ? nullptr : any[0]->DefaultPose();
}
