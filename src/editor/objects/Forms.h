#pragma once

#include "engine/physics/MeshCollider.h"

/// A form that can be clicked, and stops nobody.
class ClickedForm : public MeshCollider
{
public:
    static void Describe(Class<ClickedForm>&) {}

    ClickedForm() { isLeafy = true; }

protected:
    bool IsSimulated() const override { return false; }
};

/// Nothing but the form of a template, unseen: of all that is drawn, or its own colliders, or both.
GameObject& CopyForms(const GameObject& source, Transform& parent, bool ofMeshes, bool ownColliders);
