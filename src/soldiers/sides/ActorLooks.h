/*
 * Holds the accessories of a soldier's two bodies, swaps them as his ragdoll starts and ends, and
 * hides his weapon at a distance.
 */
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Ref.h"

#include <vector>

class Actor;
class Collider;
class MeshRenderer;

/// What is seen of a soldier, and from where.
class ActorLooks
{
public:
    explicit ActorLooks(Actor& actor) : actor(actor) {}

    void UpdateDistanceCull();
    void OnStartRagdoll();
    void OnEndRagdoll();
    static void SetColliderLayers(const std::vector<Ref<Collider>>& colliders, Layer layer);

    // AddAccessory appends to both, so the same index means the same accessory.
    std::vector<Ref<MeshRenderer>> accessories, ragdollAccessories;

private:
    bool ShouldDistanceCull() const;
    void ShowAccessories(bool onAnimatedBody);

    Actor& actor;
};
