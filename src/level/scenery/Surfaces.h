#pragma once

#include "engine/scene/Behaviour.h"

class Mesh;

// Small things that change how the renderer beside them looks.

/// Is drawn before or after other things that let light through.
class ForceRenderQueue : public Component
{
public:
    static void Describe(Class<ForceRenderQueue>& type);

    void OnEnable() override;

    int queue = 3000;
};

/// Gives the material that it shares its usual turn back.
class SetSharedMaterialDefaultRenderqueue : public Component
{
public:
    void OnEnable() override;
};

/// The red of each corner says how much of it is seen, for meshes whose colours have no opacity.
class VertexRedToAlpha : public Component
{
public:
    void Awake() override;
};

/// How a texture lies on a cube of any size. The editor's pictures of it keep this.
class CubeAutoUv : public Component
{
public:
    static void Describe(Class<CubeAutoUv>& type);

    float uvScale = 0.1f;
    bool applyOnAwake = false;
};

/// A model that may be stretched, and what its texture does then.
class ScalableModel : public Component
{
public:
    static void Describe(Class<ScalableModel>& type);

    Ref<Mesh> sourceMesh;
    float originalScale = 1, uvScale = 1;
    bool affectUv = true;
};
