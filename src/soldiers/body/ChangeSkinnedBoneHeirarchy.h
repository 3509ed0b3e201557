#pragma once

#include "engine/scene/Component.h"

/// Hangs a mesh on the bones of the body around it, by their names: clothes that come without bones of their
/// own.
class ChangeSkinnedBoneHeirarchy : public Component
{
public:
    void OnEnable() override;
};
