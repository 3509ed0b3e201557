#pragma once

#include "engine/scene/Behaviour.h"

/// Map makers draw a zone of any form around a capture point: the trigger volume beside this counts in place
/// of the usual circle.
class CaptureZone : public Behaviour
{
public:
    static void Describe(Class<CaptureZone>& type);

    void Start() override;
};
