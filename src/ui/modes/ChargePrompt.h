#pragma once

#include "engine/scene/Behaviour.h"

class SpecOpsMode;
class Text;
class Vehicle;

/// Offers the player to put a charge on the vehicle before him, if that is what he came for.
class ChargePrompt : public Behaviour
{
public:
    static void Describe(Class<ChargePrompt>& type);

    void Awake() override;
    void Update() override;

    Ref<Text> plantC4Text; // with places for the key and the seconds

private:
    Ref<Vehicle> FindTarget() const;

    Ref<SpecOpsMode> mode;
    std::string format;
};
