#pragma once

#include "engine/scene/Behaviour.h"

class PrefabRendererAssistant;

/// Shows what an object of the editor looks like.
class PrefabRenderer : public Behaviour
{
public:
    enum class RenderMode
    {
        Strict,     // what is seen of a template, but nothing that works
        NoColliders // all that isn't solid
    };

    GameObject& RenderPrefab(const GameObject& prefab, RenderMode mode);
    void SetRendering(GameObject& value); // in place of the last one
    GameObject& GetRendering() const { return *rendering; }

    /// A preview lies on a layer of its own.
    void RenderAsPreview(bool value);
    bool IsPreview() const { return preview; }

private:
    void MoveRenderingToAppropriateLayer();

    Ref<PrefabRendererAssistant> assistant;
    Ref<GameObject> rendering;
    bool preview = false;
    std::vector<std::pair<Ref<GameObject>, Layer>> usualLayers; // of its parts, while they are a preview
};
