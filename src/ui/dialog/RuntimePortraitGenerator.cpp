/*
 * Photographs one posed figure with its own camera and light. Awake freezes the posture, remembers
 * the camera's place and puts a picture for each team into the sprite database; from then on
 * onTeamDressed repaints the picture of the team it names. The public render methods all end in
 * Render, which switches the studio on, dresses the figure, takes the picture and puts the scene's
 * light back. An offset must be applied before the render it is meant for, since Render clears it
 * afterwards.
 */
#include "ui/dialog/RuntimePortraitGenerator.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/ColorScheme.h"
#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Palette.h"
#include "engine/render/Picture.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/drawing/Sprite.h"
#include "ui/dialog/SpriteActorDatabase.h"

#include <utility>

void RuntimePortraitGenerator::Describe(Class<RuntimePortraitGenerator>& type)
{
    type.Field("camera", &RuntimePortraitGenerator::camera);
    type.Field("cameraParent", &RuntimePortraitGenerator::cameraParent);
    type.Field("actorRenderer", &RuntimePortraitGenerator::actorRenderer);
    type.Field("teamColorLight", &RuntimePortraitGenerator::teamColorLight);
    type.Field("rootObject", &RuntimePortraitGenerator::rootObject);
    type.Field("runtimeDatabase", &RuntimePortraitGenerator::runtimeDatabase);
}

void RuntimePortraitGenerator::Awake()
{
    instance = *this;
    Animator& posture = actorRenderer->GetComponent<Animator>();
    // Moves the animation on before it is switched off, or he would freeze at its very beginning.
    posture.Update(1);
    posture.SetEnabled(false); // he stands still from now on
    rootObject->SetActive(false);
    defaultCameraLocalPosition = camera->GetTransform().GetLocalPosition();
    defaultCameraParentRotation = cameraParent->GetLocalRotation();
    for (std::size_t team = 0; team < portraits.size(); ++team)
    {
        constexpr int samples = 4;
        portraits[team] = Picture::Create(DIMENSIONS, DIMENSIONS, samples);
        Sprite& sprite = *new Sprite;
        sprite.size = {static_cast<float>(DIMENSIONS), static_cast<float>(DIMENSIONS)};
        sprite.texture = portraits[team];
        sprite.window = {0, 0, 1, 1};
        sprite.pivot = {};
        // The sprite keeps pointing at this picture, so later renders into it show without
        // touching the database again. The database must have a pose for each of the two names.
        runtimeDatabase->GetPose(POSE_NAMES[team])->baseSprite = sprite;
    }
    battleNews.onTeamDressed.AddListener(*this, [](int team) {
        // An offset that a script has set for its own picture must not shift this one.
        ResetOffset();
        RenderDatabaseTeamPortrait(team);
    });
}

void RuntimePortraitGenerator::OnDisable()
{
    // Takes back what Awake put there, so that no pose keeps a sprite of this generator's
    // pictures.
    for (const char* pose : POSE_NAMES)
        runtimeDatabase->GetPose(pose)->baseSprite = {};
}

void RuntimePortraitGenerator::ApplyOffset(const Vector3& position, const Quaternion& rotation)
{
    // Counts from the remembered defaults, so a second call replaces the first instead of adding
    // to it.
    instance->camera->GetTransform().SetLocalPosition(instance->defaultCameraLocalPosition + position);
    instance->cameraParent->SetLocalRotation(instance->defaultCameraParentRotation * rotation);
}

void RuntimePortraitGenerator::ResetOffset()
{
    ApplyOffset({}, {});
}

void RuntimePortraitGenerator::RenderDatabaseTeamPortrait(int team)
{
    instance->Render(*instance->portraits.at(team), nullptr, team);
}

// Makes a new picture at each call, so earlier ones stay as they are, while
// RenderDatabaseTeamPortrait paints over the same one.
Picture& RuntimePortraitGenerator::RenderTeamPortrait(int team)
{
    Picture& picture = Picture::Create(DIMENSIONS, DIMENSIONS);
    instance->Render(picture, nullptr, team);
    return picture;
}

Picture& RuntimePortraitGenerator::RenderSkinPortrait(const MeshSkin& skin, int team)
{
    Picture& picture = Picture::Create(DIMENSIONS, DIMENSIONS);
    instance->Render(picture, &skin, team);
    return picture;
}

void RuntimePortraitGenerator::Render(Picture& picture, const MeshSkin* skin, int team) const
{
    constexpr Color ambient{0.6f, 0.6f, 0.6f, 1};
    RenderSettings& scene = RenderSettings::Get();
    // The ambient light belongs to the whole scene, so the old values are kept here and put back
    // once the picture is taken.
    const AmbientMode mode = std::exchange(scene.ambientMode, AmbientMode::Flat);
    const Color color = std::exchange(scene.ambientSkyColor, ambient);
    // The light has the colour of the other team: 1 - team turns 0 into 1 and 1 into 0, so the
    // team must be one of these two.
    teamColorLight->color = ColorScheme::TeamColorBrighter(1 - team);
    rootObject->SetActive(true);
    Dress(skin, team);
    camera->target = picture;
    camera->Render();
    rootObject->SetActive(false);
    scene.ambientMode = mode;
    scene.ambientSkyColor = color;
    ResetOffset();
}

void RuntimePortraitGenerator::Dress(const MeshSkin* skin, int team) const
{
    // Comes first even when a skin is given, so that the skin and its palette go over the team's
    // usual clothes.
    ActorManager::ApplyGlobalTeamSkin(*actorRenderer, team);
    if (!skin)
        return;
    actorRenderer->palette = Content::Get<Palette>(team == 0 ? "palettes/blue" : "palettes/red");
    ActorManager::ApplyOverrideSkinnedMesh(*actorRenderer, *skin, team);
}
