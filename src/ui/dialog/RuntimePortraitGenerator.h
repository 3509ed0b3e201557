#pragma once

#include "engine/math/Quaternion.h"
#include "engine/scene/Behaviour.h"

#include <array>

class Camera;
class Light;
class MeshRenderer;
class Picture;
class Sprite;
class SpriteActorDatabase;
struct MeshSkin;

/// Takes pictures of soldiers as they are dressed today: one of each team for the radio, others for scripts.
/// It stands in the studio, which is lit only for the moment.
class RuntimePortraitGenerator : public Behaviour
{
public:
    static constexpr int DIMENSIONS = 512; // pixels
    static constexpr std::array<const char*, 2> POSE_NAMES{"p runtime blue", "p runtime red"};

    static void Describe(Class<RuntimePortraitGenerator>& type);

    void Awake() override;
    void OnDisable() override;

    // Until the next picture
    static void ApplyOffset(const Vector3& position, const Quaternion& rotation);
    static void ResetOffset();

    static void RenderDatabaseTeamPortrait(int team);
    static Picture& RenderTeamPortrait(int team);
    static Picture& RenderSkinPortrait(const MeshSkin& skin, int team);

    static inline Ref<RuntimePortraitGenerator> instance;

    Ref<Camera> camera;
    Ref<Transform> cameraParent;
    Ref<MeshRenderer> actorRenderer;
    Ref<Light> teamColorLight;
    Ref<GameObject> rootObject;
    Ref<SpriteActorDatabase> runtimeDatabase;

private:
    void Render(Picture& picture, const MeshSkin* skin, int team) const;
    void Dress(const MeshSkin* skin, int team) const;

    std::array<Ref<Picture>, 2> portraits;
    Vector3 defaultCameraLocalPosition;
    Quaternion defaultCameraParentRotation;
};
