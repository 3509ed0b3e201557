#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

/// Its picture is nearly black for as long as this is enabled.
class ChangePic : public Behaviour
{
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    Color before;
};
